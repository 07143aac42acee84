import { appCommands } from "#shared/keybindings/index.ts"
import { useSivoSidebar } from "../../design-system/index.ts"
import { useSivoHandleKeybinding } from "../../keybindings/index.ts"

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
