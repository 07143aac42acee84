import { getMessagesActiveBranch, type ChatMessage } from "#shared/chat/index.ts"
import { useInfiniteQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import { procedureUtils, queryClient } from "../../query/index.ts"
import { flattenChatMessagesPages } from "../messages-cache/messagesPages.ts"
import { pagedChatMessagesRead } from "../routes/chatReads.ts"
import type { ConversationState } from "./ChatConversation.ts"

export interface ShownMessages {
  /** What is shown of the conversation, the oldest first. */
  readonly messages: readonly ChatMessage[]
  /** There are older ones that are not loaded. */
  readonly hasOlder: boolean
  readonly updatedAt: number
}

export function useChatMessages({ chatId, newMessages }: ConversationState): ShownMessages {
  const { data, dataUpdatedAt: updatedAt } = useInfiniteQuery(
    { ...pagedChatMessagesRead(procedureUtils, chatId ?? ""), enabled: chatId !== null },
    queryClient
  )
  return useMemo(() => {
    const list = data && flattenChatMessagesPages(data)
    return {
      messages: getMessagesActiveBranch(chatId === null ? newMessages : (list?.items ?? [])),
      hasOlder: list?.nextCursor !== undefined,
      updatedAt
    }
  }, [chatId, data, newMessages, updatedAt])
}
