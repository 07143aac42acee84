/*
 * Draws the sidebar's entry for search, with the shortcut of the command palette beside it. A
 * click opens the palette through its shared state, so the palette itself is drawn elsewhere and
 * needs nothing from this row.
 */
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { IconMagnifier, SivoSidebar } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SivoKeybindingLabel } from "../../../base/keybindings/index.ts"
import { commandPaletteState } from "../../palette/index.ts"

/** Opens the field that finds everything. */
export function SearchItem() {
  const t = useTranslations("Navigation.sidebar")
  return (
    <SivoSidebar.MenuItem>
      <SivoSidebar.MenuButton
        icon={IconMagnifier}
        detail={<SivoKeybindingLabel keybinding={appCommands.commandPalette} />}
        onClick={() => commandPaletteState.setOpen(true)}
      >
        {t("search")}
      </SivoSidebar.MenuButton>
    </SivoSidebar.MenuItem>
  )
}
