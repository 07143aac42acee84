import { useEffect, useState } from "react"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { createLateComponent } from "../../base/design-system/index.ts"
import { useDesktop } from "../../base/desktop-api/index.ts"
import { useSivoHandleKeybinding } from "../../base/keybindings/index.ts"
import { ipc } from "../../base/rpc/index.ts"

const OpenFindBar = createLateComponent(async () => (await import("./OpenFindBar.tsx")).OpenFindBar)

/** Finds text in what the window shows, or in the web app that has the focus. */
export function WindowFindBar() {
  const { isDesktop } = useDesktop()
  const [isOpen, setIsOpen] = useState(false)
  useEffect(() => {
    if (!isDesktop) return undefined
    // Before somebody asks for it: who presses its keys types on at once.
    const idle = requestIdleCallback(() => void OpenFindBar.preload().catch(() => {}))
    return () => cancelIdleCallback(idle)
  }, [isDesktop])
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
