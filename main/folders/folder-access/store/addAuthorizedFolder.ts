import type {
  AuthorizedFolder,
  SettingsFolder
} from "#shared/desktop/computer-access/AuthorizedFolder.ts"
import { coversFolder, isCovered } from "./folderCover.ts"

/** The list of a chat or a project. A folder that lies in another one of it needs no line of its own. */
export function addAuthorizedFolder(
  folders: readonly AuthorizedFolder[],
  added: AuthorizedFolder
): readonly AuthorizedFolder[] {
  const isKnown = folders.some((folder) => isSamePath(folder, added))
  if (!isKnown && isCovered(added, folders)) return folders
  return putFolder(folders, added).filter(
    (folder) => isSamePath(folder, added) || !coversFolder(added, folder)
  )
}

/** In the settings a folder stays beside the one that it lies in: each has rules of its own. */
export function withAllowedFolder(
  allowed: readonly SettingsFolder[],
  added: SettingsFolder
): readonly SettingsFolder[] {
  const { tier } = allowed.find((folder) => isSamePath(folder, added)) ?? added
  return putFolder(allowed, { ...added, tier })
}

/** Takes the place of the one that was shared by the same path, and its id. */
function putFolder<Folder extends AuthorizedFolder>(
  folders: readonly Folder[],
  added: Folder
): readonly Folder[] {
  const known = folders.find((folder) => isSamePath(folder, added))
  if (known === undefined) return [...folders, added]
  const { folderId } = known
  return folders.map((folder) => (folder === known ? { ...added, folderId } : folder))
}

const isSamePath = (left: AuthorizedFolder, right: AuthorizedFolder): boolean =>
  left.absolutePath === right.absolutePath
