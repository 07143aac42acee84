/*
 * Draws one chat of the sidebar, either as a link row with a mark, a menu and drag data, or as a
 * title field while it is being renamed. What can be done with the chat comes from
 * useChatRowActions, so a row must stand below that provider. What goes on in it comes from the
 * store of the chat lists, reduced to booleans for this one chat. ChatMark turns those into a
 * single sign, and also serves the row that stands for hidden chats.
 */
import { memo, useEffect } from "react"
import type { ListChat } from "#shared/service/chat.ts"
import {
  IconTriangleWarning,
  SivoLoader,
  SivoSidebar,
  sidebarMenuVariants
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useStore, type DropPosition } from "../../../parts/chat-lists/index.ts"
import { getProductChatRoute, useAppNavigationSelector } from "../../../service/navigation/index.ts"
import { getUrlChatIdFromPathname } from "../../../service/product-surfaces/index.ts"
import { ChatTitleField, getChatTitle } from "../../../talk/chat-actions/index.ts"
import type { RowMoves } from "../rows/rowMoves.ts"
import { SidebarRow } from "../rows/SidebarRow.tsx"
import { SidebarSubRowConnector } from "../rows/SidebarSubRows.tsx"
import { startRowDrag } from "../rows/startRowDrag.ts"
import { usePickedAction } from "../rows/usePickedAction.ts"
import { useRowRenaming } from "../rows/useRowRenaming.ts"
import { DropIndicator } from "../sections/DropIndicator.tsx"
import { CHAT_DRAG_TYPE, PINNED_CHAT_DRAG_TYPE } from "../sections/sidebarDrag.ts"
import { readMissingTitle } from "../unread/readMissingTitle.ts"
import { useChatRowActions } from "./ChatRowActions.tsx"
import { ChatRowMenuItems } from "./ChatRowMenuItems.tsx"

export interface ChatRowProps {
  readonly chat: ListChat
  /** Tells it from others that are called alike. */
  readonly moment?: string | undefined
  /** Stands below its project. */
  readonly isSubRow?: boolean
  /** Of a pinned chat among pinned ones. */
  readonly moves?: RowMoves
  /** Where a dragged chat would come to stand. */
  readonly dropPosition?: DropPosition | null
}

export const ChatRow = memo(function ChatRow({
  chat,
  moment,
  isSubRow = false,
  moves,
  dropPosition
}: ChatRowProps) {
  const t = useTranslations("Chat.left_panel")
  const { productType, rename } = useChatRowActions()
  const { isRenaming, isBackByKey, beginRenaming, endRenaming } = useRowRenaming()
  const { onPick, onMenuClosed } = usePickedAction()
  const isActive = useAppNavigationSelector(
    ({ pathname }) => getUrlChatIdFromPathname(pathname) === chat.id
  )
  // The open chat is not shown as unread or unsent, whatever the store holds. isWorking has no
  // such exception, so the loader shows in the open chat's row too.
  const isUnread = useStore(({ unreadChatIdsMap }) => chat.id in unreadChatIdsMap) && !isActive
  const isWorking = useStore(({ isGeneratingByChatId }) => chat.id in isGeneratingByChatId)
  const isUnsent = useStore(({ unsentChatIds }) => unsentChatIds.has(chat.id)) && !isActive
  const title = getChatTitle(chat) || t("untitled")
  const href = getProductChatRoute(productType, chat.id)

  // The list may have been read between an answer and its title, and nobody in the chat waits for one.
  const lacksTitle = isActive && !isWorking && getChatTitle(chat) === ""
  // Hangs on the boolean, so it runs when the state flips and not on each render. While an answer
  // is being written lacksTitle is false; at its end it turns true and the title is read once;
  // when a title arrives it is false again.
  useEffect(() => {
    if (lacksTitle) void readMissingTitle(chat.id)
  }, [chat.id, lacksTitle])

  // Must stay below all of the hooks, since React needs the same ones in each render. The field
  // gets the bare title and not the "untitled" label, which would otherwise become the text to
  // edit.
  if (isRenaming) {
    return (
      <SivoSidebar.MenuItem>
        <ChatTitleField
          title={getChatTitle(chat)}
          className="ps-7"
          onClose={(next, isByKey) => {
            // Renaming ends in either case; next is null when there is no title to save. Whether a
            // key closed the field goes to useRowRenaming, whose isBackByKey decides if the row
            // takes the focus.
            endRenaming(isByKey)
            if (next !== null) rename(chat, next)
          }}
        />
      </SivoSidebar.MenuItem>
    )
  }
  // A pinned chat is dragged under two types and any other under one, because spreading false adds
  // nothing. The pinned list takes drops by PINNED_CHAT_DRAG_TYPE, so the second entry is what
  // lets a row be reordered there.
  return (
    <SidebarRow
      label={title}
      href={href}
      jumpTarget={href}
      isActive={isActive}
      isUnread={isUnread}
      leadingIcon={<ChatMark isWorking={isWorking} isUnsent={isUnsent} isUnread={isUnread} />}
      trailingItems={moment}
      hasFocusAtFirst={isBackByKey}
      onDoubleClick={beginRenaming}
      onDragStart={(event) =>
        startRowDrag(event, {
          [CHAT_DRAG_TYPE]: chat.id,
          ...(chat.pinned && { [PINNED_CHAT_DRAG_TYPE]: chat.id })
        })
      }
      menu={{
        label: t("more", { name: title }),
        items: (
          <ChatRowMenuItems chat={chat} moves={moves} onRename={beginRenaming} onPick={onPick} />
        ),
        boundary: null
      }}
      onMenuClosed={onMenuClosed}
    >
      {isSubRow && <SidebarSubRowConnector isActive={isActive} />}
      {dropPosition && <DropIndicator position={dropPosition} />}
    </SidebarRow>
  )
})

interface ChatMarkProps {
  readonly isWorking: boolean
  /** A message waits there that has not got through. */
  readonly isUnsent?: boolean
  readonly isUnread: boolean
}

/** What goes on in a chat, in the gutter of its row. */
export function ChatMark({ isWorking, isUnsent = false, isUnread }: ChatMarkProps) {
  const t = useTranslations("Chat.left_panel")
  // There is room for one sign, so the order of these tests is the ranking: working, then unsent,
  // then unread. With all three true only the loader shows.
  if (isWorking) return <SivoLoader size="xs" aria-label={t("working")} />
  if (isUnsent) {
    return <IconTriangleWarning size={14} aria-label={t("unsent")} className="text-warning" />
  }
  if (!isUnread) return null
  return <span role="img" aria-label={t("unread")} className={sidebarMenuVariants().unreadDot()} />
}
