/*
 * Wraps four operations of the folder api so that a rejection is reported before the caller sees
 * it. The others are passed on as they are.
 */
import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import type { LocalFolderApi } from "./LocalFolderApi.ts"
import { reportLocalFolderFailure, type LocalFolderAction } from "./reportLocalFolderFailure.ts"

/** The same, but its failures are told to the main process, too. */
export function withFailureReports(api: LocalFolderApi): LocalFolderApi {
  const report = async <Value>(
    action: LocalFolderAction,
    chat: ChatReference,
    run: () => Promise<Value>
  ): Promise<Value> => {
    // The `await` matters: a bare returned promise would reject outside this `try`.
    try {
      return await run()
    } catch (error) {
      reportLocalFolderFailure(api, { action, chat, error })
      throw error
    }
  }
  // The spread must come first, or it would put the plain operations back over the wrapped ones.
  return {
    ...api,
    pickLocalFolder: (chat) => report("pick_folder", chat, () => api.pickLocalFolder(chat)),
    removeLocalFolder: (chat, folderId) =>
      report("remove_folder", chat, () => api.removeLocalFolder(chat, folderId)),
    getLocalFolderForRequest: (chat, mode) =>
      report("request_access", chat, () => api.getLocalFolderForRequest(chat, mode)),
    // Reported under the new chat's id, not the draft key.
    assignLocalFolder: (draftKey, chatId) =>
      report("keep_new_chat_folders", { chatId }, () => api.assignLocalFolder(draftKey, chatId))
  }
}
