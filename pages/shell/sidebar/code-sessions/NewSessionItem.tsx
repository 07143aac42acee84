/*
 * Draws the row that begins a session and binds two shortcuts while it is mounted. One does the
 * same as a click on the row, the other starts a chat on the chat surface instead.
 */
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { IconSquarePen, SivoSidebar } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SivoKeybindingLabel, useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"
import { reportNewChatStarted } from "../../../parts/chat-lists/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { useStartChatProductType } from "../../../service/product-surfaces/index.ts"
import { startNewChat } from "../chats/startNewChat.ts"

export interface NewSessionItemProps {
  /** Whose session it will be. */
  readonly agentName?: string
}

/** Leads to where a session begins. */
export function NewSessionItem({ agentName }: NewSessionItemProps) {
  const t = useTranslations("Code.left_panel")
  const { push } = useAppNavigationActions()
  // Shared by the click and the shortcut. Without an agent it leads to the general home, with one
  // to that agent's. The report follows the push, in the same order as in startNewChat.
  const begin = () => {
    push(agentName === undefined ? codeRoutes.home() : codeRoutes.agentHome({ agentName }))
    // The page of a project wants it to begin there.
    reportNewChatStarted()
  }
  useSivoHandleKeybinding({ keybinding: appCommands.newChat, enabled: true, handler: begin })
  const chatProduct = useStartChatProductType()
  useSivoHandleKeybinding({
    keybinding: appCommands.newChatConversation,
    enabled: chatProduct !== null,
    // `enabled` already rules out null, but the type checker can't see that from here, so the
    // handler asks again.
    handler: () => chatProduct && startNewChat({ surface: chatProduct, push })
  })
  return (
    <SivoSidebar.MenuItem>
      <SivoSidebar.MenuButton
        icon={IconSquarePen}
        detail={<SivoKeybindingLabel keybinding={appCommands.newChat} />}
        onClick={begin}
      >
        {t("new_session")}
      </SivoSidebar.MenuButton>
    </SivoSidebar.MenuItem>
  )
}
