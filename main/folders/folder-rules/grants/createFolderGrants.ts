import { realpath, stat } from "node:fs/promises"
import { homedir } from "node:os"
import { isLocalFolderDisplayPath } from "#shared/helpers/local-folders/index.ts"
import { TimeoutError, withTimeout } from "#shared/helpers/values/withTimeout.ts"
import { isWindowsDiskPath } from "../../mount-paths/index.ts"
import { findMountFolder, readDevice, type ReadDevice } from "./findMountFolder.ts"
import type { FolderGrant, GrantableFolder, GrantRequest, StoredFolder } from "./FolderGrant.ts"
import { readNativeWindowsGrant, type WindowsFolders } from "./readNativeWindowsGrant.ts"
import { realpathOfNearest } from "./realpathOfNearest.ts"
import { toDisplayPath } from "./toDisplayPath.ts"
import { containsHomeFolder, isTooBroadByPath } from "./tooBroadFolders.ts"
import { sameWindowsFolderDescriptor, windowsFolderDescriptorPath } from "./windowsFolders.ts"

/** A network folder that is away can keep the system waiting for minutes. */
const DESKTOP_FOLDER_ACCESS_CHECK_DEADLINE_MS = 5000
/** Windows is asked by a process of its own, which has to start first. */
const WINDOWS_DESKTOP_FOLDER_ACCESS_CHECK_DEADLINE_MS = 15_000

export interface FolderGrants {
  /** Of a folder that is there. */
  readonly readFolderGrant: (request: GrantRequest) => Promise<FolderGrant>
  /** Of a folder that a change would make or touch. */
  readonly readChangedFolderGrant: (request: GrantRequest) => Promise<FolderGrant>
  /** Several who ask for one folder wait for one answer, and none of them for long. */
  readonly readFolderGrantInTime: (pickedPath: string) => Promise<FolderGrant>
  /** Null when the folder is away, or another one stands there by now. */
  readonly readStoredFolder: (record: StoredFolder) => Promise<GrantableFolder | null>
  /** The home as display paths shorten it. */
  readonly readDisplayHomePath: () => Promise<string>
}

/** Decides which folders the assistant may be given. Every use of a folder asks again. */
export function createFolderGrants({
  windows,
  log,
  homePath = homedir(),
  deviceOf = readDevice,
  deadlineMs = windows === null
    ? DESKTOP_FOLDER_ACCESS_CHECK_DEADLINE_MS
    : WINDOWS_DESKTOP_FOLDER_ACCESS_CHECK_DEADLINE_MS
}: {
  /** Null on other systems. */
  readonly windows: WindowsFolders | null
  readonly log: { readonly warn: (message: string) => void }
  readonly homePath?: string
  readonly deviceOf?: ReadDevice
  readonly deadlineMs?: number
}): FolderGrants {
  const reads = new Map<string, Promise<FolderGrant>>()

  async function readFolderGrant({ pickedPath, homePath: home }: GrantRequest) {
    if (windows !== null) {
      return readNativeWindowsGrant({
        pickedPath,
        homePath: home,
        isMissingAllowed: false,
        windows
      })
    }
    const absolutePath = await realpath(pickedPath)
    if (!(await stat(absolutePath)).isDirectory()) {
      throw new Error("The picked path is not a folder")
    }
    const grant = await judgeGrant({ absolutePath, homePath: home })
    if (grant.status !== "grantable") return grant
    const mountFolder = await findMountFolder(absolutePath, await realpath(home), deviceOf)
    return mountFolder === null ? grant : { ...grant, mountFolder }
  }

  function shareGrantRead(pickedPath: string): Promise<FolderGrant> {
    const running = reads.get(pickedPath)
    if (running !== undefined) return running
    const forget = () => reads.delete(pickedPath)
    const read = readFolderGrant({ pickedPath, homePath })
    reads.set(pickedPath, read)
    read.then(forget, forget)
    return read
  }

  async function readFolderGrantInTime(pickedPath: string): Promise<FolderGrant> {
    try {
      return await withTimeout(deadlineMs, shareGrantRead(pickedPath))
    } catch (error) {
      if (error instanceof TimeoutError) log.warn("local_folder_check_timed_out")
      throw error
    }
  }

  return {
    readFolderGrant,
    readFolderGrantInTime,

    async readChangedFolderGrant({ pickedPath, homePath: home }) {
      if (windows !== null) {
        return readNativeWindowsGrant({
          pickedPath,
          homePath: home,
          isMissingAllowed: true,
          windows
        })
      }
      const absolutePath = await realpathOfNearest(pickedPath)
      const entry = await stat(absolutePath).catch(() => null)
      if (entry?.isDirectory() === false) throw new Error("The changed path is not a folder")
      return judgeGrant({ absolutePath, homePath: home })
    },

    async readStoredFolder(record) {
      const grant = await readFolderGrantInTime(record.absolutePath).catch(() => null)
      return grant?.status === "grantable" && isSameFolder(record, grant) ? grant : null
    },

    async readDisplayHomePath() {
      if (windows === null) return realpath(homePath)
      const [home] = await windows.captureFolders([homePath]).catch(() => [null])
      return home ? windowsFolderDescriptorPath(home) : homePath
    }
  }
}

async function judgeGrant({
  absolutePath,
  homePath
}: {
  readonly absolutePath: string
  readonly homePath: string
}): Promise<FolderGrant> {
  const realHome = await realpath(homePath)
  const isTooBroad =
    isTooBroadByPath(absolutePath, realHome) || (await containsHomeFolder(absolutePath, realHome))
  if (isTooBroad) return { status: "too_broad" }
  return {
    status: "grantable",
    absolutePath,
    displayPath: toDisplayPath(absolutePath, realHome)
  }
}

/** A folder that was moved, or replaced by a link or by another one, isn't what the user has given. */
function isSameFolder(record: StoredFolder, grant: GrantableFolder): boolean {
  if (grant.absolutePath !== record.absolutePath) return false
  if (!isLocalFolderDisplayPath(grant.displayPath)) return false
  if (!isWindowsDiskPath(record.absolutePath)) {
    // Unplugged, a drive can leave its folder behind.
    return record.mountFolder === undefined || record.mountFolder === grant.mountFolder
  }
  const [stored, found] = [record.windowsDescriptor, grant.windowsDescriptor]
  return stored !== undefined && found !== undefined && sameWindowsFolderDescriptor(stored, found)
}
