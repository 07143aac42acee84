/*
 * Shows one chat of a project as a row that opens the chat, with its state, the age of its last
 * update and a menu of actions. While the chat is being renamed, a text field takes the place of
 * all that. ProjectChatRow holds the rename state and hands it to ChatMenu, because the menu
 * starts the renaming but goes away with the row's usual content. ChatMenuItems adds the actions
 * that do without that state: taking the chat out of the project, archiving or restoring it, and
 * asking to delete it.
 */
import type { ProductType } from "#shared/records/chat/index.ts"
import { PERMISSIONS } from "#shared/records/chat/kinds.ts"
import type { ProjectChat } from "#shared/service/project.ts"
import {
  IconBoxArchive,
  IconDots,
  IconFolder,
  IconPencil,
  IconTrash,
  sidebarMenuVariants,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuTrigger,
  SivoListItem,
  SivoListItemContent,
  SivoListItemLabel,
  SivoListItemTrailing,
  SivoLoader
} from "../../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../../base/i18n/index.ts"
import { useStore } from "../../../../parts/chat-lists/index.ts"
import {
  getProductChatRoute,
  useAppNavigationActions
} from "../../../../service/navigation/index.ts"
import {
  getChatTitle,
  ChatTitleField,
  useAskToDeleteChat,
  useRenameChat,
  useRenameInPlace,
  type RenameInPlace,
  useSetChatPermission
} from "../../../../talk/chat-actions/index.ts"
import { useRemoveChatFromProject } from "../changes/projectOfChat.ts"

export interface ProjectChatRowProps {
  readonly chat: ProjectChat
  /**
   * Goes along with the chat's id when the menu takes the chat out of the project.
   */
  readonly projectId: string
  /**
   * Picks the address under which the chat opens, and is what the permission change is set up
   * with.
   */
  readonly productType: ProductType
  /**
   * Comes from the list, which moves it on each minute, so a row needs no timer of its own.
   */
  readonly now: Date
}

export function ProjectChatRow({ chat, projectId, productType, now }: ProjectChatRowProps) {
  const t = useTranslations("Chat.left_panel")
  const format = useFormatter()
  const { push } = useAppNavigationActions()
  const renameChat = useRenameChat()
  const rename = useRenameInPlace()
  // The word for an untitled chat is for show only. The rename field below gets the bare title, so
  // that word does not become the start of a new name.
  const title = getChatTitle(chat) || t("untitled")
  // This early return stands after the hooks, since React needs the same hooks in the same order
  // at each render.
  if (rename.isRenaming) {
    return (
      <SivoListItem>
        <ChatTitleField
          title={getChatTitle(chat)}
          className="-ms-2.25 w-full"
          onClose={(next) => {
            // The usual row comes back at once, without waiting for the service. Null sends no
            // request.
            rename.stop()
            if (next !== null) renameChat({ id: chat.id, title: next })
          }}
        />
      </SivoListItem>
    )
  }
  return (
    <SivoListItem onClick={() => push(getProductChatRoute(productType, chat.id))}>
      <SivoListItemContent>
        <SivoListItemLabel>
          <bdi title={title}>{title}</bdi>
        </SivoListItemLabel>
        <ChatState chatId={chat.id} />
      </SivoListItemContent>
      <SivoListItemTrailing>
        <time dateTime={chat.updatedAt.toISOString()}>
          {format.relativeTime(chat.updatedAt, now)}
        </time>
        <ChatMenu
          chat={chat}
          title={title}
          projectId={projectId}
          productType={productType}
          rename={rename}
        />
      </SivoListItemTrailing>
    </SivoListItem>
  )
}

/** Whether something has happened in the chat, or happens now. */
function ChatState({ chatId }: { readonly chatId: string }) {
  const t = useTranslations("Chat.left_panel")
  // The key being in the map decides, not the value under it. A chat that is done has to leave the
  // map for its loader to go.
  const isWorking = useStore(({ isGeneratingByChatId }) => chatId in isGeneratingByChatId)
  const isUnread = useStore(({ unreadChatIdsMap }) => chatId in unreadChatIdsMap)
  // Working wins over unread: a chat that is both shows only the loader.
  if (isWorking) return <SivoLoader size="xs" aria-label={t("working")} />
  if (!isUnread) return null
  // A bare dot says nothing to a screen reader, so it gets a role and a label.
  return <span role="img" aria-label={t("unread")} className={sidebarMenuVariants().unreadDot()} />
}

interface ChatMenuProps extends Omit<ProjectChatRowProps, "now"> {
  readonly title: string
  readonly rename: RenameInPlace
}

/**
 * The title here has the fallback in it already, so the button's label names an untitled chat too.
 * Renaming touches the menu twice: the item calls rename.start, and rename.onCloseAutoFocus has
 * its say about the focus when the menu closes.
 */
function ChatMenu({ title, rename, ...itemsProps }: ChatMenuProps) {
  const t = useTranslations("Chat.left_panel")
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton
          variant="ghost"
          mode="icon-only"
          icon={IconDots}
          aria-label={t("more", { name: title })}
          className="-me-1.5"
        />
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="end" onCloseAutoFocus={rename.onCloseAutoFocus}>
        <SivoDropdownMenuItem icon={IconPencil} onClick={rename.start}>
          {t("rename")}
        </SivoDropdownMenuItem>
        <ChatMenuItems {...itemsProps} />
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}

function ChatMenuItems({ chat, projectId, productType }: Omit<ChatMenuProps, "title" | "rename">) {
  const t = useTranslations()
  const setPermission = useSetChatPermission(productType)
  const removeChat = useRemoveChatFromProject()
  const askToDelete = useAskToDeleteChat()
  const { id, chatPermission } = chat
  // Archived means read-only here. A chat with READ_ONLY is offered to be restored and gets WRITE;
  // a chat with another permission is offered to be archived and gets READ_ONLY. Label and action
  // hang on this one flag, so they agree.
  const isArchived = chatPermission === PERMISSIONS.READ_ONLY
  return (
    <>
      <SivoDropdownMenuItem icon={IconFolder} onClick={() => removeChat({ chatId: id, projectId })}>
        {t("Projects.remove_chat")}
      </SivoDropdownMenuItem>
      <SivoDropdownMenuItem
        icon={IconBoxArchive}
        onClick={() => {
          const permission = isArchived ? PERMISSIONS.WRITE : PERMISSIONS.READ_ONLY
          setPermission({ id, permission })
        }}
      >
        {t(isArchived ? "Chat.left_panel.restore" : "Chat.left_panel.archive")}
      </SivoDropdownMenuItem>
      <SivoDropdownMenuSeparator />
      <SivoDropdownMenuItem icon={IconTrash} isDestructive onClick={() => askToDelete(chat)}>
        {t("Chat.left_panel.delete")}
      </SivoDropdownMenuItem>
    </>
  )
}
