import { useQuery } from "@tanstack/react-query"
import { useCallback } from "react"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import {
  chatAppStore,
  type ChatHistoryQueryInput,
  getPinnedChatQueryParams
} from "../../../parts/chat-lists/index.ts"
import { procedureUtils } from "../../../service/query/index.ts"
import { usePinChatMutation } from "./usePinChatMutation.ts"

export const MAX_PINNED_CHATS = 20

/** Whether one more chat can be pinned. While nobody knows how many there are, none can. */
export function useCanPinChat(history: ChatHistoryQueryInput): { readonly canPinChat: boolean } {
  const { data: count } = useQuery({
    ...procedureUtils.chat.last.queryOptions(getPinnedChatQueryParams(history)),
    enabled: false,
    select: ({ items }) => items.length
  })
  return { canPinChat: count !== undefined && count < MAX_PINNED_CHATS }
}

interface ChatInProject {
  readonly productType: ProductType
  readonly projectId: string | null
}

export const usePinChat = ({ productType, projectId }: ChatInProject) =>
  usePinChatMutation({ productType, projectId })

export const usePinChatForProductType = (
  productType: ProductType,
  chatHistoryQueryInput: ChatHistoryQueryInput
) => usePinChatMutation({ productType, chatHistoryQueryInput })

/** Pins a chat that was just made, if it was begun for that. */
export function usePinCreatedChat(productType: ProductType): (chatId: string) => void {
  const { mutateAsync } = usePinChatMutation({ productType }).mutation
  return useCallback(
    (chatId) => {
      if (!chatAppStore.getState().pinNextNewChat) return
      chatAppStore.setPinNextNewChat(false)
      // The user is told by the change itself; the chat then stays unpinned.
      mutateAsync({ chatId, pinned: true }).catch(() => {})
    },
    [mutateAsync]
  )
}
