import type { ProductType } from "#shared/chat/index.ts"
import { removeChatFromLists } from "../../chat-lists/index.ts"
import { getProductChatRoute, useAppNavigation } from "../../navigation/index.ts"
import { getUrlChatIdFromPathname } from "../../product-surfaces/index.ts"
import { procedureUtils, queryClient } from "../../query/index.ts"
import { forgetOnceClosed } from "./forgetOnceClosed.ts"

/** After a chat was deleted: whoever has it open goes on to a new one, and no list shows it. */
export function useLeaveDeletedChat(): (chatId: string) => void {
  const { pathname, push } = useAppNavigation()
  return (chatId) => {
    if (getUrlChatIdFromPathname(pathname) === chatId) {
      push(getProductChatRoute(pathname.split("/")[1] as ProductType))
    }
    forgetOnceClosed(procedureUtils.chat.byId.queryKey({ id: chatId }))
    removeChatFromLists(queryClient, chatId)
  }
}
