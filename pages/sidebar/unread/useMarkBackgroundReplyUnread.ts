import { type FinishedReply, markUnreadAheadOfServer } from "../../chat-lists/index.ts"
import { useSession } from "../../account/index.ts"
import { useDesktop } from "../../desktop-api/index.ts"
import { useAppNavigationLocationGetter } from "../../navigation/index.ts"
import { getUrlChatIdFromPathname } from "../../product-surfaces/index.ts"
import { queryClient } from "../../query/index.ts"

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
