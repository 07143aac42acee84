/*
 * English labels and failure messages for the folder list; cannotOpen and cannotCreate match the
 * problems walkFolders reports.
 */
import type { FolderTexts } from "../in-page/folder-list/messages.ts"

export const englishFolderTexts: FolderTexts = {
  choose: "Choose",
  cancel: "Cancel",
  newFolder: "New folder",
  create: "Create",
  parentFolder: "Folder above",
  cannotOpen: "This folder cannot be opened.",
  cannotCreate: "The folder could not be made."
}
