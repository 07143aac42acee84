/*
 * Converts between the metadata that the native addon gives for a Windows entry and the records
 * that the disk layer shares. One direction builds a HandleStat from it, the other turns a wanted
 * mode and times into a native update. Both go through the same tick constants, so whole
 * milliseconds survive the round trip.
 */
import { codedError } from "../diskErrors.ts"
import type { FileMetadata } from "../DiskFolder.ts"
import { type HandleStat, OWNER_WRITE_BIT } from "../HandleStat.ts"
import { type NativeMetadata, type NativeMetadataUpdate, toIdText } from "./NativeAddon.ts"

const READ_ONLY = 1
const TICKS_A_MS = 10_000n
/** From 1601, where Windows begins to count, to 1970. */
const EPOCH_TICKS = 116_444_736_000_000_000n
const KIND_MODES = { Directory: 0o040555, Link: 0o120444, File: 0o100444 } as const
const WRITE_BITS = 0o222

/** The record that the rest of the layer compares. */
export function toWindowsHandleStat({
  kind,
  identity,
  size,
  lastWriteTime,
  attributes
}: NativeMetadata): HandleStat {
  // A number can't hold a larger size exactly, so the call fails rather than hand on a rounded
  // one.
  if (size > BigInt(Number.MAX_SAFE_INTEGER)) {
    throw codedError("EFBIG", "file size exceeds exact filesystem metadata range")
  }
  // Whole milliseconds only: 15,000 ticks after 1970 give 1 ms here, while modifiedNs keeps the
  // rest as 1,500,000 ns.
  const mtimeMs = Number(lastWriteTime / TICKS_A_MS - EPOCH_TICKS / TICKS_A_MS)
  const modifiedNs = (lastWriteTime - EPOCH_TICKS) * 100n
  return {
    isFile: kind === "File",
    isDirectory: kind === "Directory",
    isSymbolicLink: kind === "Link",
    mode: KIND_MODES[kind] | ((attributes & READ_ONLY) === 0 ? WRITE_BITS : 0),
    size: Number(size),
    mtime: new Date(mtimeMs),
    modifiedNs,
    changedNs: modifiedNs,
    madeNs: 0n,
    times: { atimeMs: mtimeMs, mtimeMs },
    dev: identity.volume,
    ino: BigInt(`0x${Buffer.from(identity.id.toReversed()).toString("hex")}`),
    identity: `windows:${identity.volume}:${toIdText(identity)}`,
    linkCount: 1,
    ownerId: 0
  }
}

export function nativeMetadataUpdate({ mode, times }: FileMetadata): NativeMetadataUpdate {
  return {
    ...(mode !== undefined && { readOnly: (mode & OWNER_WRITE_BIT) === 0 }),
    ...(times && {
      lastAccessTime: toTicks(times.atimeMs),
      lastWriteTime: toTicks(times.mtimeMs)
    })
  }
}

function toTicks(timeMs: number): bigint {
  if (!Number.isFinite(timeMs)) throw codedError("EINVAL", "not a timestamp")
  // BigInt throws on a fraction, so it is cut off first: 1.9 ms becomes 10,000 ticks after the
  // epoch.
  return BigInt(Math.trunc(timeMs)) * TICKS_A_MS + EPOCH_TICKS
}
