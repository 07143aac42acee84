import { realpath } from "node:fs/promises"
import { posix, win32 } from "node:path"
import { LOCAL_MOUNT_PATH, type MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import {
  isLocalMountPath,
  rulesOf,
  toFolderPath,
  toLocalMountPath
} from "../../mount-paths/index.ts"
import type { SafeDisk } from "../SafeDisk.ts"

/** In place of a path that would tell what else is on the disk. No link is followed there. */
const OUTSIDE = "/outside-the-shared-folders"

/** Where a link leads, for the assistant, who knows no path of the disk. */
export async function readLinkTarget({
  folder,
  diskRoot,
  filePath
}: {
  readonly folder: Pick<SafeDisk, "readLink">
  readonly diskRoot: MountedRoot
  /** A folder path. */
  readonly filePath: string
}): Promise<string> {
  const target = await folder.readLink(filePath)
  const linkFolder = posix.dirname(filePath)
  if (diskRoot !== "/") {
    const rules = typeof diskRoot === "string" ? rulesOf(diskRoot) : win32
    const isWhole = rules.isAbsolute(target)
    const mountPath = isWhole
      ? toLocalMountPath(target, diskRoot)
      : posix.join(LOCAL_MOUNT_PATH, linkFolder, target.replaceAll(rules.sep, "/"))
    if (mountPath === null || !isLocalMountPath(mountPath)) return OUTSIDE
    return isWhole ? wayTo(toFolderPath(mountPath), linkFolder) : target
  }
  const resolved = posix.resolve(linkFolder, target)
  return wayTo(await realpath(resolved).catch(() => resolved), linkFolder)
}

function wayTo(path: string, folder: string): string {
  return posix.relative(folder, path) || "."
}
