/**
 * Takes what follows the last slash, or the whole path without one.
 */
export const nameOf = (path: string): string => path.slice(path.lastIndexOf("/") + 1)
