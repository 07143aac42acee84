import type { UnreadChat as DesktopUnreadChat } from "#shared/desktop/notifications/rpc.ts"
import type { UnreadChat } from "#shared/service/notifications.ts"
import { findListChat, findProjectListChat } from "../../../parts/chat-lists/index.ts"
import { getProductChatRoute } from "../../../service/navigation/index.ts"
import { getHostProductType } from "../../../service/product-surfaces/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { getChatTitle } from "../../../talk/chat-actions/index.ts"

/** What the desktop shows of an unread chat. One that no list here holds is asked for. */
export async function describeUnreadChat(
  { chatId, productType }: Pick<UnreadChat, "chatId" | "productType">,
  servesChat: boolean
): Promise<DesktopUnreadChat> {
  const listed =
    findListChat(queryClient, procedureUtils.chat.last.pathKey(), chatId) ??
    findProjectListChat(queryClient, procedureUtils.project.byId.pathKey(), chatId)
  const chat =
    listed?.chat ??
    (await queryClient
      .fetchQuery(procedureUtils.chat.byId.queryOptions({ id: chatId }))
      .catch(() => null))
  return {
    id: chatId,
    title: (chat && getChatTitle(chat)) || null,
    route: getProductChatRoute(getHostProductType(servesChat, productType ?? "work"), chatId),
    updatedAt: chat?.updatedAt.getTime() ?? 0
  }
}
