import type { FileHandle } from "node:fs/promises"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { requireFolderDiskPath } from "../../mount-paths/index.ts"
import { diskError } from "../diskErrors.ts"
import { toHandleStat } from "../HandleStat.ts"
import { openByAnyMode, type SafeDisk, safeDisk } from "../SafeDisk.ts"

export interface OpenedEntry {
  readonly handle: FileHandle
  /** A change in place would also change what stands under its other names, wherever they are. */
  readonly hasOtherLinks: boolean
  readonly mode: number
}

/** Opens the very entry that stands at a folder path, for a change. Null when nobody may open it. */
export async function openEntry({
  folder,
  diskRoot,
  virtualPath
}: {
  readonly folder: Pick<SafeDisk, "lstat">
  readonly diskRoot: MountedRoot
  readonly virtualPath: string
}): Promise<OpenedEntry | null> {
  const entry = await folder.lstat(virtualPath)
  if (entry === null) throw diskError("ENOENT", "no such file or directory, open", virtualPath)
  if (entry.isSymbolicLink) {
    throw diskError("EACCES", "cannot change a symbolic link", virtualPath)
  }
  const diskPath = requireFolderDiskPath(virtualPath, diskRoot)
  const handle = await openWithoutFollowing(diskPath, !entry.isDirectory)
  if (handle === null) return null
  try {
    const opened = toHandleStat(await handle.stat({ bigint: true }))
    if (opened.identity !== entry.identity) {
      throw diskError("EACCES", "file identity changed", virtualPath)
    }
    const hasOtherLinks = opened.isFile && opened.linkCount > 1
    return { handle, hasOtherLinks, mode: opened.mode }
  } catch (error) {
    await handle.close()
    throw error
  }
}

/** Null when every way of opening is refused. */
export function openWithoutFollowing(
  diskPath: string,
  isFile: boolean
): Promise<FileHandle | null> {
  return openByAnyMode(safeDisk, diskPath, isFile)
}
