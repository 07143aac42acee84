import { useEffect } from "react"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { useSivoSidebar } from "../../../base/design-system/index.ts"
import { useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"
import { onNewChatStarted } from "../../../parts/chat-lists/index.ts"

/** Opens and closes the sidebar by its keys while it is there. Where it lies over the page, a new chat closes it. */
export function SidebarToggleCommand() {
  const { setOpenMobile, toggleSidebar } = useSivoSidebar({ required: true })
  useSivoHandleKeybinding({
    keybinding: appCommands.toggleSidebar,
    enabled: true,
    handler: toggleSidebar
  })
  useEffect(() => onNewChatStarted(() => setOpenMobile(false)), [setOpenMobile])
  return null
}
