import { posix } from "node:path"
import { LOCAL_MOUNT_PATH, type MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { checkMountPath, isLocalMountPath } from "../../mount-paths/index.ts"
import { ToolRefusalError } from "../calls/toolErrors.ts"

/** The path that the assistant has given, in the one form that all tools know. */
export function toRequestedMountPath(requestedPath: string, mountedRoot: MountedRoot): string {
  checkMountPath(requestedPath, mountedRoot)
  if (!isLocalMountPath(requestedPath)) {
    // Word for word, or a guess at a path of the disk would come back as the mount's.
    throw new ToolRefusalError(
      `Path is outside ${LOCAL_MOUNT_PATH}: ${JSON.stringify(requestedPath)}`
    )
  }
  return posix.normalize(requestedPath)
}
