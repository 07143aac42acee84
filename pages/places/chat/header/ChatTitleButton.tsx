/*
 * Shows a chat's title in one of two forms: plain text for a public copy, or a menu button that
 * can rename, share, restore and delete. Title swaps the menu for a text field while renaming and
 * animates a title that arrives while the chat is open. The actions themselves come from hooks;
 * this code decides which of them are offered.
 */
import { useState } from "react"
import { PERMISSIONS, VISIBILITIES, type ChatRecord } from "#shared/records/chat/index.ts"
import {
  IconBoxArchive,
  IconShare,
  IconUsers2,
  SivoDropdownMenuItem,
  SivoTooltip,
  SivoTooltipContent,
  SivoTooltipTrigger,
  useSivoDialog
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ChatShareDialog } from "../../../parts/sharing/index.ts"
import {
  ChatTitleField,
  getChatTitle,
  useAskToDeleteChat,
  useRenameChat,
  useRenameInPlace,
  useSetChatPermission
} from "../../../talk/chat-actions/index.ts"
import { AnimatedChatTitle, useChatInput } from "../../../talk/composer/index.ts"
import { DebugPanelItem } from "../../../talk/debug-panel/index.ts"
import { isChatShared } from "./isChatShared.ts"
import { TitleMenu } from "./TitleMenu.tsx"

export interface ChatTitleButtonProps {
  readonly chat: ChatRecord
}

/** What the chat is called. It opens what can be done with the chat as a whole. */
export function ChatTitleButton({ chat }: ChatTitleButtonProps) {
  // A copy gets neither the menu nor the shared mark.
  const isCopy = chat.visibility === VISIBILITIES.PUBLIC
  return (
    <>
      <h1 className="contents font-medium voice-plain">
        {isCopy ? <CopyTitle chat={chat} /> : <Title chat={chat} />}
      </h1>
      {!isCopy && isChatShared(chat) && <SharedMark />}
    </>
  )
}

/** A copy can only be read. */
function CopyTitle({ chat }: ChatTitleButtonProps) {
  const title = getChatTitle(chat)
  return (
    <span dir="auto" title={title} className="min-w-0 truncate text-ui-sm font-medium">
      {title}
    </span>
  )
}

/**
 * The span carries the name and the icon is hidden from assistive technology, so the mark is
 * announced as one image.
 */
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

function Title({ chat }: ChatTitleButtonProps) {
  const t = useTranslations("Chat.header")
  const rename = useRenameInPlace()
  const askToDelete = useAskToDeleteChat()
  const renameChat = useRenameChat()
  const setPermission = useSetChatPermission(chat.productType)
  const input = useChatInput()
  const sharing = useSivoDialog()
  // Stands in for an empty title in the menu and the share dialog. The rename field gets the real
  // title instead, so this word is never offered as text to edit.
  const title = getChatTitle(chat) || t("untitled")
  const hasTitle = getChatTitle(chat) !== ""
  // Starts equal to hasTitle, so a chat opened with a title does not animate.
  const [hadTitle, setHadTitle] = useState(hasTitle)
  const [isNewTitle, setIsNewTitle] = useState(false)
  // State is set during render, which React repeats at once, so the new title is not first painted
  // without its animation. Going from no title to "Milk prices" animates, unless userTitle is set.
  // Updating hadTitle ends the repetition.
  if (hasTitle !== hadTitle) {
    setHadTitle(hasTitle)
    setIsNewTitle(hasTitle && !chat.userTitle)
  }
  // Must stay below all the hooks, whose order may not change between renders.
  if (rename.isRenaming) {
    return (
      <ChatTitleField
        title={getChatTitle(chat)}
        className="-ms-2.75 w-fit max-w-full min-w-40"
        onClose={(next, isByKey) => {
          // The field closes first. A null title sends no rename, and focus moves to the composer
          // just when the field was closed by key, so a click elsewhere keeps its own focus.
          rename.stop()
          if (next !== null) renameChat({ id: chat.id, title: next })
          if (isByKey) input.current?.focus()
        }}
      />
    )
  }
  // The share dialog is rendered beside the menu, not inside it, so it does not vanish when the
  // menu closes.
  return (
    <>
      <TitleMenu
        title={title}
        renameLabel={t("rename")}
        deleteLabel={t("delete")}
        onRename={rename.start}
        onDelete={() => askToDelete(chat)}
        onCloseAutoFocus={rename.onCloseAutoFocus}
        actions={
          <>
            {chat.permission === PERMISSIONS.READ_ONLY && (
              <SivoDropdownMenuItem
                icon={IconBoxArchive}
                onClick={() => setPermission({ id: chat.id, permission: PERMISSIONS.WRITE })}
              >
                {t("restore")}
              </SivoDropdownMenuItem>
            )}
            {chat.visibility !== VISIBILITIES.INCOGNITO && (
              <SivoDropdownMenuItem icon={IconShare} {...sharing.triggerProps}>
                {t("share")}
              </SivoDropdownMenuItem>
            )}
            <DebugPanelItem />
          </>
        }
      >
        <AnimatedChatTitle
          title={title}
          isAnimating={isNewTitle}
          onAnimationComplete={() => setIsNewTitle(false)}
        />
      </TitleMenu>
      {sharing.render(sharing.isOpen && <ChatShareDialog chat={chat} title={title} />)}
    </>
  )
}
