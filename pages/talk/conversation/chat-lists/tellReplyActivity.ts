import { chatAppStore } from "../../../parts/chat-lists/index.ts"
import type { ChatConversation } from "../ChatConversation.ts"

/**
 * Lets the lists know in which chat an answer is being written. The mark stays when this ends first: the
 * answer goes on in the service, and the chat is then unread.
 */
export function tellReplyActivity(conversation: ChatConversation): () => void {
  const tell = (): void => {
    const { chatId, isGenerating } = conversation.getState()
    if (chatId !== null) chatAppStore.setGenerating(chatId, isGenerating)
  }
  // Whoever only passes by leaves an answer as it was: nobody has begun to read it yet.
  if (conversation.getState().isGenerating || !conversation.hasOpenAnswer) tell()
  return conversation.subscribe(tell)
}
