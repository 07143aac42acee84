/**
 * Patterns of absolute paths, as the agent's settings have them. Stars stand for anything, so what a
 * folder's own name has of them is put in brackets. Braces can't be: any one character may stand there.
 */
export const exactGrant = (path: string): string =>
  path.replace(/[*?[(]/g, "[$&]").replace(/[{}]/g, "?")

export const directoryGrant = (folder: string): string =>
  `${exactGrant(folder).replace(/[\\/]$/, "")}/**`

/** Some disks know a file by its name in any letter case. */
export const caseInsensitiveGlob = (glob: string): string =>
  glob.replace(/[a-z]/gi, (letter) => `[${letter.toLowerCase()}${letter.toUpperCase()}]`)
