import { stat } from "node:fs/promises"
import { basename, dirname, relative, sep } from "node:path"

/** A folder that is watched, without the folders in it. */
export interface WatchTarget {
  readonly path: string
  /** Tell the folder from another one that takes its place. */
  readonly dev: bigint
  readonly ino: bigint
  /** What matters in it; null for everything. */
  readonly names: ReadonlySet<string> | null
}

export interface WatchedPlaces {
  /** Nothing above it is watched. */
  readonly root: string
  /** Absolute, and below the root. They need not exist. */
  readonly paths: readonly string[]
  /** Also what comes and goes in them. */
  readonly withEntries?: boolean
}

/** All folders in which something can happen to the places: each can go with any folder above it. */
export async function findWatchTargets({
  root,
  paths,
  withEntries = false
}: WatchedPlaces): Promise<readonly WatchTarget[]> {
  const names = new Map<string, Set<string> | null>()
  for (const path of paths) {
    let folder = path
    for (const _ of relative(root, path).split(sep).filter(Boolean)) {
      const name = basename(folder)
      folder = dirname(folder)
      const known = names.get(folder)
      if (known) known.add(name)
      else names.set(folder, new Set([name]))
    }
  }
  if (withEntries) for (const path of paths) names.set(path, null)
  const targets = await Promise.all(Array.from(names, ([path, wanted]) => describe(path, wanted)))
  return targets.filter((target) => target !== null)
}

async function describe(path: string, names: WatchTarget["names"]): Promise<WatchTarget | null> {
  try {
    const { dev, ino } = await stat(path, { bigint: true })
    return { path, dev, ino, names }
  } catch {
    // The folder above it tells when it comes.
    return null
  }
}

export function sameWatchTargets(
  previous: readonly WatchTarget[],
  next: readonly WatchTarget[]
): boolean {
  const byPath = new Map(next.map((target) => [target.path, target]))
  return (
    previous.length === next.length &&
    previous.every(({ path, dev, ino, names }) => {
      const other = byPath.get(path)
      return other?.dev === dev && other.ino === ino && sameNames(names, other.names)
    })
  )
}

const sameNames = (previous: WatchTarget["names"], next: WatchTarget["names"]): boolean =>
  previous === null || next === null
    ? previous === next
    : previous.size === next.size && [...previous].every((name) => next.has(name))
