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

/** What a new entry has while it is filled. Others get their rights when it is whole. */
interface FirstAccess {
  /** The bits of the wanted mode that it gets at once. */
  readonly kept: number
  /** Those that it always gets. */
  readonly owner: number
}
export const NEW_FOLDER_ACCESS: FirstAccess = { kept: 0o700, owner: 0o700 }
const NEW_FILE_ACCESS: FirstAccess = { kept: 0o700, owner: 0o600 }

const toFirstMode = (mode: number, { kept, owner }: FirstAccess) => (mode & kept) | owner

/** A folder that stands there already is as good, and keeps its rights and times. */
export async function createFolder({
  folder,
  entry
}: {
  readonly folder: DiskFolder
  readonly entry: ChangeSetEntryOf<"folder_created">
}): Promise<"created" | "found"> {
  const folderPath = toFolderPath(entry.path)
  const mode = toFirstMode(entry.mode, NEW_FOLDER_ACCESS)
  if (folder.nativeFileChanges !== null) {
    await folder.nativeFileChanges.createDirectory(folderPath, { mode })
    return "created"
  }
  try {
    await createEntry({ folder, folderPath, options: { mode, directory: true } })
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
  const mode = toFirstMode(entry.mode, NEW_FILE_ACCESS)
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

/** Fails with EEXIST when anything stands there. */
export async function createEntry({
  folder,
  folderPath,
  options: { mode, directory }
}: {
  readonly folder: DiskFolder
  readonly folderPath: string
  readonly options: { readonly mode: number; readonly directory: boolean }
}): Promise<void> {
  await withParents(folder, folderPath, async () => {
    if (directory) await folder.createFolder(folderPath, mode)
    else await (await folder.createFile(folderPath, mode)).close()
  })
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
