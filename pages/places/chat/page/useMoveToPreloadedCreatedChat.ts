import { useRouter } from "@tanstack/react-router"
import { useCallback } from "react"
import { getLastPlaceQuery, TEMPORARY_CHAT_PARAM } from "#shared/desktop/navigation/index.ts"
import type { ProductType } from "#shared/records/chat/index.ts"
import { getProductChatRoute } from "../../../service/navigation/index.ts"
import { createdChatHistoryState } from "../routes/createdChat.ts"

/** Leads from the page of a new chat to the chat that was made there, unless the user has gone on. */
export function useMoveToPreloadedCreatedChat() {
  const router = useRouter()
  return useCallback(
    async (productType: ProductType, chatId: string): Promise<void> => {
      const { pathname } = router.latestLocation
      const href = getProductChatRoute(productType, chatId)
      const state = createdChatHistoryState(chatId)
      // What could not be loaded ahead is loaded there.
      await router
        .preloadRoute({ to: href, state: (kept) => ({ ...kept, ...state }) })
        .catch(() => {})
      if (router.latestLocation.pathname !== pathname) return
      const isTemporary = getLastPlaceQuery(pathname, "") === null
      router.history.push(isTemporary ? `${href}?${TEMPORARY_CHAT_PARAM}=1` : href, state)
    },
    [router]
  )
}
