import { getMessagesActiveBranch, type ChatMessage } from "#shared/chat/index.ts"
import { useInfiniteQuery, useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import { procedureUtils, queryClient } from "../../query/index.ts"
import { useIsChatMessagesPaged } from "../messages-cache/getChatMessagesCache.ts"
import { flattenChatMessagesPages } from "../messages-cache/messagesPages.ts"
import { chatMessagesRead, pagedChatMessagesRead } from "../routes/chatReads.ts"
import type { ConversationState } from "./ChatConversation.ts"

export interface ShownMessages {
  /** What is shown of the conversation, the oldest first. */
  readonly messages: readonly ChatMessage[]
  /** There are older ones that are not loaded. */
  readonly hasOlder: boolean
  readonly updatedAt: number
}

export function useChatMessages({ chatId, newMessages }: ConversationState): ShownMessages {
  const isPaged = useIsChatMessagesPaged()
  const id = chatId ?? ""
  const pages = useInfiniteQuery(
    { ...pagedChatMessagesRead(procedureUtils, id), enabled: isPaged && chatId !== null },
    queryClient
  )
  const whole = useQuery(
    { ...chatMessagesRead(procedureUtils, id), enabled: !isPaged && chatId !== null },
    queryClient
  )
  const { data, error, dataUpdatedAt: updatedAt } = isPaged ? pages : whole
  // With nothing to show beside it, the route tells of the failure and offers another try.
  if (error && !data) throw error
  return useMemo(() => {
    const list = isPaged ? pages.data && flattenChatMessagesPages(pages.data) : whole.data
    return {
      messages: getMessagesActiveBranch(chatId === null ? newMessages : (list?.items ?? [])),
      hasOlder: list?.nextCursor !== undefined,
      updatedAt
    }
  }, [chatId, isPaged, newMessages, pages.data, updatedAt, whole.data])
}
