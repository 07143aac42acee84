import type { ProductType } from "#shared/records/chat/index.ts"
import { removeChatFromLists } from "../../parts/chat-lists/index.ts"
import {
  getProductChatRoute,
  passByInHistory,
  useAppNavigation
} from "../../service/navigation/index.ts"
import { getUrlChatIdFromPathname } from "../../service/product-surfaces/index.ts"
import { procedureUtils, queryClient } from "../../service/query/index.ts"
import { forgetOnceClosed } from "./forgetOnceClosed.ts"

/** After a chat was deleted: whoever has it open goes on to a new one, and no list shows it. */
export function useLeaveDeletedChat(): (chatId: string) => void {
  const { pathname, replace } = useAppNavigation()
  return (chatId) => {
    passByInHistory(chatId)
    if (getUrlChatIdFromPathname(pathname) === chatId) {
      replace(getProductChatRoute(pathname.split("/")[1] as ProductType))
    }
    forgetOnceClosed(procedureUtils.chat.byId.queryKey({ id: chatId }))
    removeChatFromLists(queryClient, chatId)
  }
}
