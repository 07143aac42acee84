import { posix } from "node:path"
import type { ComputerAccess } from "#shared/desktop/computer-access/folderAccess.ts"
import { LOCAL_MOUNT_PATH } from "#shared/desktop/files-layer/MountedRoot.ts"
import type { TaskPlace } from "./FolderTask.ts"

/** The folder that the question names, shared or not, or the first shared one. Null when there is neither. */
export function findTaskPlace(
  question: string,
  { homePath = "", authorizedFolders }: ComputerAccess
): TaskPlace | null {
  const named = /~(?:\/[\w.-]+)+/.exec(question)?.[0]
  const folderName =
    named === undefined
      ? authorizedFolders[0]?.displayPath
      : /\.\w+$/.test(named)
        ? posix.dirname(named)
        : named
  if (folderName === undefined) return null
  const folder = LOCAL_MOUNT_PATH + folderName.replace(/^~/, homePath)
  return { question, folder, folderName }
}
