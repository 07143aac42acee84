import { getMessagesActiveBranch, type ChatMessage } from "#shared/records/chat/index.ts"
import { PLACEHOLDER_ASSISTANT_MESSAGE_ID } from "../../message-model/index.ts"

export interface ChatStreamResumeTarget {
  readonly messageId: string
  readonly messageVersion: number
}

/** The answer that is still being written, as far as the page knows. Null when there is none. */
export function findChatStreamResumeTarget(
  messages: readonly ChatMessage[]
): ChatStreamResumeTarget | null {
  const answer = getMessagesActiveBranch(messages).findLast(
    ({ id, role, generationStatus }) =>
      role === "assistant" &&
      generationStatus === "in-progress" &&
      // The service knows of no such answer.
      id !== PLACEHOLDER_ASSISTANT_MESSAGE_ID
  )
  return answer ? { messageId: answer.id, messageVersion: answer.version } : null
}
