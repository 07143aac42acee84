import { useCallback } from "react"
import type { ChatRecord, ProductType } from "#shared/records/chat/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { useMoveToPreloadedCreatedChat } from "../page/useMoveToPreloadedCreatedChat.ts"

/** Leads from the project's page to a chat that was begun there, and tells the page's copies of it. */
export function useOpenProjectChat(
  projectId: string,
  productType: ProductType
): (chatId: string) => void {
  const moveToCreatedChat = useMoveToPreloadedCreatedChat()
  return useCallback(
    (chatId) => {
      void moveToCreatedChat(productType, chatId)
      void queryClient.invalidateQueries({
        queryKey: procedureUtils.project.byId.queryKey({ id: projectId })
      })
      queryClient.setQueryData<ChatRecord>(
        procedureUtils.chat.byId.queryKey({ id: chatId }),
        (chat) => chat && { ...chat, projectId }
      )
    },
    [moveToCreatedChat, productType, projectId]
  )
}
