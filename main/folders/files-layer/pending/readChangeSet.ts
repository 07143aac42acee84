/*
 * Turns the pending entries of a call into a sorted list of changes. Each entry takes one of four
 * ways: it is gone, it came from elsewhere by a move or copy, it still stands for something on
 * disk, or it is new. One entry can give several changes, such as the removal of what it replaces
 * followed by its creation. The bytes stay out of the list; readPendingBytes joins them on demand
 * from the file entries remembered by path.
 */
import { posix } from "node:path"
import type {
  ChangeSet,
  ChangeSetEntry,
  ChangeSetEntryOf
} from "#shared/desktop/files-layer/ChangeSet.ts"
import { kindOf, toSeenEntry } from "../../disk-access/index.ts"
import { toMountPath } from "../../mount-paths/index.ts"
import type { PendingChanges } from "./createPendingChanges.ts"
import {
  type EntryOrigin,
  type GoneEntry,
  isGone,
  joinBytes,
  type PendingEntry,
  type PendingFile,
  type PendingFolder,
  permissionsOf,
  type PresentEntry
} from "./PendingEntry.ts"

export interface ReadChangeSet {
  readonly changeSet: ChangeSet
  /** The new bytes of an entry that carries some, for as long as the pending changes are kept. */
  readonly readPendingBytes: (entry: ChangeSetEntry) => Uint8Array
}

/** What the call has done, as the list of changes that has to be ruled on and applied. */
export function readChangeSet(pending: PendingChanges): ReadChangeSet {
  // Must come first: after a refusal the pending entries are only a part of the work, and this
  // throws instead of listing them.
  pending.requireWithinLimits()
  const files = new Map<string, PendingFile>()
  const entries: ChangeSetEntry[] = []
  // A folder's key is the start of the keys below it, so a created folder comes before what goes
  // into it.
  const sorted = [...pending.entries()].toSorted(([left], [right]) => (left < right ? -1 : 1))
  for (const [key, entry] of sorted) {
    for (const change of toChangeSetEntries(key, entry, pending.settle)) {
      entries.push(change)
      if (entry.kind === "file" && carriesBytes(change)) files.set(change.path, entry)
    }
  }
  return {
    changeSet: { entries },
    readPendingBytes(change) {
      const file = carriesBytes(change) ? files.get(change.path) : undefined
      // Changes without bytes end up with the empty defaults and throw below. A file written as
      // empty has a base of length 0, which is not null, and gives zero bytes.
      const { base = null, appended = [] } = file ?? {}
      if (base === null && appended.length === 0) {
        throw new Error(`No pending bytes for ${change.path}.`)
      }
      return joinBytes(base === null ? appended : [base, ...appended])
    }
  }
}

function carriesBytes(entry: ChangeSetEntry): boolean {
  return (
    entry.type === "file_created" ||
    entry.type === "file_modified" ||
    (entry.type === "copied" && entry.appendedBytes !== undefined)
  )
}

type Settle = (gone: GoneEntry) => GoneEntry

function toChangeSetEntries(
  key: string,
  entry: PendingEntry,
  settle: Settle
): readonly ChangeSetEntry[] {
  if (isGone(entry)) return toRemovals(key, settle(entry), settle)
  if (entry.origin !== null) return toReference(key, entry, entry.origin, settle)
  if (entry.kind === "special") return []
  const path = toMountPath(key)
  // Also true of a new entry that placeOver has put on a removed one of the same kind.
  if (entry.onDisk !== null) return toChangesInPlace(path, entry, entry.onDisk)
  const { times } = entry.metadata
  // A creation always tells its mode, while times appear only if they were set.
  const metadata = { mode: permissionsOf(entry.stat), ...(times && { times }) }
  return [
    ...(entry.replaced === null ? [] : toRemovals(key, settle(entry.replaced), settle)),
    entry.kind === "file"
      ? { type: "file_created", path, size: entry.stat.size, ...metadata }
      : { type: "folder_created", path, ...metadata }
  ]
}

/** A folder goes after what lay in it. */
function toRemovals(key: string, gone: GoneEntry, settle: Settle): readonly ChangeSetEntry[] {
  // The entry that was moved tells where to.
  if (gone.kind === "moved_away") return []
  const { onDisk, trashed, hidden = [] } = gone
  const path = toMountPath(key)
  const was = toSeenEntry(onDisk)
  const kind = kindOf(onDisk)
  // Returns before the hidden entries are used, so the content of a trashed folder is not listed.
  // Whatever is not a folder is told as a file.
  if (trashed !== undefined) {
    return [{ type: "trashed", path, kind: kind === "folder" ? kind : "file", ...trashed, was }]
  }
  const inner = hidden.flatMap(([below, entry]) =>
    toRemovals(posix.join(key, below), settle(entry), settle)
  )
  if (kind === "file") return [{ type: "file_deleted", path, size: onDisk.size, was }]
  if (kind === "folder") return [...inner, { type: "folder_removed", path, was }]
  return [{ type: "entry_removed", path, kind, was }]
}

function toReference(
  key: string,
  entry: PresentEntry,
  origin: EntryOrigin,
  settle: Settle
): readonly ChangeSetEntry[] {
  const path = toMountPath(key)
  const gone = entry.replaced === null ? null : settle(entry.replaced)
  const removed = gone?.kind === "removed" ? gone : null
  // A file over a file is one change that carries what it replaces. Anything else that was removed
  // at the target gets removals of its own, which go first.
  const isFileOverFile = entry.kind !== "folder" && removed?.onDisk.isFile === true
  const reference = {
    from: toMountPath(origin.key),
    path,
    was: toSeenEntry(origin.onDisk),
    replaces: removed !== null,
    ...(isFileOverFile && { replaced: toSeenEntry(removed.onDisk) })
  }
  const removals = removed === null || isFileOverFile ? [] : toRemovals(key, removed, settle)
  if (origin.type === "moved") {
    return [
      ...removals,
      { type: "moved", kind: entry.kind, ...reference },
      ...(entry.kind === "special" ? [] : toChangesInPlace(path, entry, origin.onDisk))
    ]
  }
  if (entry.kind === "special") return removals
  // Used only when something was appended. The size in the entry stays that of the source, or of
  // its whole tree for a folder.
  const appendedBytes = entry.stat.size - origin.onDisk.size
  const isAppended = entry.kind === "file" && entry.appended.length > 0
  const copied: ChangeSetEntryOf<"copied"> = {
    type: "copied",
    kind: entry.kind,
    ...reference,
    size: origin.treeBytes ?? origin.onDisk.size,
    ...(isAppended && { appendedBytes }),
    ...entry.metadata
  }
  return [...removals, copied]
}

/** What has become of an entry that is on disk, wherever it stands now. */
function toChangesInPlace(
  path: string,
  entry: PendingFile | PendingFolder,
  onDisk: EntryOrigin["onDisk"]
): readonly ChangeSetEntry[] {
  const was = toSeenEntry(onDisk)
  const changes: ChangeSetEntry[] = []
  // A base means new content from the start, so appendedBytes is left out even if more was
  // appended later: "new" and then " text" gives size 8 and no more.
  if (entry.kind === "file" && (entry.base !== null || entry.appended.length > 0)) {
    const { size } = entry.stat
    const appendedBytes = size - onDisk.size
    changes.push({
      type: "file_modified",
      path,
      size,
      ...(entry.base === null && { appendedBytes }),
      was
    })
  }
  const { mode, times } = entry.metadata
  // Stands beside the other changes, so a file that was moved, extended and given another mode
  // yields three entries with one path.
  if (mode !== undefined || times !== undefined) {
    changes.push({ type: "metadata_changed", path, kind: entry.kind, ...entry.metadata, was })
  }
  return changes
}
