/*
 * Builds the telemetry fields for viewing the folders and for picking one. Of the folders
 * themselves only counts and flags go in. The view id ties a pick to the opening of the menu
 * before it.
 */
import type { ShownFolder } from "#shared/desktop/computer-access/folderAccess.ts"
import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"
import { countAuthorizedFolders, readPickDetails, type PickOutcome } from "./pickOutcome.ts"

export const buildFoldersViewedProperties = (
  chatId: string | null,
  viewId: string,
  folders: readonly ShownFolder[]
): TelemetryFields => ({
  chat_id: chatId,
  view_id: viewId,
  authorized_folder_count: countAuthorizedFolders(folders)
})

export const buildFolderAddedProperties = (
  chatId: string | null,
  viewId: string | null,
  outcome: PickOutcome
): TelemetryFields => ({
  chat_id: chatId,
  view_id: viewId,
  action: "folder_added",
  ...readPickDetails(outcome)
})
