/*
 * Walks the trees below the starting points and calls visit for one entry at a time, waiting for
 * it before going on. enter decides about one entry, enterChildren goes through what a folder
 * holds, and the two call each other. Listings may be started ahead of the walk, but visits keep
 * their order, because each entry remembers the promise of its listing and the walk waits for that
 * same one. Folders and starts that cannot be read go to onFailure and the walk goes on.
 */
import type { CommandContext, FsStat } from "just-bash"
import { posix } from "node:path"
import { inBatches } from "../../../../disk-access/index.ts"
import { describeFileError } from "../describeFileError.ts"
import type { FoundEntry } from "./FoundEntry.ts"
import type { FindOptions } from "./readFindOptions.ts"

/** The disk answers several at once nearly as fast as one. */
const FOLDERS_AHEAD = 8

/**
 * Files have this shape too; only folders are ever listed.
 */
interface Folder extends FoundEntry {
  /** Read once. Never fails: what went wrong is told when somebody gets there. */
  readonly list: () => Promise<readonly Folder[] | { readonly failure: unknown }>
}

/** Comes to all entries, in the order that was asked for. */
export async function walkEntries({
  starts,
  options,
  context,
  isPruned,
  canReadAhead,
  needsStats,
  onFailure,
  visit
}: {
  readonly starts: readonly string[]
  readonly options: FindOptions
  readonly context: CommandContext
  readonly isPruned: (entry: FoundEntry) => boolean
  readonly canReadAhead: boolean
  /** The visit will ask for them. */
  readonly needsStats: boolean
  readonly onFailure: (message: string) => void
  readonly visit: (entry: FoundEntry) => unknown
}): Promise<void> {
  for (const start of starts) {
    try {
      await enter(await readStart(start, context))
    } catch (error) {
      // Only a start that cannot be read is passed over; whatever visit throws ends the whole
      // walk.
      if (!(error instanceof MissingStart)) throw error
      onFailure(error.message)
    }
  }

  async function enter(entry: Folder): Promise<void> {
    if (context.signal?.aborted === true) throw new Error("stopped")
    // Entries above the minimum depth are not visited, but still entered.
    const isShown = entry.depth >= options.minDepth
    if (isShown && !options.isDepthFirst) await visit(entry)
    // Asked after the visit, so that the visit can still keep the walk out of this folder. Depth
    // first, the visit comes too late for that.
    if (entry.isDirectory && entry.depth < options.maxDepth && !isPruned(entry)) {
      await enterChildren(entry)
    }
    if (isShown && options.isDepthFirst) await visit(entry)
  }

  async function enterChildren(folder: Folder): Promise<void> {
    const children = await folder.list()
    if ("failure" in children) {
      onFailure(`'${folder.path}': ${describeFileError(children.failure)}`)
      return
    }
    if (needsStats) await readStats(children)
    // Children at the greatest depth are never entered, so listing them would be wasted: with a
    // maximum of 2, only the starting point reads ahead.
    const isListed = canReadAhead && folder.depth + 1 < options.maxDepth
    const ahead = isListed ? children.filter(({ isDirectory }) => isDirectory) : []
    let aheadCount = 0
    let entered = 0
    for (const child of children) {
      if (child.isDirectory) entered++
      // The folder about to be entered counts as well: at the first of 20 folders nine listings
      // start, its own and the next eight. Each further folder starts one more.
      while (aheadCount < Math.min(ahead.length, entered + FOLDERS_AHEAD)) {
        void ahead[aheadCount++]?.list()
      }
      await enter(child)
    }
  }
}

class MissingStart extends Error {}

async function readStart(start: string, { fs, cwd }: CommandContext): Promise<Folder> {
  const resolvedPath = fs.resolvePath(cwd, start)
  const stat = await fs.lstat(resolvedPath).catch((error: unknown) => {
    throw new MissingStart(`'${start}': ${describeFileError(error)}`)
  })
  // The base name of "/" is empty, so the root gets its path as its name.
  return toFolder(fs, stat, {
    path: start,
    resolvedPath,
    name: posix.basename(start) || "/",
    startingPoint: start,
    depth: 0
  })
}

function toFolder(
  fs: CommandContext["fs"],
  {
    isFile,
    isDirectory,
    isSymbolicLink
  }: Pick<FsStat, "isFile" | "isDirectory" | "isSymbolicLink">,
  place: Pick<FoundEntry, "path" | "resolvedPath" | "name" | "startingPoint" | "depth">
): Folder {
  let stat: Promise<FsStat> | undefined
  let children: ReturnType<Folder["list"]> | undefined
  return {
    ...place,
    isFile,
    isDirectory,
    isSymbolicLink,
    // Keeps the promise, not the result, so that callers at the same time share one lstat. A
    // failure is kept as well.
    stat: () => (stat ??= fs.lstat(place.resolvedPath)),
    // A failure becomes a value, because nobody waits for a listing that was started ahead, and a
    // rejection would go unhandled.
    list: () => (children ??= listChildren(fs, place).catch((failure: unknown) => ({ failure })))
  }
}

async function listChildren(
  fs: CommandContext["fs"],
  {
    path,
    resolvedPath,
    startingPoint,
    depth
  }: Pick<FoundEntry, "path" | "resolvedPath" | "startingPoint" | "depth">
): Promise<readonly Folder[]> {
  const entries = (await fs.readdirWithFileTypes?.(resolvedPath)) ?? []
  // Below "/" this gives "/a" instead of "//a".
  const prefix = path.endsWith("/") ? path : `${path}/`
  return entries.map((entry) =>
    toFolder(fs, entry, {
      path: prefix + entry.name,
      resolvedPath: posix.join(resolvedPath, entry.name),
      name: entry.name,
      startingPoint,
      depth: depth + 1
    })
  )
}

async function readStats(entries: readonly FoundEntry[]): Promise<void> {
  for (const some of inBatches(entries)) {
    // Whoever asks again gets the failure.
    await Promise.allSettled(some.map(({ stat }) => stat()))
  }
}
