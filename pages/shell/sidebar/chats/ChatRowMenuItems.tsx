/*
 * Holds the entries of a chat row's menu, chosen by the kind of list the row stands in and by the
 * state of the chat. The actions come from the surrounding ChatRowActionsProvider. No entry acts
 * directly: each one hands a closure to onPick, which runs it after the menu has closed, so that
 * for instance the rename field does not open under a closing menu.
 */
import type { ListChat } from "#shared/service/chat.ts"
import {
  IconArrowDown,
  IconArrowUp,
  IconBoxArchive,
  IconMsgContent,
  IconPencil,
  IconPin,
  IconTrash,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useStore } from "../../../parts/chat-lists/index.ts"
import { ProjectMenuItems } from "../projects/ProjectMenuItems.tsx"
import type { RowMoves } from "../rows/rowMoves.ts"
import { useChatRowActions } from "./ChatRowActions.tsx"

export interface ChatRowMenuItemsProps {
  readonly chat: ListChat
  readonly moves: RowMoves | undefined
  readonly onRename: () => void
  /** Does it once the menu has closed. */
  readonly onPick: (action: () => void) => void
}

export function ChatRowMenuItems({ chat, moves, onRename, onPick }: ChatRowMenuItemsProps) {
  const t = useTranslations("Chat.left_panel")
  const actions = useChatRowActions()
  // Unlike the mark in the row, this does not leave out the open chat, so "mark read" can be
  // offered there too.
  const isUnread = useStore(({ unreadChatIdsMap }) => chat.id in unreadChatIdsMap)
  const { isArchive, isShared, canPinChat } = actions
  const { pinned } = chat
  // Without moves, as in lists that have no order of the user's, both are undefined and neither
  // entry appears.
  const { up, down } = moves ?? {}
  // True only where the list is neither archive nor shared. A shared list thus offers rename,
  // "mark read" if unread, and unshare; an archive has restore and delete in place of archive and
  // unshare. Pinning is blocked by canPinChat, but unpinning is not: with canPinChat false, a
  // pinned chat can still be unpinned.
  const isOwn = !isArchive && !isShared
  return (
    <>
      {isOwn && (
        <SivoDropdownMenuItem
          icon={IconPin}
          disabled={!pinned && !canPinChat}
          onClick={() => onPick(() => actions.setPinned(chat, !pinned))}
        >
          {t(pinned ? "unpin" : "pin")}
        </SivoDropdownMenuItem>
      )}
      {up && (
        <SivoDropdownMenuItem icon={IconArrowUp} onClick={() => onPick(up)}>
          {t("move_up")}
        </SivoDropdownMenuItem>
      )}
      {down && (
        <SivoDropdownMenuItem icon={IconArrowDown} onClick={() => onPick(down)}>
          {t("move_down")}
        </SivoDropdownMenuItem>
      )}
      <SivoDropdownMenuItem icon={IconPencil} onClick={() => onPick(onRename)}>
        {t("rename")}
      </SivoDropdownMenuItem>
      {isOwn && <ProjectMenuItems chat={chat} history={actions.history} onPick={onPick} />}
      {isUnread && (
        <SivoDropdownMenuItem
          icon={IconMsgContent}
          onClick={() => onPick(() => actions.markRead(chat))}
        >
          {t("mark_read")}
        </SivoDropdownMenuItem>
      )}
      {!isShared && (
        <SivoDropdownMenuItem
          icon={IconBoxArchive}
          onClick={() => onPick(() => (isArchive ? actions.restore : actions.archive)(chat))}
        >
          {t(isArchive ? "restore" : "archive")}
        </SivoDropdownMenuItem>
      )}
      <SivoDropdownMenuSeparator />
      <SivoDropdownMenuItem
        icon={IconTrash}
        isDestructive
        onClick={() => onPick(() => actions.remove(chat))}
      >
        {t(isShared ? "unshare" : "delete")}
      </SivoDropdownMenuItem>
    </>
  )
}
