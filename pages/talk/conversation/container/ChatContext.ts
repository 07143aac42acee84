import { createContext, useContext } from "react"
import type { ChatMessage, ChatRecord, ProductType } from "#shared/records/chat/index.ts"
import type { ChatConversation, ConversationState } from "../ChatConversation.ts"

/** The chat around a component: what is shown of it, and what can be done. */
export interface ChatContextValue extends ConversationState {
  readonly conversation: ChatConversation
  readonly productType: ProductType
  /** Absent until it is known. */
  readonly chat: ChatRecord | undefined
  /** What is shown, the oldest message first. */
  readonly messages: readonly ChatMessage[]
  readonly hasOlder: boolean
  readonly isReadOnly: boolean
  /** Of the user's message that is being edited. */
  readonly editMessageId: string | null
  readonly setEditMessageId: (id: string | null) => void
}

export const ChatContext = createContext<ChatContextValue | null>(null)

export function useChat(): ChatContextValue {
  const chat = useContext(ChatContext)
  if (!chat) throw new Error("There is no chat around this component")
  return chat
}
