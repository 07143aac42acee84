import { kindOf } from "../../disk-access/index.ts"
import {
  isGone,
  type PendingEntry,
  type PendingFile,
  type PendingFolder,
  permissionsOf,
  toMode
} from "./PendingEntry.ts"

/**
 * A new entry where another one stood. A file that was removed and is written again counts as changed: it
 * keeps its permissions, and people see one change instead of two.
 */
export function placeOver<Entry extends PendingFile | PendingFolder>(
  current: PendingEntry | null,
  entry: Entry
): Entry {
  if (current === null || !isGone(current)) return entry
  if (current.kind === "moved_away" || kindOf(current.onDisk) !== entry.kind) {
    return { ...entry, replaced: current }
  }
  const { onDisk, checked } = current
  const { size, mtime } = entry.stat
  const before = permissionsOf(onDisk)
  const { mode, ...metadata } = entry.metadata
  const permissions = entry.kind === "file" ? (mode ?? before) : permissionsOf(entry.stat)
  return {
    ...entry,
    onDisk,
    checked,
    stat: { ...onDisk, mode: toMode(onDisk, permissions), size, mtime },
    metadata: { ...metadata, ...(permissions === before ? {} : { mode: permissions }) }
  }
}
