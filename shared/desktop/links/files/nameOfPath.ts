/** The last name of a path with slashes. */
export const nameOfPath = (path: string): string => path.slice(path.lastIndexOf("/") + 1)
