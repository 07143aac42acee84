/*
 * Shows the chat's title as a button that opens a menu to rename or delete the chat, with a mark
 * beside it when the chat is shared. Choosing rename swaps the whole menu for a text field, and
 * closing the field brings the menu back. The title animates when the chat gets one that the user
 * did not set.
 */
import type { ChatRecord } from "#shared/chat/index.ts"
import { useRef, useState } from "react"
import {
  IconPencil,
  IconTrash,
  IconUsers2,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuTrigger,
  SivoDropdownMenuTriggerChevronIcon,
  SivoTooltip,
  SivoTooltipContent,
  SivoTooltipTrigger
} from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { AnimatedChatTitle } from "../composer/custom-emoji/title/AnimatedChatTitle.tsx"
import { useChatInput } from "../composer/form/ChatInputProvider.tsx"
import { ChatTitleField } from "../chat-actions/ChatTitleField.tsx"
import { getChatTitle } from "../chat-actions/getChatTitle.ts"
import { useAskToDeleteChat } from "../chat-actions/useAskToDeleteChat.ts"
import { useRenameChat } from "../chat-actions/useRenameChat.ts"
import { isChatShared } from "./isChatShared.ts"

export interface ChatTitleButtonProps {
  readonly chat: ChatRecord
}

/** What the chat is called. It opens what can be done with the chat as a whole. */
export function ChatTitleButton({ chat }: ChatTitleButtonProps) {
  return (
    <>
      <TitleMenu chat={chat} />
      {isChatShared(chat) && <SharedMark />}
    </>
  )
}

function SharedMark() {
  const t = useTranslations("Chat.header")
  return (
    <SivoTooltip>
      <SivoTooltipTrigger asChild>
        <span role="img" aria-label={t("shared")} className="shrink-0 text-muted">
          <IconUsers2 aria-hidden size={16} />
        </span>
      </SivoTooltipTrigger>
      <SivoTooltipContent side="bottom">{t("shared")}</SivoTooltipContent>
    </SivoTooltip>
  )
}

function TitleMenu({ chat }: ChatTitleButtonProps) {
  const t = useTranslations("Chat.header")
  const [isRenaming, setIsRenaming] = useState(false)
  // Carries the choice of rename to onCloseAutoFocus, which runs as the menu closes. It is a ref
  // because nothing on screen depends on it, so a change needs no render.
  const isGoingToRename = useRef(false)
  const askToDelete = useAskToDeleteChat()
  const renameChat = useRenameChat()
  const input = useChatInput()
  const title = getChatTitle(chat) || t("untitled")
  // Asks getChatTitle again, as title already holds the "untitled" text for a chat that has none.
  const hasTitle = getChatTitle(chat) !== ""
  // Starts equal to hasTitle, so a chat that already has its title when this mounts does not
  // animate.
  const [hadTitle, setHadTitle] = useState(hasTitle)
  const [isNewTitle, setIsNewTitle] = useState(false)
  // Sets state during the render, and React then renders again at once. The first call makes the
  // two values equal, without which this would loop. Going from "" to "Tides" with no userTitle
  // turns the animation on. A title given by the user, or one that went away, turns it off.
  if (hasTitle !== hadTitle) {
    setHadTitle(hasTitle)
    setIsNewTitle(hasTitle && !chat.userTitle)
  }
  if (isRenaming) {
    return (
      <ChatTitleField
        title={getChatTitle(chat)}
        className="-ms-2.75 w-fit max-w-full min-w-40"
        onClose={(next, isByKey) => {
          setIsRenaming(false)
          // A null title closes the field without renaming the chat.
          if (next !== null) renameChat({ id: chat.id, title: next })
          // The field that had the focus goes away, so after a close by key the focus moves to the
          // chat input. After any other close it is left alone.
          if (isByKey) input.current?.focus()
        }}
      />
    )
  }
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton variant="ghost" title={title} className="-ms-2.75 min-w-0 shrink text-default">
          <span dir="auto" className="truncate">
            <AnimatedChatTitle
              title={title}
              isAnimating={isNewTitle}
              onAnimationComplete={() => setIsNewTitle(false)}
            />
          </span>
          <SivoDropdownMenuTriggerChevronIcon className="shrink-0 text-muted" />
        </SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent
        onCloseAutoFocus={(event) => {
          // The field has the focus then.
          if (isGoingToRename.current) event.preventDefault()
          // Reset on each close, or a later close without rename would also keep the focus from
          // going back to the trigger.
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
        <SivoDropdownMenuItem icon={IconTrash} isDestructive onClick={() => askToDelete(chat)}>
          {t("delete")}
        </SivoDropdownMenuItem>
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
