import type { ChatMessage } from "#shared/records/chat/index.ts"
import { usePageLocalFolderApi } from "../../local-folders/index.ts"
import { hasPromptlessDesktopApproval } from "./chatApprovalPrompts.ts"
import { useApprovalPrompts } from "./useApprovalPrompts.ts"

export interface WaitingForDesktopApprovalOptions {
  readonly chatId: string | null
  /** Whether the chat may have folders here. */
  readonly isOffered: boolean
  readonly message: ChatMessage | null | undefined
}

/** Whether an answer waits for leave that has to be given on another computer. */
export function useIsWaitingForDesktopApproval({
  chatId,
  isOffered,
  message
}: WaitingForDesktopApprovalOptions): boolean {
  const { api } = usePageLocalFolderApi(isOffered)
  const prompts = useApprovalPrompts(api)
  return hasPromptlessDesktopApproval({ prompts: api ? prompts : [], chatId, message })
}
