import { useEffect, useMemo, useState, type ReactNode } from "react"
import {
  getMessagesActiveBranch,
  PERMISSIONS,
  type ChatMessage,
  type ProductType
} from "#shared/records/chat/index.ts"
import { usePaintMark } from "../../../base/telemetry/index.ts"
import { useReportMisdirectedRequest } from "../../../service/account/index.ts"
import type { ChatConversation, ConversationState } from "../ChatConversation.ts"
import { useKeptRequests } from "../outbox/useKeptRequests.ts"
import { useSetHandleSubmit } from "../sending/HandleSubmitProvider.tsx"
import { freshMs, useChatRecord } from "./chatCopies.ts"
import { ChatProvider } from "./ChatProvider.tsx"
import { useEditedMessage } from "./useEditedMessage.ts"

/** A chat, or a new one, whose messages are still to be read. */
export interface ConversationRouteProps {
  /** Null until the service has made the chat. */
  readonly chatId: string | null
  readonly productType: ProductType
  readonly conversation: ChatConversation
  readonly state: ConversationState
  /** Reads the chat with `useChat`. */
  readonly children: ReactNode
}

export interface LoadedConversationRouteProps extends ConversationRouteProps {
  /** The oldest first, in all their versions. */
  readonly messages: readonly ChatMessage[]
  /** Of the last read. What was read before it is still there. */
  readonly messagesError: unknown
  /** There are older ones that are not loaded. */
  readonly hasOlder: boolean
  readonly updatedAt: number
}

/** Gives what stands inside the chat as it is shown. */
export function LoadedChatConversationRoute({
  chatId,
  productType,
  conversation,
  state,
  messages: allMessages,
  messagesError,
  hasOlder,
  updatedAt,
  children
}: LoadedConversationRouteProps) {
  const messages = useMemo(() => getMessagesActiveBranch(allMessages), [allMessages])
  const chat = useChatRecord(chatId)
  const [editMessageId, setEditMessageId] = useEditedMessage(conversation.draftName)
  const isGenerating = useRunningAnswer(conversation, state, messages)
  usePaintMark("chat.painted", chatId !== null && messages.length > 0, { surface: productType })
  useRefreshOnOpen(conversation, updatedAt)
  useKeptRequests(conversation, chat)
  useReportMisdirectedRequest([state.error, messagesError])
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
    [
      state,
      conversation,
      chat,
      productType,
      messages,
      hasOlder,
      isGenerating,
      editMessageId,
      setEditMessageId
    ]
  )
  return <ChatProvider value={value}>{children}</ChatProvider>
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
  messages: readonly ChatMessage[]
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
