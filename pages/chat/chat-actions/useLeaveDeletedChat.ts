import type { ProductType } from "#shared/chat/index.ts"
import { removeChatFromLists } from "../../chat-lists/index.ts"
import { getProductChatRoute, useAppNavigation } from "../../navigation/index.ts"
import { getUrlChatIdFromPathname } from "../../product-surfaces/index.ts"
import { procedureUtils, queryClient } from "../../query/index.ts"

/** After a chat was deleted: whoever has it open goes on to a new one, and no list shows it. */
export function useLeaveDeletedChat(): (chatId: string) => void {
  const { pathname, push } = useAppNavigation()
  return (chatId) => {
    if (getUrlChatIdFromPathname(pathname) === chatId) {
      push(getProductChatRoute(pathname.split("/")[1] as ProductType))
    }
    forgetOnceClosed(chatId)
    removeChatFromLists(queryClient, chatId)
  }
}

/** Going back must not show the page's copy. As long as the chat is shown it is still needed. */
function forgetOnceClosed(id: string): void {
  const cache = queryClient.getQueryCache()
  const copy = cache.find({ queryKey: procedureUtils.chat.byId.queryKey({ id }) })
  if (!copy) return
  const forget = (): void => {
    if (copy.isActive()) return
    stop()
    cache.remove(copy)
  }
  const stop = cache.subscribe(forget)
  forget()
}
