import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { IconSquarePen, SivoSidebar } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SivoKeybindingLabel, useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"

/** Leads to where a session begins. */
export function NewSessionItem() {
  const t = useTranslations("Code.left_panel")
  const { push } = useAppNavigationActions()
  const begin = () => push(codeRoutes.home())
  useSivoHandleKeybinding({ keybinding: appCommands.newChat, enabled: true, handler: begin })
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
