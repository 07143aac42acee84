import type { ChatRecord } from "#shared/chat/index.ts"
import { useRef, useState, type KeyboardEvent } from "react"
import {
  IconPencil,
  IconTrash,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuTrigger,
  SivoDropdownMenuTriggerChevronIcon,
  SivoInput,
  useSivoConfirmDialog
} from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { CustomEmojiText } from "../../markdown/index.ts"
import { useChatInput } from "../composer/form/ChatInputProvider.tsx"
import { getChatTitle } from "../chat-actions/getChatTitle.ts"
import { useDeleteChat } from "../chat-actions/useDeleteChat.ts"
import { useRenameChat } from "../chat-actions/useRenameChat.ts"

export interface ChatTitleButtonProps {
  readonly chat: ChatRecord
}

/** What the chat is called. It opens what can be done with the chat as a whole. */
export function ChatTitleButton({ chat }: ChatTitleButtonProps) {
  const t = useTranslations("Chat.header")
  const [isRenaming, setIsRenaming] = useState(false)
  const isGoingToRename = useRef(false)
  const askToDelete = useAskToDeleteChat(chat)
  const title = getChatTitle(chat) || t("untitled")
  if (isRenaming) return <TitleField chat={chat} onClose={() => setIsRenaming(false)} />
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton variant="ghost" title={title} className="-ms-2.75 min-w-0 shrink text-default">
          <span dir="auto" className="truncate">
            <CustomEmojiText text={title} size="compact" />
          </span>
          <SivoDropdownMenuTriggerChevronIcon className="shrink-0 text-muted" />
        </SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent
        onCloseAutoFocus={(event) => {
          // The field has the focus then.
          if (isGoingToRename.current) event.preventDefault()
          isGoingToRename.current = false
        }}
      >
        <SivoDropdownMenuItem
          icon={IconPencil}
          onClick={() => {
            isGoingToRename.current = true
            setIsRenaming(true)
          }}
        >
          {t("rename")}
        </SivoDropdownMenuItem>
        <SivoDropdownMenuSeparator />
        <SivoDropdownMenuItem icon={IconTrash} isDestructive onClick={askToDelete}>
          {t("delete")}
        </SivoDropdownMenuItem>
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}

function useAskToDeleteChat(chat: ChatRecord): () => void {
  const t = useTranslations("Chat")
  const { confirm } = useSivoConfirmDialog()
  const deleteChat = useDeleteChat()
  return () =>
    confirm({
      title: t("delete_dialog.title"),
      description: t("delete_dialog.description", {
        messageTitle: getChatTitle(chat) || t("header.untitled")
      }),
      confirm: {
        label: t("delete_dialog.delete"),
        isDestructive: true,
        onClick: () => deleteChat(chat)
      }
    })
}

interface TitleFieldProps {
  readonly chat: ChatRecord
  readonly onClose: () => void
}

function TitleField({ chat, onClose }: TitleFieldProps) {
  const t = useTranslations("Chat.header")
  const renameChat = useRenameChat()
  const input = useChatInput()
  const isDone = useRef(false)
  const close = (title: string): void => {
    // Leaving by key takes the focus away, which would close it again.
    if (isDone.current) return
    isDone.current = true
    if (title !== getChatTitle(chat)) renameChat({ id: chat.id, title })
    onClose()
  }
  const handleKey = (event: KeyboardEvent<HTMLInputElement>): void => {
    if (event.nativeEvent.isComposing) return
    if (event.key !== "Enter" && event.key !== "Escape") return
    close(event.key === "Enter" ? event.currentTarget.value.trim() : getChatTitle(chat))
    input.current?.focus()
  }
  return (
    <SivoInput
      autoFocus
      size="sm"
      aria-label={t("title")}
      defaultValue={getChatTitle(chat)}
      maxLength={200}
      onBlur={(event) => close(event.currentTarget.value.trim())}
      onKeyDown={handleKey}
      className="-ms-2.75 field-sizing-content w-fit max-w-full min-w-40"
    />
  )
}
