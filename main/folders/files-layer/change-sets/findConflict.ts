import { posix } from "node:path"
import type { ChangeSet, ChangeSetEntry, SeenEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { traitsOf } from "#shared/desktop/files-layer/changeSetEntryTraits.ts"
import { type DiskFolder, inBatches, isAsSeen, readErrorCode } from "../../disk-access/index.ts"
import { isLocalMountPath, toFolderPath, toMountPath } from "../../mount-paths/index.ts"
import { locateEntries } from "../apply/locateEntries.ts"

/** Something on disk is not as the call has seen it. */
export interface Conflict {
  readonly type: "conflict"
  readonly path: string
  /** Follows the path in a sentence. */
  readonly reason: string
}

type Disk = Pick<DiskFolder, "lstat" | "list">

/**
 * Looks at all that a change set takes for granted, while nothing is changed yet. Each step looks again: this
 * spares people's files a change that would have to be taken back.
 */
export async function findConflict(changeSet: ChangeSet, disk: Disk): Promise<Conflict | null> {
  const places = locateEntries(changeSet)
  const expected = changeSet.entries.flatMap((entry) =>
    listExpected(entry, places.get(entry)?.before)
  )
  const takenOut = groupByFolder(
    expected.flatMap(({ path, isTakenOut }) => (isTakenOut ? [path] : []))
  )
  for (const some of inBatches(expected)) {
    const conflicts = await Promise.all(
      some.map(async (entry) => {
        const conflict = await checkPath(disk, entry)
        if (conflict !== null || !entry.isFolderRemoved) return conflict
        return findLeftBehind({ disk, path: entry.path, takenOut })
      })
    )
    const first = conflicts.find((conflict) => conflict !== null)
    if (first) return first
  }
  return null
}

interface ExpectedEntry {
  /** A mount path of before the changes. */
  readonly path: string
  readonly was: SeenEntry | undefined
  /** The change set empties its place. */
  readonly isTakenOut: boolean
  readonly isFolderRemoved: boolean
}

function listExpected(entry: ChangeSetEntry, before: string | undefined): readonly ExpectedEntry[] {
  const isFolderRemoved = entry.type === "folder_removed"
  const expected: ExpectedEntry[] = []
  if ("from" in entry && isLocalMountPath(entry.from)) {
    const isTakenOut = entry.type === "moved"
    expected.push({ path: entry.from, was: entry.was, isTakenOut, isFolderRemoved })
  }
  if (before === undefined) return expected
  if ("replaced" in entry && entry.replaced) {
    expected.push({ path: before, was: entry.replaced, isTakenOut: true, isFolderRemoved })
  } else if (!("from" in entry) && "was" in entry) {
    const isTakenOut = traitsOf(entry).isRemoval
    expected.push({ path: before, was: entry.was, isTakenOut, isFolderRemoved })
  }
  return expected
}

async function checkPath(
  disk: Disk,
  { path, was, isTakenOut }: ExpectedEntry
): Promise<Conflict | null> {
  try {
    const stat = await disk.lstat(toFolderPath(path))
    // Gone is as good as removed. A moved entry has to be there, which its own step finds out.
    if (stat === null) return isTakenOut ? null : { type: "conflict", path, reason: "was removed" }
    return was === undefined || isAsSeen(stat, was)
      ? null
      : { type: "conflict", path, reason: "was changed by somebody else" }
  } catch (error) {
    return { type: "conflict", path, reason: describeUncheckable(error) }
  }
}

/** An entry that keeps a folder from being removed: somebody has put it there since. */
async function findLeftBehind({
  disk,
  path,
  takenOut
}: {
  readonly disk: Disk
  readonly path: string
  readonly takenOut: ReadonlyMap<string, ReadonlySet<string>>
}): Promise<Conflict | null> {
  try {
    const names = await disk.list(toFolderPath(path))
    const left = names.find((name) => !takenOut.get(toFolderPath(path))?.has(name))
    if (left === undefined) return null
    const reason = `holds ${toMountPath(posix.join(toFolderPath(path), left))}, which these changes don't remove`
    return { type: "conflict", path, reason }
  } catch (error) {
    if (readErrorCode(error) === "ENOENT") return null
    return { type: "conflict", path, reason: describeUncheckable(error) }
  }
}

/** The names that the paths have in each folder. */
function groupByFolder(mountPaths: readonly string[]): ReadonlyMap<string, ReadonlySet<string>> {
  const groups = new Map<string, Set<string>>()
  for (const path of mountPaths.map(toFolderPath)) {
    if (path === "/") continue
    const folder = posix.dirname(path)
    const names = groups.get(folder) ?? new Set()
    groups.set(folder, names.add(posix.basename(path)))
  }
  return groups
}

function describeUncheckable(error: unknown): string {
  return `can't be looked at (${readErrorCode(error) ?? "EIO"})`
}
