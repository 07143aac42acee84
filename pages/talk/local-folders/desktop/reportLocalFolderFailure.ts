import { toChatId, type ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import type { LocalFolderApi } from "./LocalFolderApi.ts"

/** What was tried in vain. */
export type LocalFolderAction =
  | "pick_folder"
  | "remove_folder"
  /** What a message says of this computer, and which folders there are. */
  | "request_access"
  | "keep_new_chat_folders"
  | "undo_change_set"
  | "refile_prompt"
  | "clear_answers"

export interface LocalFolderFailure {
  readonly action: LocalFolderAction
  readonly chat: ChatReference
  readonly error: unknown
}

export function reportLocalFolderFailure(
  api: Pick<LocalFolderApi, "reportComputerAccessFailure">,
  { action, chat, error }: LocalFolderFailure
): void {
  const chatId = toChatId(chat)
  const code = readDesktopErrorCode(error)
  api.reportComputerAccessFailure({ action, code, ...(chatId !== null && { chatId }) })
}

/** Never the message of an error: that may tell of people's files. */
export function readDesktopErrorCode(error: unknown): string {
  if (!(error instanceof Error)) return "unknown"
  return "code" in error && typeof error.code === "string" ? error.code : error.name
}
