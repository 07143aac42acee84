import { useStore } from "../../../parts/chat-lists/index.ts"

/** What goes on in chats that a list does not show. */
export const useHiddenChatsActivity = (
  chats: readonly { readonly id: string }[]
): "working" | "unread" | null =>
  useStore(({ isGeneratingByChatId, unreadChatIdsMap }) => {
    if (chats.some(({ id }) => id in isGeneratingByChatId)) return "working"
    return chats.some(({ id }) => id in unreadChatIdsMap) ? "unread" : null
  })
