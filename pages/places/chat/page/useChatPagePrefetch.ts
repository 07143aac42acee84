import { useCallback } from "react"
import { PERMISSIONS, VISIBILITIES, type ProductType } from "#shared/records/chat/index.ts"
import { getChatLastItems, getQueryInput, type ChatLast } from "../../../parts/chat-lists/index.ts"
import { getProductChatRoute, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"

/** Loads the chat ahead that somebody most likely goes back to: the newest one in which they can write. */
export function useChatPagePrefetch(productType: ProductType): () => void {
  const { prefetch } = useAppNavigationActions()
  return useCallback(() => {
    const newest = findNewestChatId(productType)
    if (newest !== undefined) prefetch(getProductChatRoute(productType, newest))
  }, [prefetch, productType])
}

/** The lists of the sidebar know it. Nothing is asked for. */
function findNewestChatId(productType: ProductType): string | undefined {
  const lists = queryClient.getQueriesData<ChatLast>({
    queryKey: procedureUtils.chat.last.pathKey()
  })
  const own = lists.find(([queryKey]) => {
    const input = getQueryInput(queryKey)
    return (
      !input.pinned &&
      (input.productType ?? productType) === productType &&
      (input.chatVisibility ?? VISIBILITIES.PRIVATE) === VISIBILITIES.PRIVATE &&
      (input.chatPermission ?? PERMISSIONS.WRITE) === PERMISSIONS.WRITE
    )
  })
  return own?.[1] && getChatLastItems(own[1])[0]?.id
}
