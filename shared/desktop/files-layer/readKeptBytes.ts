import type { ChangeSetEntry } from "./ChangeSet.ts"

/** What a change set takes from people's folders, and what stays on the disk until its undo has expired. */
export function readKeptBytes(entries: readonly ChangeSetEntry[]): number {
  return entries.reduce((sum, entry) => sum + readReplacedBytes(entry), 0)
}

function readReplacedBytes(entry: ChangeSetEntry): number {
  if (entry.type === "file_deleted") return entry.size
  if (entry.type === "file_modified") return entry.was?.size ?? 0
  return ("replaced" in entry ? entry.replaced?.size : undefined) ?? 0
}
