/** With them comes everything that only the list of skills needs. */
export const loadSkillsPages = () => import("./skillsPages.ts")
