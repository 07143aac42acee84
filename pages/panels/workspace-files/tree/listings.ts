import type { FolderEntry } from "#shared/desktop/modules/index.ts"

/** What is known of the folders that were opened, by path; "." is the workspace itself. */
export type Listings = ReadonlyMap<string, readonly FolderEntry[]>

/** Also a link that leads to one. */
export const isFolder = ({ kind, targetKind }: FolderEntry): boolean =>
  kind === "directory" || (kind === "symlink" && targetKind === "directory")

/** All entries below a folder that are known, each with what is in it right after it. */
export function collectLoadedEntries(folder: string, listings: Listings): readonly FolderEntry[] {
  const collected: FolderEntry[] = []
  const collect = (path: string): void => {
    for (const entry of listings.get(path) ?? []) {
      collected.push(entry)
      if (isFolder(entry)) collect(entry.path)
    }
  }
  collect(folder)
  return collected
}

/** Whether the listings prove that there is no such item. In a folder that nobody has opened, there may be. */
export function isKnownMissing(path: string, listings: Listings): boolean {
  const names = path.split("/")
  let folder = "."
  for (const [index, name] of names.entries()) {
    const listing = listings.get(folder)
    if (!listing) return false
    const entry = listing.find((entry) => entry.name === name)
    if (!entry) return true
    const isLast = index === names.length - 1
    if (isLast || (entry.kind === "symlink" && entry.targetKind === "unavailable")) return false
    if (!isFolder(entry)) return true
    folder = entry.path
  }
  return false
}
