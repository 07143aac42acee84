import { PERMISSIONS } from "#shared/chat/index.ts"
import { useEffect, useMemo, useState, type ReactNode } from "react"
import { useReportMisdirectedRequest } from "../../../account/index.ts"
import type { ChatPlace } from "../chatConversations.ts"
import { HandleSubmitProvider, useSetHandleSubmit } from "../sending/HandleSubmitProvider.tsx"
import { useChatConversation, useConversationAt } from "../useChatConversation.ts"
import { useChatMessages, type ShownMessages } from "../useChatMessages.ts"
import { ChatContext } from "./ChatContext.ts"
import { freshMs, useChatRecord } from "./chatCopies.ts"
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
    <HandleSubmitProvider key={conversation.name}>
      <OneChat conversation={conversation} productType={place.productType}>
        {children}
      </OneChat>
    </HandleSubmitProvider>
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
  useSetHandleSubmit({ handleSubmit: (payload) => conversation.append(payload) })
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

/** After so long without a change nobody else can be reading the answer: windows share it every 2 s. */
const quietMs = 5000

/**
 * Whether an answer is being written, also one that was asked for elsewhere. Another window may read it,
 * and this one then sees it grow. When nobody does, this window takes over.
 */
function useRunningAnswer(
  conversation: ChatConversation,
  { error, isGenerating }: ConversationState,
  messages: ShownMessages["messages"]
): boolean {
  const last = messages.at(-1)
  const running =
    last?.role === "assistant" && last.generationStatus === "in-progress" ? last : null
  const [first] = useState(running)
  const isReadElsewhere = running !== null && !isGenerating && !error
  useEffect(() => {
    if (!isReadElsewhere) return undefined
    const takeOver = (): void => void conversation.takeOver()
    const timer = setTimeout(takeOver, running === first ? 0 : quietMs)
    return () => clearTimeout(timer)
  }, [conversation, first, isReadElsewhere, running])
  return isGenerating || isReadElsewhere
}

/** What the page holds of a chat may be hours old. */
function useRefreshOnOpen(conversation: ChatConversation, updatedAt: number): void {
  const [openedAt] = useState(Date.now)
  const isOld = updatedAt > 0 && openedAt - updatedAt > freshMs
  useEffect(() => {
    if (isOld) void conversation.refreshMessages()
  }, [conversation, isOld])
}
