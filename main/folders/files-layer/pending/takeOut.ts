/*
 * Works out what a move does at its starting place, without touching the disk or changing the
 * entry it is given. An entry that lies on disk leaves a moved_away marker and names the parent
 * folder that loses it, while an entry that is only pending gives back what it had replaced. In
 * the disk case the traveller gets an origin with its old key and stat, so that its new place
 * still knows where the content comes from.
 */
import { posix } from "node:path"
import type { HandleStat } from "../../disk-access/index.ts"
import type { Place } from "./createView.ts"
import { fsError, symlinkError } from "./layerErrors.ts"
import {
  type EntryOrigin,
  fileFromDisk,
  type GoneEntry,
  type MovedAwayEntry,
  type PendingFolder,
  type PresentEntry
} from "./PendingEntry.ts"

/** What a move does to the place that it starts from. */
export interface TakeOut {
  /** The entry that travels. */
  readonly moving: PresentEntry
  /** What stays behind, for `putBack`. */
  readonly left: GoneEntry | null
  /** The folder on disk that loses an entry. */
  readonly folderOnDisk: string | null
}

/** Of a single entry. A folder goes with all that is pending in it: `takeOutFolder`. */
export function takeOut({
  key,
  place,
  diskPath
}: {
  readonly key: string
  readonly place: Place
  readonly diskPath: string
}): TakeOut {
  if (place.type === "missing" || place.type === "removed") throw fsError("ENOENT", "mv", key)
  if (place.type === "disk") return takeOutOfDisk(key, place)
  const { entry } = place
  if (entry.kind === "folder") throw fsError("EISDIR", "mv", key)
  if (entry.kind === "file" && entry.onDisk !== null) {
    return {
      moving: { ...entry, onDisk: null, origin: movedFrom(diskPath, entry.onDisk) },
      left: movedAway(entry.onDisk),
      folderOnDisk: posix.dirname(diskPath)
    }
  }
  // An entry moved before keeps its origin through the spread: after a to b and b to c, it still
  // points to a. What it had replaced stays behind as left, and is cleared on the traveller so
  // that two places don't hold it.
  return { moving: { ...entry, replaced: null }, left: entry.replaced, folderOnDisk: null }
}

function takeOutOfDisk(
  key: string,
  { stat, diskKey }: { readonly stat: HandleStat; readonly diskKey: string }
): TakeOut {
  if (stat.isSymbolicLink) throw symlinkError("mv", key)
  const origin = movedFrom(diskKey, stat)
  return {
    moving: stat.isFile
      ? { ...fileFromDisk(stat, new Set()), onDisk: null, origin }
      : { kind: "special", stat, checked: new Set(), origin, replaced: null },
    left: movedAway(stat),
    folderOnDisk: posix.dirname(diskKey)
  }
}

export function takeOutFolder(
  entry: PendingFolder,
  diskPath: string
): TakeOut & { readonly moving: PendingFolder } {
  const { onDisk } = entry
  // A folder that is only pending takes nothing from the disk, so no folder there loses an entry.
  if (onDisk === null) {
    return { moving: { ...entry, replaced: null }, left: entry.replaced, folderOnDisk: null }
  }
  return {
    moving: { ...entry, onDisk: null, origin: movedFrom(diskPath, onDisk) },
    left: movedAway(onDisk),
    folderOnDisk: posix.dirname(diskPath)
  }
}

function movedFrom(key: string, onDisk: HandleStat): EntryOrigin {
  return { type: "moved", key, onDisk }
}

function movedAway(onDisk: HandleStat): MovedAwayEntry {
  return { kind: "moved_away", onDisk, checked: new Set() }
}
