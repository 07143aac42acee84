import type { ListChat } from "#shared/service/chat.ts"
import { useStore } from "../../chat-lists/index.ts"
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
} from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { useChatRowActions } from "./ChatRowActions.tsx"

/** Null where there is no place to go to. */
export interface PinnedMoves {
  readonly up: (() => void) | null
  readonly down: (() => void) | null
}

export interface ChatRowMenuItemsProps {
  readonly chat: ListChat
  readonly moves: PinnedMoves | undefined
  readonly onRename: () => void
}

export function ChatRowMenuItems({ chat, moves, onRename }: ChatRowMenuItemsProps) {
  const t = useTranslations("Chat.left_panel")
  const actions = useChatRowActions()
  const isUnread = useStore(({ unreadChatIdsMap }) => chat.id in unreadChatIdsMap)
  const { isArchive, isShared, canPinChat } = actions
  const { pinned } = chat
  const isOwn = !isArchive && !isShared
  return (
    <>
      {isOwn && (
        <SivoDropdownMenuItem
          icon={IconPin}
          disabled={!pinned && !canPinChat}
          onClick={() => actions.setPinned(chat, !pinned)}
        >
          {t(pinned ? "unpin" : "pin")}
        </SivoDropdownMenuItem>
      )}
      {moves?.up && (
        <SivoDropdownMenuItem icon={IconArrowUp} onClick={moves.up}>
          {t("move_up")}
        </SivoDropdownMenuItem>
      )}
      {moves?.down && (
        <SivoDropdownMenuItem icon={IconArrowDown} onClick={moves.down}>
          {t("move_down")}
        </SivoDropdownMenuItem>
      )}
      <SivoDropdownMenuItem icon={IconPencil} onClick={onRename}>
        {t("rename")}
      </SivoDropdownMenuItem>
      {isUnread && (
        <SivoDropdownMenuItem icon={IconMsgContent} onClick={() => actions.markRead(chat)}>
          {t("mark_read")}
        </SivoDropdownMenuItem>
      )}
      {!isShared && (
        <SivoDropdownMenuItem
          icon={IconBoxArchive}
          onClick={() => (isArchive ? actions.restore : actions.archive)(chat)}
        >
          {t(isArchive ? "restore" : "archive")}
        </SivoDropdownMenuItem>
      )}
      <SivoDropdownMenuSeparator />
      <SivoDropdownMenuItem icon={IconTrash} isDestructive onClick={() => actions.remove(chat)}>
        {t(isShared ? "unshare" : "delete")}
      </SivoDropdownMenuItem>
    </>
  )
}
