import { posix } from "node:path"
import { TEMPORARY_NAME_PATTERN } from "#shared/desktop/files-layer/ApplyRecords.ts"
import type { SeenEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { FULL_FOLDING, LOCAL_MOUNT_PATH } from "#shared/desktop/files-layer/MountedRoot.ts"
import {
  codedError,
  type DiskFolder,
  type HandleStat,
  kindOf,
  readErrorCode,
  toSeenEntry
} from "../../disk-access/index.ts"
import { isSameName, toFolderPath } from "../../mount-paths/index.ts"
import { changedMeanwhile } from "./changedMeanwhile.ts"
import { pickTemporaryName } from "./pickTemporaryName.ts"
import { upwards } from "./upwards.ts"

interface Move {
  readonly folder: DiskFolder
  /** Mount paths. */
  readonly from: string
  readonly to: string
  readonly kind: "file" | "folder" | "special"
  /** A file may stand at the new place, and gives way. */
  readonly replaces: boolean
}

/** Moves an entry, and covers nothing that another program has put to its new place meanwhile. */
export async function moveOnDisk({
  begin = () => {},
  takeTarget,
  ...move
}: Move & {
  /** Called right before each change. */
  readonly begin?: () => void
  /** Takes the file away that gives way. */
  readonly takeTarget?: (target: HandleStat) => Promise<void>
}): Promise<void> {
  const { folder, from, to, kind, replaces } = move
  const source = toFolderPath(from)
  const target = toFolderPath(to)
  if (folder.nativeFileChanges !== null) {
    begin()
    await folder.nativeFileChanges.moveEntry({ from: source, to: target, kind, replaces })
    return
  }
  const ends = await checkEnds(move)
  if (kind === "folder") await checkSameDevice({ folder, from, to })
  if (kind === "folder" || ends.isRespelled) {
    begin()
    await folder.rename(source, target)
    return
  }
  begin()
  if (ends.target !== null) {
    if (takeTarget !== undefined) await takeTarget(ends.target)
    else if (!(await removeName({ folder, path: target, seen: toSeenEntry(ends.target) }))) {
      throw changedMeanwhile("it was replaced")
    }
    begin()
  }
  try {
    await moveToFreeName({ folder, source, target, stat: ends.source })
  } catch (error) {
    if (readErrorCode(error) !== "EEXIST") throw error
    throw changedMeanwhile(replaces ? "it was replaced" : "it was created")
  }
}

interface MoveEnds {
  readonly source: HandleStat
  readonly target: HandleStat | null
  /** Where case makes no difference, both names may be those of one entry. */
  readonly isRespelled: boolean
}

/** Gives what stands at both ends. */
async function checkEnds({ folder, from, to, kind, replaces }: Move): Promise<MoveEnds> {
  const source = await folder.lstat(toFolderPath(from))
  if (source === null) throw changedMeanwhile(`${from} was removed`)
  if (kindOf(source) !== kind) throw changedMeanwhile(`${from} was replaced`)
  const target = await folder.lstat(toFolderPath(to))
  const isRespelled =
    target !== null &&
    isSameInOtherWords(from, to) &&
    (await isOneEntry(folder, to, source, target))
  if (target !== null && !isRespelled && !(replaces && target.isFile)) {
    throw changedMeanwhile(replaces ? "it was replaced" : "it was created")
  }
  return { source, target, isRespelled }
}

function isSameInOtherWords(from: string, to: string): boolean {
  return (
    posix.dirname(from) === posix.dirname(to) &&
    isSameName(posix.basename(from), posix.basename(to), FULL_FOLDING)
  )
}

async function isOneEntry(
  folder: DiskFolder,
  to: string,
  source: HandleStat,
  target: HandleStat
): Promise<boolean> {
  if (source.identity === target.identity) return source.isDirectory || source.linkCount === 1
  // Some volumes number an entry anew for each spelling, but list it only once.
  const names = await folder.list(toFolderPath(posix.dirname(to)))
  return !names.includes(posix.basename(to))
}

/** A folder can't be moved to another volume. */
async function checkSameDevice({
  folder,
  from,
  to
}: Pick<Move, "folder" | "from" | "to">): Promise<void> {
  const source = await folder.lstat(toFolderPath(from))
  const isSame = source === null ? null : await isOnDevice(folder, source.dev, to)
  if (isSame === true) return
  const [code, reason] =
    isSame === null
      ? ["ENOENT", "no such file or directory"]
      : ["EXDEV", "cross-device link not permitted"]
  throw codedError(code, `${reason}, mv '${from}' -> '${to}'`)
}

/** Null when not even a folder above stands there. */
async function isOnDevice(
  folder: Pick<DiskFolder, "lstat">,
  device: bigint,
  path: string
): Promise<boolean | null> {
  for (const above of upwards(posix.dirname(toFolderPath(path)))) {
    const stat = await folder.lstat(above)
    if (stat !== null) return String(stat.dev) === String(device)
  }
  return null
}

/**
 * Takes a name away from a file, unless another file has it by now: then that one goes back, and the answer
 * is false.
 */
export async function removeName({
  folder,
  path,
  seen
}: {
  readonly folder: DiskFolder
  readonly path: string
  readonly seen: SeenEntry
}): Promise<boolean> {
  const aside = await putAside(folder, path, seen)
  if (aside === null) return false
  await folder.removeFile(aside)
  return true
}

interface FileMove {
  readonly folder: DiskFolder
  /** Folder paths. */
  readonly source: string
  readonly target: string
  readonly stat: HandleStat
}

/** Fails with EEXIST when anything stands there by now. */
async function moveToFreeName(move: FileMove): Promise<void> {
  const { folder, source, target, stat } = move
  try {
    // The file has both names for a moment, and is never without one.
    await folder.link(source, target)
  } catch (error) {
    const code = readErrorCode(error)
    if (code === "EEXIST") throw error
    await (code === "EXDEV" && stat.isFile ? copyAcross(move) : moveWithoutLinks(move))
    return
  }
  // Whatever is saved into the file meanwhile goes along with it.
  await leaveSource(move, { identity: stat.identity })
}

async function moveWithoutLinks({ folder, source, target, stat }: FileMove): Promise<void> {
  const aside = await putAside(folder, source, { identity: stat.identity })
  if (aside === null) throw sourceReplaced(source)
  try {
    await folder.moveToFree(aside, target)
  } catch (error) {
    if (aside !== source) await folder.moveToFree(aside, source)
    throw error
  }
}

/** To another volume. */
async function copyAcross(move: FileMove): Promise<void> {
  const { folder, source, target, stat } = move
  await folder.copyFile(source, target)
  await folder.setTimes(target, stat.times)
  await folder.sync(target)
  await leaveSource(move, toSeenEntry(stat))
}

async function leaveSource({ folder, source, target }: FileMove, seen: SeenEntry): Promise<void> {
  const landed = await folder.lstat(target)
  if (await removeName({ folder, path: source, seen })) return
  // Somebody has saved the source: their file stays there, and ours is one too many.
  const standing = await folder.lstat(target)
  if (landed !== null && standing?.identity === landed.identity) await folder.removeFile(target)
  throw sourceReplaced(source)
}

/** Gives the name under which the entry waits, or null when another one has its place by now. */
async function putAside(folder: DiskFolder, path: string, seen: SeenEntry): Promise<string | null> {
  const name = posix.basename(path)
  // Nobody else saves to a name of ours.
  if (TEMPORARY_NAME_PATTERN.test(name)) return path
  const inFolder = posix.join(LOCAL_MOUNT_PATH, posix.dirname(path))
  const aside = toFolderPath(await pickTemporaryName({ folder, inFolder, name }))
  return (await folder.takeAside({ path, aside, seen })) ? aside : null
}

function sourceReplaced(source: string): Error {
  return changedMeanwhile(`${LOCAL_MOUNT_PATH}${source} was replaced`)
}
