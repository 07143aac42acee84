const NAMES: ReadonlySet<string> = new Set([".DS_Store", "Thumbs.db", ".directory"])

/** What a file manager leaves in each folder that somebody only looks at. */
export function isOfFileManager(name: string): boolean {
  return NAMES.has(name)
}
