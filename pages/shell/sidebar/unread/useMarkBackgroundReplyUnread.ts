import { useDesktop } from "../../../base/desktop-api/index.ts"
import { type FinishedReply, markUnreadAheadOfServer } from "../../../parts/chat-lists/index.ts"
import { useSession } from "../../../service/account/index.ts"
import { useAppNavigationLocationGetter } from "../../../service/navigation/index.ts"
import { getUrlChatIdFromPathname } from "../../../service/product-surfaces/index.ts"
import { queryClient } from "../../../service/query/index.ts"

/**
 * Marks a chat unread when a reply in it has ended while another page was shown. In the desktop app the
 * service's own list is enough, and this does nothing.
 */
export function useMarkBackgroundReplyUnread(): (reply: FinishedReply) => void {
  const { isDesktop } = useDesktop()
  const featureFlags = useSession()?.session.organization.featureFlags
  const getLocation = useAppNavigationLocationGetter()
  const isActive = !isDesktop && featureFlags?.["unread_notifications"] === "sse"
  return (reply) => {
    if (!isActive || getUrlChatIdFromPathname(getLocation().pathname) === reply.chatId) return
    markUnreadAheadOfServer(queryClient, reply)
  }
}
