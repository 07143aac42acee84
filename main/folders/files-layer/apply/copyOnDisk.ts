import { constants } from "node:fs"
import { posix } from "node:path"
import type { ChangeSetEntryOf, SeenEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import {
  type DiskFolder,
  type FileMetadata,
  type HandleStat,
  isAsSeen,
  kindOf,
  OWNER_WRITE_BIT,
  readErrorCode,
  toSeenEntry
} from "../../disk-access/index.ts"
import { toFolderPath } from "../../mount-paths/index.ts"
import { limitConcurrency } from "../limits/limitConcurrency.ts"
import { COPIED_MODE_BITS } from "../pending/copies.ts"
import { allEnded } from "./allEnded.ts"
import { changedMeanwhile } from "./changedMeanwhile.ts"
import { NEW_FOLDER_MODE, removeCreatedFile, setFileMetadata } from "./createOnDisk.ts"
import { readPieces, writeInto } from "./writeInto.ts"

/** A program with them runs as its owner; a folder hands its group on to what is made in it. */
const SPECIAL_BITS = 0o6000

/** Enough to keep a disk busy with small files. */
const MAX_COPIES_AT_ONCE = 16

interface Copy {
  readonly folder: DiskFolder
  /** Mount paths. */
  readonly from: string
  readonly to: string
  readonly kind: "file" | "folder"
  /** Called right before each change. */
  readonly begin: () => void
}

/** Copies an entry to a free place. */
export async function copyOnDisk({
  folder,
  from,
  to,
  kind,
  begin,
  signal
}: Copy & { readonly signal: AbortSignal }): Promise<void> {
  const source = toFolderPath(from)
  const target = toFolderPath(to)
  const stat = await readSource(folder, from, kind)
  if ((await folder.lstat(target)) !== null) throw changedMeanwhile("it was created")
  begin()
  try {
    if (kind === "file") await copyWholeFile({ folder, source, target, stat, from })
    else await copyTree({ folder, source, target, stat, from, signal, begin })
  } catch (error) {
    if (readErrorCode(error) === "EEXIST") throw changedMeanwhile("it was created")
    throw error
  }
}

/** Copies a file's bytes into one that stands, which keeps its mode. Gives it as `writeInto`. */
export async function copyIntoFile({
  folder,
  from,
  to,
  seen,
  begin
}: Omit<Copy, "kind"> & {
  /** How the file was that gets the bytes. */
  readonly seen: SeenEntry
}): Promise<HandleStat | undefined> {
  await readSource(folder, from, "file")
  const file = await folder.open(toFolderPath(from), constants.O_RDONLY)
  try {
    const pieces = readPieces(file)
    return await writeInto({
      folder,
      path: toFolderPath(to),
      seen,
      pieces,
      isAppended: false,
      begin
    })
  } finally {
    await file.close()
  }
}

/**
 * Gives a copy that has landed what is its own. One that has replaced nothing is whole, or not there. False when
 * it has nothing of its own.
 */
export async function finishCopy({
  folder,
  entry,
  to,
  appended,
  mode
}: {
  readonly folder: DiskFolder
  readonly entry: ChangeSetEntryOf<"copied">
  /** A mount path. It may be a name on the way. */
  readonly to: string
  readonly appended: Uint8Array | null
  readonly mode?: number
}): Promise<boolean> {
  const metadata: FileMetadata = {
    ...(mode === undefined ? {} : { mode }),
    ...(entry.times === undefined ? {} : { times: entry.times })
  }
  if (appended === null && Object.keys(metadata).length === 0) return false
  const path = toFolderPath(to)
  const landed = entry.replaces ? null : await folder.lstat(path)
  try {
    if (appended !== null) {
      if (mode !== undefined) await folder.setMode(path, mode | OWNER_WRITE_BIT)
      const file = await folder.open(path, constants.O_WRONLY | constants.O_APPEND)
      try {
        await file.writeFile(appended)
        await setFileMetadata(file, metadata)
      } finally {
        await file.close()
      }
    } else {
      await setMetadata(folder, path, metadata)
    }
    return true
  } catch (error) {
    if (landed !== null) {
      await removeCreatedFile({ folder, folderPath: path, identity: landed.identity })
    }
    throw error
  }
}

/** A folder goes on handing its group on, as it does after a real chmod. */
export async function setMetadata(
  folder: DiskFolder,
  folderPath: string,
  { mode, times }: FileMetadata
): Promise<void> {
  if (mode !== undefined) {
    const stat = await folder.lstat(folderPath)
    const kept = stat?.isDirectory === true ? stat.mode & SPECIAL_BITS : 0
    await folder.setMode(folderPath, mode | kept)
  }
  if (times !== undefined) await folder.setTimes(folderPath, times)
}

async function readSource(
  folder: DiskFolder,
  from: string,
  kind: "file" | "folder"
): Promise<HandleStat> {
  const stat = await folder.lstat(toFolderPath(from))
  if (stat === null) throw changedMeanwhile(`${from} was removed`)
  if (kindOf(stat) !== kind) throw changedMeanwhile(`${from} was replaced`)
  return stat
}

interface CopyOnTheWay {
  readonly folder: DiskFolder
  /** Folder paths. */
  readonly source: string
  readonly target: string
  readonly stat: HandleStat
  /** What the whole copy is of. */
  readonly from: string
}

async function copyWholeFile({ folder, source, target, stat, from }: CopyOnTheWay): Promise<void> {
  await folder.copyFile(source, target)
  // Who runs the copy is not to become its owner.
  if ((stat.mode & SPECIAL_BITS) !== 0) await folder.setMode(target, stat.mode & COPIED_MODE_BITS)
  if (isAsSeen(await folder.lstat(source), toSeenEntry(stat))) return
  // Saved in the middle, the copy is neither the old file nor the new one.
  await folder.removeFile(target)
  throw changedMeanwhile(`${from} was replaced`)
}

async function copyTree({
  signal,
  begin,
  ...top
}: CopyOnTheWay & Pick<Copy, "begin"> & { readonly signal: AbortSignal }): Promise<void> {
  const { folder, from } = top
  const atOnce = limitConcurrency(MAX_COPIES_AT_ONCE)
  const folders = [top]
  for (const { source, target } of folders) {
    signal.throwIfAborted()
    await folder.createFolder(target, NEW_FOLDER_MODE)
    begin()
    const names = await folder.list(source)
    await allEnded(
      names.map((name) =>
        atOnce(async () => {
          const inner = {
            folder,
            source: posix.join(source, name),
            target: posix.join(target, name),
            from
          }
          const found = await folder.lstat(inner.source)
          if (found?.isFile === true) await copyWholeFile({ ...inner, stat: found })
          else if (found?.isDirectory === true) folders.push({ ...inner, stat: found })
          else throw changedMeanwhile(`${from} was replaced`)
        })
      )
    )
  }
  // From the inside out: a folder that nobody may write to can still be filled until then.
  for (const { target, stat } of folders.toReversed()) {
    await setMetadata(folder, target, { mode: stat.mode & COPIED_MODE_BITS })
  }
}
