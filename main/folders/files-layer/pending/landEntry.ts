import { posix } from "node:path"
import { kindOf } from "../../disk-access/index.ts"
import { copyMetadata } from "./copies.ts"
import type { PendingChanges } from "./createPendingChanges.ts"
import {
  fileFromDisk,
  type GoneEntry,
  isGone,
  isMadeFolder,
  type PendingFile,
  type PendingFolder,
  type PresentEntry
} from "./PendingEntry.ts"
import type { PendingPlace } from "./PendingTree.ts"
import { placeOver } from "./placeOver.ts"
import { placeReference } from "./placeReference.ts"

/** Puts a new file or folder at a key at which nothing stands for the call. */
export function landNew(
  pending: PendingChanges,
  key: string,
  entry: PendingFile | PendingFolder
): void {
  landOver(pending, key, entry, takeGone(pending, key))
}

function landOver(
  pending: PendingChanges,
  key: string,
  entry: PendingFile | PendingFolder,
  gone: GoneEntry | null
): void {
  const placed = placeOver(gone, entry)
  // A folder shows again what it holds on disk, and all of that is gone.
  if (placed.kind === "folder" && placed.onDisk !== null) pending.putBack(key, gone)
  pending.set(key, placed)
}

/** Puts a moved or copied entry at a key at which nothing stands, with what is pending below it. */
export function landReference(
  pending: PendingChanges,
  key: string,
  moving: PresentEntry,
  below: PendingPlace | null = null
): void {
  const gone = takeGone(pending, key)
  if (isMadeFolder(moving) && gone?.kind === "removed" && gone.onDisk.isDirectory) {
    landOver(pending, key, moving, gone)
    // Each entry may take the place of one that lay in the old folder.
    for (const child of below?.children.values() ?? []) {
      const childKey = posix.join(key, child.name)
      if (child.entry !== null && !isGone(child.entry)) {
        landReference(pending, childKey, child.entry, child)
      }
    }
    return
  }
  const diskPath = pending.diskPathOf(key)
  const placed =
    restoreCopy(moving, gone, diskPath) ?? placeReference({ current: gone, moving, diskPath })
  if (placed === null) pending.drop(key)
  else pending.set(key, placed)
  if (below !== null) pending.attachUnder(key, below)
}

/** A copy of a file that comes back to where that file was removed: the file has never been away. */
function restoreCopy(
  moving: PresentEntry,
  gone: GoneEntry | null,
  diskPath: string
): PendingFile | null {
  if (moving.kind !== "file" || moving.origin?.type !== "copied" || gone?.kind !== "removed") {
    return null
  }
  const { origin, stat, appended } = moving
  const isSame = origin.key === diskPath && origin.onDisk.identity === gone.onDisk.identity
  if (!isSame || kindOf(gone.onDisk) !== "file") return null
  return {
    ...fileFromDisk(gone.onDisk, gone.checked),
    stat,
    appended,
    metadata: copyMetadata({ copy: moving, origin, gone })
  }
}

function takeGone(pending: PendingChanges, key: string): GoneEntry | null {
  const gone = pending.goneAt(key)
  if (gone !== null) pending.clearUnder(key)
  return gone
}
