import { createContext, useContext } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"

/** It stays the same object while an answer grows: whoever reads it is not drawn again. */
export type MessagePlace = Pick<ChatMessage, "chatId" | "id" | "version" | "workflowExecution">

export const MessageContext = createContext<MessagePlace | null>(null)

/** The message in which a component stands; null outside of one. */
export function useMessageContext(): MessagePlace | null {
  return useContext(MessageContext)
}
