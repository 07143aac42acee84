import type { BigIntStats } from "node:fs"
import type { DiskEntryKind, EntryTimes, SeenEntry } from "#shared/desktop/files-layer/ChangeSet.ts"

/** Those of a mode that say who may do what, without the entry's type. */
export const PERMISSION_BITS = 0o7777
export const OWNER_WRITE_BIT = 0o200

/** An entry of the disk, itself: a link is never followed. */
export interface HandleStat {
  readonly isFile: boolean
  readonly isDirectory: boolean
  readonly isSymbolicLink: boolean
  /** Type and permission bits. */
  readonly mode: number
  readonly size: number
  readonly mtime: Date
  /** In nanoseconds. */
  readonly modifiedNs: bigint
  /** The same for any change, new permissions or a new name included. No program can set it. */
  readonly changedNs: bigint
  /** When it was made, in nanoseconds. 0 where the volume does not tell. */
  readonly madeNs: bigint
  readonly times: EntryTimes
  readonly dev: bigint
  readonly ino: bigint
  /** "real:" with device and file number, or "windows:" with volume and file id. */
  readonly identity: string
  /** How many names the file has on its volume. */
  readonly linkCount: number
  /** Of its user; 0 on Windows. */
  readonly ownerId: number
}

export function toHandleStat(stats: BigIntStats): HandleStat {
  return {
    isFile: stats.isFile(),
    isDirectory: stats.isDirectory(),
    isSymbolicLink: stats.isSymbolicLink(),
    mode: Number(stats.mode),
    size: Number(stats.size),
    mtime: stats.mtime,
    modifiedNs: stats.mtimeNs,
    changedNs: stats.ctimeNs,
    madeNs: stats.birthtimeNs,
    times: { atimeMs: toMs(stats.atimeNs), mtimeMs: toMs(stats.mtimeNs) },
    dev: stats.dev,
    ino: stats.ino,
    identity: `real:${stats.dev}:${stats.ino}`,
    linkCount: Number(stats.nlink),
    ownerId: Number(stats.uid)
  }
}

export function kindOf(stat: HandleStat): DiskEntryKind {
  if (stat.isFile) return "file"
  if (stat.isDirectory) return "folder"
  return stat.isSymbolicLink ? "symlink" : "special"
}

/** What a change set keeps of an entry. */
export function toSeenEntry(stat: HandleStat): SeenEntry {
  return stat.isFile
    ? { identity: stat.identity, size: stat.size, modifiedNs: String(stat.modifiedNs) }
    : { identity: stat.identity }
}

/** Whether the very entry still stands there and nobody has saved into it. */
export function isAsSeen(stat: HandleStat | null, seen: SeenEntry): boolean {
  return (
    stat !== null &&
    stat.identity === seen.identity &&
    (seen.size === undefined || seen.size === stat.size) &&
    (seen.modifiedNs === undefined || seen.modifiedNs === String(stat.modifiedNs))
  )
}

/** A time in nanoseconds is too large for a number, and would lose more than it has to. */
function toMs(ns: bigint): number {
  return Number(ns / 1_000_000n) + Number(ns % 1_000_000n) / 1e6
}
