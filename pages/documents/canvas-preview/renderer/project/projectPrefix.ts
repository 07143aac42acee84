/** What the scripts of a project call each other by, before their path. */
export const PROJECT_PREFIX = "project/"
