import { PERMISSIONS } from "#shared/chat/index.ts"
import { skipToken, useQuery } from "@tanstack/react-query"
import { useEffect, useMemo, useState, type ReactNode } from "react"
import { useReportMisdirectedRequest } from "../../../account/index.ts"
import { procedureUtils, queryClient } from "../../../query/index.ts"
import type { ChatPlace } from "../chatConversations.ts"
import { findChatStreamResumeTarget } from "../reply-stream/findChatStreamResumeTarget.ts"
import { useChatConversation, useConversationAt } from "../useChatConversation.ts"
import { useChatMessages, type ShownMessages } from "../useChatMessages.ts"
import { ChatContext } from "./ChatContext.ts"
import type { ChatConversation, ConversationState } from "../ChatConversation.ts"

export interface ChatContainerProps extends ChatPlace {
  /** Reads the chat with `useChat`. */
  readonly children: ReactNode
}

/** One chat, or a new one. Whatever stands inside can read it and write in it. */
export function ChatContainer({ children, ...place }: ChatContainerProps) {
  const conversation = useConversationAt(place)
  // Nothing that belongs to one chat may stay for the next.
  return (
    <OneChat key={conversation.name} conversation={conversation} productType={place.productType}>
      {children}
    </OneChat>
  )
}

interface OneChatProps extends Pick<ChatContainerProps, "productType" | "children"> {
  readonly conversation: ChatConversation
}

function OneChat({ conversation, productType, children }: OneChatProps) {
  const state = useChatConversation(conversation)
  const { messages, hasOlder, updatedAt } = useChatMessages(state)
  const chat = useChatRecord(state.chatId)
  const [editMessageId, setEditMessageId] = useState<string | null>(null)
  const isGenerating = useRunningAnswer(conversation, state, messages)
  useRefreshOnOpen(conversation, updatedAt)
  useReportMisdirectedRequest([state.error])
  const value = useMemo(
    () => ({
      ...state,
      conversation,
      productType: chat?.productType ?? productType,
      chat,
      messages,
      hasOlder,
      isGenerating,
      isReadOnly: chat?.permission === PERMISSIONS.READ_ONLY,
      editMessageId,
      setEditMessageId
    }),
    [state, conversation, chat, productType, messages, hasOlder, isGenerating, editMessageId]
  )
  return <ChatContext value={value}>{children}</ChatContext>
}

const useChatRecord = (id: string | null) =>
  useQuery(procedureUtils.chat.byId.queryOptions(id === null ? skipToken : { id }), queryClient)
    .data

/** Also reads an answer that was asked for in another window, or before the page was there. */
function useRunningAnswer(
  conversation: ChatConversation,
  { error, isGenerating }: ConversationState,
  messages: ShownMessages["messages"]
): boolean {
  const target = findChatStreamResumeTarget(messages)
  const running = target && `${target.messageId}@${target.messageVersion}`
  useEffect(() => {
    if (running !== null && !error) void conversation.resume()
  }, [conversation, error, running])
  return isGenerating || (running !== null && !error)
}

/** What the page holds of a chat may be hours old. */
const freshMs = 5000

function useRefreshOnOpen(conversation: ChatConversation, updatedAt: number): void {
  const [openedAt] = useState(Date.now)
  const isOld = updatedAt > 0 && openedAt - updatedAt > freshMs
  useEffect(() => {
    if (isOld) void conversation.refreshMessages()
  }, [conversation, isOld])
}
