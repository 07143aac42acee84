import type { FileHandle } from "node:fs/promises"
import { posix } from "node:path"
import type { ChangeSetEntryOf } from "#shared/desktop/files-layer/ChangeSet.ts"
import {
  type DiskFolder,
  type FileMetadata,
  type HandleStat,
  kindOf,
  readErrorCode,
  toHandleStat
} from "../../disk-access/index.ts"
import { toFolderPath } from "../../mount-paths/index.ts"
import { readLeftFile } from "./writeInto.ts"

/** What a new folder has while it is filled. Others get their rights when it is whole. */
export const NEW_FOLDER_MODE = 0o700

/** The same for a file, which its owner may write to until then. */
const toFirstFileMode = (mode: number) => (mode & 0o700) | 0o600

/** A folder that stands there already is as good, and keeps its rights and times. */
export async function createFolder({
  folder,
  entry
}: {
  readonly folder: DiskFolder
  readonly entry: ChangeSetEntryOf<"folder_created">
}): Promise<"created" | "found"> {
  const folderPath = toFolderPath(entry.path)
  if (folder.nativeFileChanges !== null) {
    await folder.nativeFileChanges.createDirectory(folderPath, { mode: NEW_FOLDER_MODE })
    return "created"
  }
  try {
    await withParents(folder, folderPath, () => folder.createFolder(folderPath, NEW_FOLDER_MODE))
    return "created"
  } catch (error) {
    const standing = await folder.lstat(folderPath)
    if (standing?.isDirectory === true) return "found"
    throw error
  }
}

/** The file is whole, or not there. Gives it as it was left, where the machine has no changes by handle. */
export async function createFile({
  folder,
  entry,
  bytes
}: {
  readonly folder: DiskFolder
  readonly entry: ChangeSetEntryOf<"file_created">
  readonly bytes: Uint8Array
}): Promise<HandleStat | undefined> {
  const folderPath = toFolderPath(entry.path)
  if (folder.nativeFileChanges !== null) {
    await folder.nativeFileChanges.createFile(folderPath, bytes, entry)
    return undefined
  }
  const mode = toFirstFileMode(entry.mode)
  let left: HandleStat
  const file = await withParents(folder, folderPath, () => folder.createFile(folderPath, mode))
  try {
    await file.writeFile(bytes)
    await setFileMetadata(file, entry)
    left = { ...toHandleStat(await file.stat({ bigint: true })), size: bytes.length }
  } catch (error) {
    const { identity } = toHandleStat(await file.stat({ bigint: true }))
    await removeCreatedFile({ folder, folderPath, identity })
    throw error
  } finally {
    await file.close()
  }
  return (await readLeftFile(folder, folderPath, left)) ?? left
}

export async function setFileMetadata(
  file: FileHandle,
  { mode, times }: FileMetadata
): Promise<void> {
  if (mode !== undefined) await file.chmod(mode)
  if (times !== undefined) await file.utimes(times.atimeMs / 1000, times.mtimeMs / 1000)
}

/** Only while it is still the one that this apply has made. */
export async function removeCreatedFile({
  folder,
  folderPath,
  identity
}: {
  readonly folder: DiskFolder
  readonly folderPath: string
  readonly identity: string
}): Promise<void> {
  try {
    const standing = await folder.lstat(folderPath)
    if (standing !== null && kindOf(standing) === "file" && standing.identity === identity) {
      await folder.removeFile(folderPath)
    }
  } catch {
    // Why it could not be filled says more than why it is still there.
  }
}

/** Somebody may have removed the folder that the entry goes to. */
async function withParents<Value>(
  folder: DiskFolder,
  folderPath: string,
  create: () => Promise<Value>
): Promise<Value> {
  try {
    return await create()
  } catch (error) {
    const parent = posix.dirname(folderPath)
    if (readErrorCode(error) !== "ENOENT" || parent === folderPath) throw error
    await withParents(folder, parent, () => folder.createFolder(parent, 0o777)).catch(
      (failure: unknown) => {
        if (readErrorCode(failure) !== "EEXIST") throw failure
      }
    )
    return create()
  }
}
