import {
  useChat,
  selectChatRequestErrorDisplay,
  type ChatRequestErrorDisplay
} from "../../conversation/index.ts"

/** The error that the chat has to show now, if any. */
export function useChatRequestErrorDisplay(): ChatRequestErrorDisplay | null {
  const { conversation, error: chatRequestError, isGenerating, isReadOnly, ...shown } = useChat()
  const isRewrite = shown.unsent?.request.mode === "retry"
  // The question whose answer got lost says so itself, and offers to send it again.
  if (isGenerating || conversation.hasUnsentAnswers) return null
  // The answer that was to be replaced is still there, but it does not make up for the error.
  const messages = isRewrite ? shown.messages.slice(0, -1) : shown.messages
  return selectChatRequestErrorDisplay({ chatRequestError, messages, isGenerating, isReadOnly })
}
