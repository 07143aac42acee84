import { type BigIntStats, lstatSync } from "node:fs"
import { foldFully, hasSameIdentity } from "../../mount-paths/index.ts"

/** The names of a folder, as they were at one moment. */
export interface Listing {
  readonly names: readonly string[]
  /** The names of a spelling that may be the same. */
  readonly spelledLike: (name: string) => readonly string[]
}

/** Keeps the folder that was read last: whoever asks for one name asks for its neighbours, too. */
export interface Listings {
  /** Null when the folder has changed since, or is another. */
  readonly kept: (folder: string) => Listing | null
  readonly read: (folder: string) => Listing
}

export function createListings(readdir: (folder: string) => readonly string[]): Listings {
  let last: {
    readonly folder: string
    readonly stamp: BigIntStats | null
    readonly listing: Listing
  } | null = null

  return {
    kept(folder) {
      if (last === null || last.stamp === null || last.folder !== folder) return null
      return isSameStamp(last.stamp, stampOf(folder)) ? last.listing : null
    },
    read(folder) {
      // The stamp comes first: what changes while the names are read makes them old at once.
      const stamp = stampOf(folder)
      const listing = toListing(readdirOrEmpty(folder))
      last = { folder, stamp, listing }
      return listing
    }
  }

  function readdirOrEmpty(folder: string): readonly string[] {
    try {
      return readdir(folder)
    } catch {
      return []
    }
  }
}

function toListing(names: readonly string[]): Listing {
  const byFold = Map.groupBy(names, foldFully)
  return { names, spelledLike: (name) => byFold.get(foldFully(name)) ?? [] }
}

function stampOf(folder: string): BigIntStats | null {
  try {
    return lstatSync(folder, { bigint: true })
  } catch {
    return null
  }
}

function isSameStamp(left: BigIntStats, right: BigIntStats | null): boolean {
  return (
    right !== null &&
    hasSameIdentity(left, right) &&
    left.mtimeNs === right.mtimeNs &&
    left.ctimeNs === right.ctimeNs
  )
}
