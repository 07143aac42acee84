/*
 * Lists the pinned chats so that they can be reordered, and offers the button that begins a new
 * pinned one. Drags and the menu entries for up and down both end in the same move function, which
 * turns "this row to that side of that row" into a reorder and sends it. The order on screen is
 * that of the chats handed in, since no copy is kept here.
 */
import { SIDEBAR_EVENT_METADATA, TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { PRODUCT_TYPES, type ProductType } from "#shared/records/chat/kinds.ts"
import type { ListChat } from "#shared/service/chat.ts"
import { IconPlus } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import type { ChatHistoryQueryInput } from "../../../parts/chat-lists/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { getPinnedChatReorder } from "../pinned/pinnedOrder.ts"
import { useMovePinnedChat } from "../pinned/useMovePinnedChat.ts"
import { rowMovesAt, type MoveRow } from "../rows/rowMoves.ts"
import { SidebarListMotion } from "../rows/SidebarListMotion.tsx"
import { SidebarMenu } from "../rows/SidebarMenu.tsx"
import { sidebarRowActionClasses } from "../rows/SidebarRowMenu.tsx"
import { PINNED_CHAT_DRAG_TYPE } from "../sections/sidebarDrag.ts"
import { useRowReorder } from "../sections/useRowReorder.ts"
import { ChatRow } from "./ChatRow.tsx"
import { startNewChat } from "./startNewChat.ts"

export interface PinnedChatsProps {
  readonly chats: readonly ListChat[]
  readonly history: ChatHistoryQueryInput
}

/** The pinned chats in the user's order, which drags and menus change. */
export function PinnedChats({ chats, history }: PinnedChatsProps) {
  const movePinnedChat = useMovePinnedChat(history)
  const ids = chats.map(({ id }) => id)
  // ids are in the order of the rows on screen, and the targets are found by it. A falsy reorder
  // means there is nothing to change, and then nothing is sent.
  const move: MoveRow = (movedId, targetId, position) => {
    const reorder = getPinnedChatReorder(ids, movedId, targetId, position)
    if (reorder) movePinnedChat(reorder)
  }
  // Takes only drags of PINNED_CHAT_DRAG_TYPE, which ChatRow sets for pinned chats alone.
  // positionAt then tells each row whether to draw the line where the drop would land.
  const { listProps, positionAt } = useRowReorder({
    ids,
    dragType: PINNED_CHAT_DRAG_TYPE,
    onDrop: move
  })
  return (
    <SidebarListMotion listKey="pinned">
      <SidebarMenu {...listProps}>
        {chats.map((chat, index) => (
          <ChatRow
            key={chat.id}
            chat={chat}
            dropPosition={positionAt(chat.id)}
            moves={rowMovesAt(ids, index, move)}
          />
        ))}
      </SidebarMenu>
    </SidebarListMotion>
  )
}

/** Begins a chat that will be pinned. */
export function NewPinnedChatButton({ productType }: { readonly productType: ProductType }) {
  const t = useTranslations("Chat.left_panel")
  const { push } = useAppNavigationActions()
  const begin = (): void => {
    track(TrackingEventName.SIDEBAR_SECTION_ACTION_CLICKED, {
      section: "pinned",
      action: "new_chat",
      control: "plus_button",
      placement: "section_header",
      product_surface: productType,
      metadata: SIDEBAR_EVENT_METADATA
    })
    // The chat does not exist yet, so it cannot be pinned here. The wish travels as pinOnCreate;
    // pinning itself is left to the callback that ProductSidebarContent registers with
    // onChatCreated, so it relies on that component being mounted.
    startNewChat({ surface: PRODUCT_TYPES.WORK, push, pinOnCreate: true })
  }
  const label = t("new_pinned_chat")
  return (
    <button
      type="button"
      aria-label={label}
      title={label}
      onClick={begin}
      className={sidebarRowActionClasses}
    >
      <IconPlus size={14} aria-hidden />
    </button>
  )
}
