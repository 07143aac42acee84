import { posix } from "node:path"
import { FULL_FOLDING } from "#shared/desktop/files-layer/MountedRoot.ts"
import type { Standing, Standings } from "../apply-records/index.ts"
import { type HandleStat, readErrorCode, safeDisk } from "../disk-access/index.ts"
import { isSameName, rulesOf } from "../mount-paths/index.ts"
import { isSameEntry, toFileNumber } from "./isAsCutLeft.ts"
import { isOfFileManager } from "./isOfFileManager.ts"

/** A disk answers many questions at once in the time of a few. */
const MAX_LOOKS_AT_ONCE = 32

/** The disk paths of all that is not as an apply, or a stopped undo of it, has left it. */
export async function findChanged({
  standings,
  appliedAt,
  toDisk,
  isStage,
  isHalfUndone
}: {
  readonly standings: Standings
  /** In milliseconds. */
  readonly appliedAt: number
  readonly toDisk: (mountPath: string) => string
  /** A name that the stopped undo has left. */
  readonly isStage: (name: string) => boolean
  /** Where the stopped undo was in the middle of. */
  readonly isHalfUndone: (diskPath: string) => boolean
}): Promise<readonly string[]> {
  const all = standings.all()
  const identities = new Map(
    all.map(({ path, entry }) => [toFileNumber(entry?.identity ?? ""), path])
  )
  // A file of a moved folder may have a standing of its own.
  const changed = new Set<string>()
  for (let start = 0; start < all.length; start += MAX_LOOKS_AT_ONCE) {
    const found = await Promise.all(all.slice(start, start + MAX_LOOKS_AT_ONCE).map(look))
    for (const path of found.flat()) changed.add(path)
  }
  return [...changed]

  async function look(standing: Standing): Promise<readonly string[]> {
    const diskPath = toDisk(standing.path)
    if (isHalfUndone(diskPath)) return []
    const found = await lstatOnWay(diskPath)
    if (found === "elsewhere") return [diskPath]
    const { entry, isMade, isMoved, path } = standing
    // Nobody can have changed what is gone, as long as there is a place for what comes back.
    if (found === null) return entry === null ? findMissingHolder(path) : []
    if (entry === null) return (await isRespelled(found, path)) ? [] : [diskPath]
    if (!isSameEntry(found, entry)) return [diskPath]
    if (!found.isDirectory) return []
    if (isMade) return findStrangers(standings, path, diskPath, isStage)
    return isMoved ? findNewer(diskPath, appliedAt, isStage) : []
  }

  /** The folder of a removed entry, unless the apply has removed it too. */
  async function findMissingHolder(path: string): Promise<readonly string[]> {
    const holder = posix.dirname(path)
    if (standings.at(holder) === null) return []
    const diskPath = toDisk(holder)
    return (await safeDisk.lstat(diskPath))?.isDirectory === true ? [] : [diskPath]
  }

  /** The entry that should be gone has only changed its spelling, on a volume that takes both. */
  async function isRespelled(found: HandleStat, path: string): Promise<boolean> {
    const other = identities.get(toFileNumber(found.identity))
    if (other !== undefined && isSameName(other, path, FULL_FOLDING)) return true
    // Some drivers number an entry anew for each spelling, but list it only once.
    const [folder, name] = [posix.dirname(path), posix.basename(path)]
    const listed = await safeDisk.list(toDisk(folder))
    const spelled = listed.find((other) => isSameName(other, name, FULL_FOLDING))
    if (spelled === undefined || listed.includes(name)) return false
    return Boolean(standings.at(posix.join(folder, spelled)))
  }
}

/** Entries of a folder that nobody has made but somebody else. */
async function findStrangers(
  standings: Standings,
  path: string,
  diskPath: string,
  isStage: (name: string) => boolean
): Promise<readonly string[]> {
  const names = await safeDisk.list(diskPath)
  return names
    .filter((name) => !isStage(name) && !isOfFileManager(name))
    .filter((name) => standings.at(`${path}/${name}`) === undefined)
    .map((name) => rulesOf(diskPath).join(diskPath, name))
}

/**
 * Files that were written after the apply, in a folder too. A folder's own time changes with each entry that
 * an undo has put back, and tells nothing.
 */
async function findNewer(
  diskPath: string,
  appliedAt: number,
  isStage: (name: string) => boolean
): Promise<readonly string[]> {
  const newer: string[] = []
  const waiting = [diskPath]
  const rules = rulesOf(diskPath)
  // Files may have times of the future, but nobody can change one without leaving the true time.
  const isLater = (ns: bigint) => ns / 1_000_000n > BigInt(appliedAt)
  const look = async (path: string) => {
    const found = isOfFileManager(rules.basename(path)) ? null : await safeDisk.lstat(path)
    if (found === null) return
    if (found.isDirectory) {
      const names = await safeDisk.list(path)
      waiting.push(...names.filter((name) => !isStage(name)).map((name) => rules.join(path, name)))
    } else if (isLater(found.modifiedNs) && isLater(found.changedNs)) {
      newer.push(path)
    }
  }
  while (waiting.length > 0) await Promise.all(waiting.splice(-MAX_LOOKS_AT_ONCE).map(look))
  return newer
}

async function lstatOnWay(diskPath: string): Promise<HandleStat | null | "elsewhere"> {
  try {
    return await safeDisk.lstat(diskPath)
  } catch (error) {
    if (readErrorCode(error) === "ELOOP") return "elsewhere"
    throw error
  }
}
