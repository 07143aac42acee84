import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { useSivoHandleKeybinding, useWindowCommandActions } from "./commandHooks.ts"

/** Closes and reloads the window on command. Stands once in a page that has one. */
export function WindowCommands() {
  const actions = useWindowCommandActions()
  const enabled = actions !== null
  useSivoHandleKeybinding({
    keybinding: appCommands.closeWindow,
    enabled,
    handler: () => actions?.close()
  })
  useSivoHandleKeybinding({
    keybinding: appCommands.reload,
    enabled,
    handler: () => actions?.reload(false)
  })
  useSivoHandleKeybinding({
    keybinding: appCommands.forceReload,
    enabled,
    handler: () => actions?.reload(true)
  })
  return null
}
