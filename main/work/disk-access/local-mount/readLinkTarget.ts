/*
 * Reads a link and gives its target relative to the folder that holds the link, or as it was read
 * when no mount path is found for it.
 */
import { realpath } from "node:fs/promises"
import { posix } from "node:path"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { toFolderPath, toLocalMountPath } from "../../mount-paths/index.ts"
import type { SafeDisk } from "../SafeDisk.ts"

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
    const mountPath = posix.isAbsolute(target) ? toLocalMountPath(target, diskRoot) : null
    return mountPath === null ? target : wayTo(toFolderPath(mountPath), linkFolder)
  }
  const resolved = posix.resolve(linkFolder, target)
  // A target that can't be resolved, such as a missing one, keeps its plain path.
  return wayTo(await realpath(resolved).catch(() => resolved), linkFolder)
}

function wayTo(path: string, folder: string): string {
  // A link /a/l to /a gives an empty relative path, hence the dot.
  return posix.relative(folder, path) || "."
}
