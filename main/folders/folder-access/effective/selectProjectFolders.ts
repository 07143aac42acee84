import {
  type AuthorizedFolder,
  MAX_AUTHORIZED_FOLDERS_PER_CHAT
} from "#shared/desktop/computer-access/AuthorizedFolder.ts"
import { isCovered } from "../store/folderCover.ts"

/** The folders that a chat takes in addition to its own, as far as it has room for them. */
export function selectProjectFolders(
  chat: readonly AuthorizedFolder[],
  project: readonly AuthorizedFolder[]
): readonly AuthorizedFolder[] {
  const selected: AuthorizedFolder[] = []
  for (const folder of project) {
    if (chat.length + selected.length >= MAX_AUTHORIZED_FOLDERS_PER_CHAT) break
    if (!isCovered(folder, chat) && !isCovered(folder, selected)) selected.push(folder)
  }
  return selected
}
