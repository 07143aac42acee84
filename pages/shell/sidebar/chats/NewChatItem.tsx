/*
 * Offers the row that begins a chat and listens for its keybinding. Row and keys share one
 * handler, which passes the product on to startNewChat.
 */
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import { IconSquarePen, SivoSidebar } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SivoKeybindingLabel, useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { startNewChat } from "./startNewChat.ts"

export interface NewChatItemProps {
  readonly productType: ProductType
  readonly isHidden: boolean
  readonly motionLayoutId: string
}

/** Begins a chat of the product, also by its keys while the row is hidden. */
export function NewChatItem({ productType, isHidden, motionLayoutId }: NewChatItemProps) {
  const t = useTranslations("Navigation.sidebar")
  const { push } = useAppNavigationActions()
  const begin = () => startNewChat({ surface: productType, push })
  // Must come before the return for a hidden row, for two reasons: hooks may not be skipped
  // between renders, and the keys have to work while nothing is drawn. Hiding the row by not
  // mounting the component would turn the keys off.
  useSivoHandleKeybinding({ keybinding: appCommands.newChat, enabled: true, handler: begin })
  if (isHidden) return null
  return (
    <SivoSidebar.MenuItem style={{ viewTransitionName: motionLayoutId }}>
      <SivoSidebar.MenuButton
        icon={IconSquarePen}
        detail={<SivoKeybindingLabel keybinding={appCommands.newChat} />}
        onClick={begin}
      >
        {t("new_chat")}
      </SivoSidebar.MenuButton>
    </SivoSidebar.MenuItem>
  )
}
