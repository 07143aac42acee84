import { useState } from "react"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { useDesktop } from "../../base/desktop-api/index.ts"
import { useSivoHandleKeybinding } from "../../base/keybindings/index.ts"
import { ipc } from "../../base/rpc/index.ts"
import { OpenFindBar } from "./OpenFindBar.tsx"

/**
 * Finds text in what the window shows, or in the web app that has the focus. The bar comes with the page: who
 * presses its keys types on at once.
 */
export function WindowFindBar() {
  const { isDesktop } = useDesktop()
  const [isOpen, setIsOpen] = useState(false)
  useSivoHandleKeybinding({
    keybinding: appCommands.findInPage,
    enabled: isDesktop,
    handler() {
      setIsOpen(true)
      void ipc.command("findBar.open").catch(() => {})
    }
  })
  return isOpen ? <OpenFindBar onClose={() => setIsOpen(false)} /> : null
}
