/*
 * Gives the rows of a list what can be done with their chats, through one context value instead of
 * props on each row. The provider gathers the mutations once, derives from the list's query
 * whether it is the archive or the shared list, and wraps everything to take a whole chat. Rows
 * and their menus read it with useChatRowActions. Removing goes through a confirm dialog first,
 * and the other actions run at once.
 */
import { createContext, useContext, useMemo, type ReactNode } from "react"
import { PERMISSIONS, VISIBILITIES, type ProductType } from "#shared/records/chat/kinds.ts"
import type { ListChat } from "#shared/service/chat.ts"
import { useSivoConfirmDialog, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { ChatHistoryQueryInput } from "../../../parts/chat-lists/index.ts"
import {
  getChatTitle,
  useDeleteChat,
  useRenameChat,
  useSetChatPermission
} from "../../../talk/chat-actions/index.ts"
import { useCanPinChat, usePinChatForProductType } from "../pinned/pinHooks.ts"
import { useMarkChatRead } from "../unread/useMarkChatRead.ts"

export interface ChatRowActions {
  /** Of the sidebar: its rows lead there. */
  readonly productType: ProductType
  /** What the sidebar's lists are asked for. */
  readonly history: ChatHistoryQueryInput
  /**
   * Says what the list was asked for, not what a single chat is: all rows under one provider share
   * the same answer.
   */
  readonly isArchive: boolean
  readonly isShared: boolean
  readonly canPinChat: boolean
  readonly setPinned: (chat: ListChat, pinned: boolean) => void
  readonly archive: (chat: ListChat) => void
  readonly restore: (chat: ListChat) => void
  readonly rename: (chat: ListChat, title: string) => void
  readonly markRead: (chat: ListChat) => void
  /** Asks before. */
  readonly remove: (chat: ListChat) => void
}

const ChatRowActionsContext = createContext<ChatRowActions | null>(null)

export function useChatRowActions(): ChatRowActions {
  const actions = useContext(ChatRowActionsContext)
  // null is the default without a provider. Throwing here names the cause, where a row would
  // otherwise break on its first action.
  if (!actions) throw new Error("Rows of chats must stand within a ChatRowActionsProvider")
  return actions
}

export interface ChatRowActionsProviderProps {
  readonly productType: ProductType
  readonly history: ChatHistoryQueryInput
  readonly children: ReactNode
}

/** What can be done with the chats of a list: once for all of its rows. */
export function ChatRowActionsProvider({
  productType,
  history,
  children
}: ChatRowActionsProviderProps) {
  const { canPinChat } = useCanPinChat(history)
  const { mutate: pin } = usePinChatForProductType(productType, history).mutation
  const setPermission = useSetChatPermission(productType)
  const renameChat = useRenameChat()
  const markChatRead = useMarkChatRead()
  const isShared = history.chatVisibility === VISIBILITIES.PUBLIC
  // useAskToRemoveChat returns a new closure on each render. Without a stable wrapper the memo
  // below would be renewed each time, and a new context value renders all rows that read it again,
  // past the memo of ChatRow.
  const remove = useSivoStableCallback(useAskToRemoveChat(isShared))
  const rename = useSivoStableCallback(renameChat)
  const actions = useMemo<ChatRowActions>(
    () => ({
      productType,
      history,
      isArchive: history.chatPermission === PERMISSIONS.READ_ONLY,
      isShared,
      canPinChat,
      setPinned: ({ id: chatId }, pinned) => pin({ chatId, pinned }),
      // Archiving and restoring are the same mutation with opposite permissions. A chat is in the
      // archive by being read-only, which is also what the archive's query asks for.
      archive: ({ id }) => setPermission({ id, permission: PERMISSIONS.READ_ONLY }),
      restore: ({ id }) => setPermission({ id, permission: PERMISSIONS.WRITE }),
      rename: ({ id }, title) => rename({ id, title }),
      markRead: ({ id }) => markChatRead(id),
      remove
    }),
    [productType, history, isShared, canPinChat, pin, setPermission, rename, markChatRead, remove]
  )
  return <ChatRowActionsContext value={actions}>{children}</ChatRowActionsContext>
}

function useAskToRemoveChat(isShared: boolean): (chat: ListChat) => void {
  const t = useTranslations("Chat")
  const { confirm } = useSivoConfirmDialog()
  const deleteChat = useDeleteChat()
  return (chat) => {
    // The dialog does not wait: the focus goes back to the row, and from there on to the next one.
    const onClick = (): void => void deleteChat(chat)
    // Both branches end in the same deleteChat call; only the words of the dialog differ. The
    // message for shared chats leaves out the title, so the fallback for an untitled chat is
    // needed just below.
    if (isShared) {
      confirm({
        title: t("unshare_dialog.title"),
        description: t("unshare_dialog.description"),
        confirm: { label: t("unshare_dialog.unshare"), isDestructive: true, onClick }
      })
      return
    }
    const messageTitle = getChatTitle(chat) || t("left_panel.untitled")
    confirm({
      title: t("delete_dialog.title"),
      description: t("delete_dialog.description", { messageTitle }),
      confirm: { label: t("delete_dialog.delete"), isDestructive: true, onClick }
    })
  }
}
