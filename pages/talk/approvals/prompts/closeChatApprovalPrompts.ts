/*
 * Reads the current prompts once, picks those filed under the chat and closes them by their tool
 * calls.
 */
import type { HeldApprovalPrompt } from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import type { LocalFolderApi } from "../../local-folders/index.ts"
import { findAllChatApprovalPrompts } from "./chatApprovalPrompts.ts"

/** Takes back all questions of a chat. */
export async function closeChatApprovalPrompts(
  api: Pick<LocalFolderApi, "subscribeApprovalPrompts" | "closeApprovalPrompts">,
  chatId: string
): Promise<void> {
  const { promise, resolve } = Promise.withResolvers<readonly HeldApprovalPrompt[]>()
  // The first list settles the promise; later ones change nothing, and the subscription ends right
  // after.
  const stop = api.subscribeApprovalPrompts(resolve, { canShowReadPrompts: true })
  const prompts = await promise
  stop()
  // Without messages only the chat id can match, so prompts of drafts are left alone.
  const own = findAllChatApprovalPrompts({ prompts, chatId, messages: [] })
  if (own.length === 0) return
  const calls = own.map(({ toolCallId }) => toolCallId)
  await api.closeApprovalPrompts(chatId, calls)
}
