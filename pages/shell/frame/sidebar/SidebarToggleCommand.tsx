import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { useSivoSidebar } from "../../../base/design-system/index.ts"
import { useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"

/** Opens and closes the sidebar by its keys while it is there. */
export function SidebarToggleCommand() {
  const { toggleSidebar } = useSivoSidebar({ required: true })
  useSivoHandleKeybinding({
    keybinding: appCommands.toggleSidebar,
    enabled: true,
    handler: toggleSidebar
  })
  return null
}
