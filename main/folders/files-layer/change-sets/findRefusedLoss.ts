import type { ChangeSet, ChangeSetEntry, SeenEntry } from "#shared/desktop/files-layer/ChangeSet.ts"

/**
 * What a call replaces or removes, though it was refused something of it: `sort a > b; mv b a` would leave nothing
 * of a file that can't be read. Gives its path, or null.
 */
export function findRefusedLoss(
  { entries }: ChangeSet,
  /** Paths by identity. */
  refused: ReadonlyMap<string, string>
): string | null {
  if (refused.size === 0) return null
  for (const entry of entries) {
    const path = refused.get(findLost(entry)?.identity ?? "")
    if (path !== undefined) return path
  }
  return null
}

/** The entry whose content is gone after the change. */
function findLost(entry: ChangeSetEntry): SeenEntry | undefined {
  if ("from" in entry) return entry.replaced
  if (entry.type === "file_modified")
    return entry.appendedBytes === undefined ? entry.was : undefined
  return entry.type === "file_deleted" || entry.type === "folder_removed" ? entry.was : undefined
}
