/*
 * Guards work done by plain paths with two looks, one before and one after, comparing the identity
 * of what stands there. A caller works between entering and `leave`, or between pinning and
 * `release`, and may count the work as done only once that last call succeeds.
 */
import type { BigIntStats } from "node:fs"
import { lstat } from "node:fs/promises"
import { hasSameIdentity, rulesOf } from "../mount-paths/index.ts"
import { diskError } from "./diskErrors.ts"
import type { EnteredFolder, PinnedEntry } from "./enterFolder.ts"

/**
 * For machines whose folders can't be held: looks at each folder on the way before and after, so that
 * nothing that went elsewhere is taken for done.
 */
export async function enterByPath(diskFolder: string): Promise<EnteredFolder> {
  const rules = rulesOf(diskFolder)
  const way = readWay(diskFolder)
  // A link or a non-folder anywhere on the way already rejects here, before any work starts.
  const before = await Promise.all(way.map(statFolder))
  return {
    // An empty name gives the folder itself.
    at: (name) => rules.join(diskFolder, name),
    async leave() {
      const after = await Promise.all(way.map(statFolder))
      // The way runs from the top, so the highest folder that differs is the one named.
      const swapped = way.find((_, index) => !isSameEntry(before[index], after[index]))
      if (swapped !== undefined) throw identityChanged(swapped)
    }
  }
}

export async function pinByPath(place: string): Promise<PinnedEntry> {
  const before = await lstat(place, { bigint: true })
  if (before.isSymbolicLink()) {
    throw diskError("ELOOP", "a symbolic link is not followed", place)
  }
  return {
    place,
    // An entry that is gone by now fails too, with the error of `lstat`.
    async release() {
      const after = await lstat(place, { bigint: true })
      if (!hasSameIdentity(before, after)) throw identityChanged(place)
    }
  }
}

async function statFolder(folder: string): Promise<BigIntStats> {
  const stats = await lstat(folder, { bigint: true })
  if (stats.isDirectory()) return stats
  throw stats.isSymbolicLink()
    ? diskError("ELOOP", "a symbolic link is not followed", folder)
    : diskError("ENOTDIR", "not a directory", folder)
}

/** From the top. */
function readWay(diskFolder: string): readonly string[] {
  // The root is its own parent, which ends the recursion: "/a/b" gives "/", "/a", "/a/b".
  const parent = rulesOf(diskFolder).dirname(diskFolder)
  return parent === diskFolder ? [diskFolder] : [...readWay(parent), diskFolder]
}

function isSameEntry(left: BigIntStats | undefined, right: BigIntStats | undefined): boolean {
  return left !== undefined && right !== undefined && hasSameIdentity(left, right)
}

function identityChanged(path: string): Error {
  return diskError("EACCES", "file identity changed", path)
}
