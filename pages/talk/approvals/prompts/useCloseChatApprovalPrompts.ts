import type { ChatMessage } from "#shared/records/chat/index.ts"
import type { LocalFolderApi } from "../../local-folders/index.ts"
import { findAllChatApprovalPrompts } from "./chatApprovalPrompts.ts"
import { useApprovalPrompts } from "./useApprovalPrompts.ts"

export interface CloseChatApprovalPromptsOptions {
  readonly api: LocalFolderApi | null
  readonly chatId: string
  readonly messages: readonly ChatMessage[]
}

/** Gives what takes back all questions of a chat, for whoever ends it. */
export function useCloseChatApprovalPrompts({
  api,
  chatId,
  messages
}: CloseChatApprovalPromptsOptions): (() => Promise<void>) | undefined {
  const prompts = useApprovalPrompts(api) ?? []
  if (!api) return undefined
  return () => {
    const all = findAllChatApprovalPrompts({ prompts, chatId, messages })
    return api.closeApprovalPrompts(
      chatId,
      all.map(({ toolCallId }) => toolCallId)
    )
  }
}
