import { constants, fstatSync } from "node:fs"
import { type FileHandle, realpath } from "node:fs/promises"
import { posix } from "node:path"
import {
  type ApprovedProtectedFiles,
  createExclusionChecks,
  type ExcludedPaths,
  type ExclusionChecks,
  type ReadScopeCheck
} from "../../folder-rules/index.ts"
import { type RealNames, toFolderPath, toLocalMountPath } from "../../mount-paths/index.ts"
import { diskError, readErrorCode } from "../diskErrors.ts"
import type { DiskFolder } from "../DiskFolder.ts"
import type { HandleStat } from "../HandleStat.ts"
import type { ListedEntry } from "../SafeDisk.ts"
import { readLinkTarget } from "./readLinkTarget.ts"

/**
 * The user's folders as the assistant reads them: nothing is read that its rules keep back. A link below the
 * mount may be named, and what it leads to is judged. By folder paths.
 */
export interface LocalMountFs extends ExclusionChecks {
  readonly folder: DiskFolder
  readonly names: RealNames
  /** The entry itself. Null when nothing stands there. */
  readonly lstat: (filePath: string) => Promise<HandleStat | null>
  /** The same entry without a link on the way. Fails for what lies outside of the mount. */
  readonly realPath: (filePath: string) => Promise<string>
  readonly list: (filePath: string) => Promise<readonly ListedEntry[]>
  /** A regular file, for reading. */
  readonly openFile: (filePath: string) => Promise<FileHandle>
  readonly readFile: (filePath: string) => Promise<Uint8Array>
  readonly readLink: (filePath: string) => Promise<string>
  /** Fails for what lies outside of the folders that may be read, such as the source of a copy. */
  readonly checkReadScope: (filePath: string, isListing?: boolean) => void
  /** Fails for an entry of which nothing may be known, not even its size. */
  readonly checkVisible: (filePath: string) => void
  /** Fails when the disk won't take such a change. */
  readonly checkChange: DiskFolder["checkChange"]
}

export interface LocalMountRules {
  readonly excludedPaths: ExcludedPaths
  readonly approvedFiles: Pick<ApprovedProtectedFiles, "isApproved">
  readonly readScope: Pick<ReadScopeCheck, "isReadable" | "isVisible" | "refusalOf">
}

export function createLocalMountFs({
  folder,
  names,
  rules,
  isAgent
}: {
  readonly folder: DiskFolder
  readonly names: RealNames
  readonly rules: LocalMountRules
  /** The app's own reads are never refused. */
  readonly isAgent: boolean
}): LocalMountFs {
  const { diskRoot } = folder
  const { excludedPaths, approvedFiles, readScope } = rules
  const checks = createExclusionChecks({ excludedPaths, approvedFiles, isAgent })

  function checkReadScope(path: string, isListing = false) {
    if (isAgent && !readScope.isReadable(path)) throw readScope.refusalOf(path, isListing)
  }

  function checkRead(path: string, isListing: boolean) {
    checkReadScope(path, isListing)
    const kind = isListing ? "Directory" : "File"
    checks.refuseExcludedRead({ path, metadata: { kind } }, isListing)
  }

  async function realPath(filePath: string): Promise<string> {
    const real = await realpath(folder.toDisk(filePath)).catch((error: unknown) => {
      throw diskError(readErrorCode(error) ?? "EIO", "the way can't be followed, stat", filePath)
    })
    const mountPath = toLocalMountPath(real, diskRoot)
    if (mountPath !== null) return toFolderPath(mountPath)
    throw diskError("EACCES", "the link leads out of the shared folders, stat", filePath)
  }

  /** The disk follows no link, so a path that it takes has none, and was judged as what it is. */
  async function read<Value>(
    filePath: string,
    isListing: boolean,
    run: (path: string) => Promise<Value>
  ): Promise<Value> {
    const path = posix.resolve("/", filePath)
    checkRead(path, isListing)
    try {
      return await run(path)
    } catch (error) {
      if (readErrorCode(error) !== "ELOOP") throw error
      const real = await realPath(path)
      checkRead(real, isListing)
      return run(real)
    }
  }

  async function openFile(filePath: string): Promise<FileHandle> {
    const handle = await read(filePath, false, (path) => folder.open(path, constants.O_RDONLY))
    const stat = fstatSync(handle.fd)
    if (stat.isFile()) return handle
    await handle.close()
    // A pipe or a device may never end.
    throw stat.isDirectory()
      ? diskError("EISDIR", "illegal operation on a directory, read", filePath)
      : diskError("EINVAL", "not a regular file, read", filePath)
  }

  return {
    ...checks,
    folder,
    names,
    lstat: folder.lstat,
    realPath,
    list: (filePath) => read(filePath, true, folder.listEntries),
    openFile,
    async readFile(filePath) {
      await using handle = await openFile(filePath)
      return await readWhole(handle)
    },
    readLink: (filePath) => readLinkTarget({ folder, diskRoot, filePath }),
    checkReadScope,
    checkVisible(path) {
      if (isAgent && !readScope.isVisible(path)) throw readScope.refusalOf(path, false)
    },
    checkChange: folder.checkChange
  }
}

const MAX_READ_AT_ONCE = 16 * 1024 ** 2

/** A search reads thousands of small files, and each is there with one read instead of three. */
async function readWhole(handle: FileHandle): Promise<Uint8Array> {
  const { size } = fstatSync(handle.fd)
  if (size > 0 && size <= MAX_READ_AT_ONCE) {
    const bytes = Buffer.allocUnsafeSlow(size + 1)
    const { bytesRead } = await handle.read(bytes, 0, size + 1, 0)
    if (bytesRead === size) return bytes.subarray(0, size)
  }
  // The system's own files tell no size, and others grow.
  return handle.readFile()
}
