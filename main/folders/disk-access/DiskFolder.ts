import type { ChangeSetEntryOf, EntryTimes } from "#shared/desktop/files-layer/ChangeSet.ts"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { requireFolderDiskPath } from "../mount-paths/index.ts"
import { checkChange } from "./changes/checkChange.ts"
import { createSafeDisk, type SafeDisk } from "./SafeDisk.ts"

/** What stands below the mount, by folder paths: "/notes/a.txt", and "/" for the mount itself. */
export interface DiskFolder extends SafeDisk {
  readonly diskRoot: MountedRoot
  /** The path of the disk. Fails with ENOENT when its drive is gone. */
  readonly toDisk: (folderPath: string) => string
  /**
   * Fails when the disk won't take the change. "rm", "chmod", "utimes" and "write" have checks of their own;
   * any other name stands for new content.
   */
  readonly checkChange: (folderPath: string, syscall: string) => Promise<void>
  /** Changes by handle, where the machine has them. */
  readonly nativeFileChanges: NativeFileChanges | null
}

/** What a native layer does itself, with the same checks and the same messages. */
export interface NativeFileChanges {
  readonly createDirectory: (
    folderPath: string,
    options: { readonly mode: number }
  ) => Promise<void>
  readonly createFile: (
    folderPath: string,
    bytes: Uint8Array,
    entry: ChangeSetEntryOf<"file_created">
  ) => Promise<void>
  readonly modifyFile: (
    folderPath: string,
    bytes: Uint8Array,
    isAppended: boolean,
    metadata: FileMetadata
  ) => Promise<void>
  readonly moveEntry: (move: {
    readonly from: string
    readonly to: string
    readonly kind: "file" | "folder" | "special"
    readonly replaces: boolean
  }) => Promise<void>
  readonly copyFile: (copy: NativeFileCopy) => Promise<void>
  /** Keeps a free name for a moment. */
  readonly reserveTemporary: (folderPath: string) => Promise<void>
}

export interface FileMetadata {
  readonly mode?: number
  readonly times?: EntryTimes
}

/** By folder paths. */
export interface NativeFileCopy {
  readonly from: string
  /** A name on the way when the copy is staged. */
  readonly to: string
  readonly finalPath: string
  readonly replaces: boolean
  readonly appended: Uint8Array | null
  readonly metadata: FileMetadata
}

/** The root has to be the real path of its folder, as `createRealNames` gives it. */
export function openDiskFolder(diskRoot: MountedRoot): DiskFolder {
  const toDisk = (folderPath: string) => requireFolderDiskPath(folderPath, diskRoot)
  return {
    ...createSafeDisk({ toDisk }),
    diskRoot,
    toDisk,
    checkChange: (filePath, syscall) => checkChange({ diskRoot, filePath, syscall }),
    nativeFileChanges: null
  }
}
