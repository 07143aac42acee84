import { createHash } from "node:crypto"
import { posix } from "node:path"
import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { isLocalMountPath } from "../../mount-paths/index.ts"

/**
 * The same text for changes that a person would call the same: what happens where, and what is lost. Sizes and
 * times are left out, which a file that somebody is working on has anew each minute.
 */
export function digestChanges(entries: readonly ChangeSetEntry[]): string {
  const hash = createHash("sha256")
  for (const line of entries.map(toLine).toSorted()) hash.update(line).update("\n")
  return hash.digest("hex")
}

function toLine(entry: ChangeSetEntry): string {
  const { type, path, protectedSide = "" } = entry
  // What a program has made for itself is called something else each time.
  const from = "from" in entry && isLocalMountPath(entry.from) ? entry.from : ""
  const isNew =
    entry.type === "file_created" ||
    entry.type === "folder_created" ||
    ((entry.type === "moved" || entry.type === "copied") && !entry.replaces)
  return JSON.stringify([
    type,
    isNew && entry.isProtected !== true ? withoutCount(path) : path,
    from,
    "kind" in entry ? entry.kind : "",
    "replaces" in entry && entry.replaces,
    entry.type === "trashed" ? entry.innerFileCount : 0,
    entry.isProtected === true,
    protectedSide
  ])
}

/** A call that names its file by the time does so again, and would be asked about for ever. */
function withoutCount(path: string): string {
  return posix.join(posix.dirname(path), posix.basename(path).replaceAll(/\d+/g, "0"))
}
