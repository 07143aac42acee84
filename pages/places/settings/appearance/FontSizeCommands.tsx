/*
 * Binds three app commands to the stored font size and renders nothing. Larger and smaller go
 * through changeBy with a step of 1 or -1, while reset removes the stored item instead of writing
 * a number.
 */
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { fontSizeStore, normalizeFontSize } from "#shared/desktop/shell/fontSize.ts"
import { getLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"

/** Changes the size of all texts on command. Stands once in the app. */
export function FontSizeCommands() {
  useSivoHandleKeybinding({
    keybinding: appCommands.increaseFontSize,
    enabled: true,
    handler: () => changeBy(1)
  })
  useSivoHandleKeybinding({
    keybinding: appCommands.decreaseFontSize,
    enabled: true,
    handler: () => changeBy(-1)
  })
  useSivoHandleKeybinding({
    keybinding: appCommands.resetFontSize,
    enabled: true,
    handler: () => getLocalSyncedStore(fontSizeStore).removeItem()
  })
  return null
}

function changeBy(step: number): void {
  // The update is given as a function, so it starts from the stored size at the moment of the
  // command, and normalizeFontSize has the last word on the sum.
  getLocalSyncedStore(fontSizeStore).setItem((fontSize) => normalizeFontSize(fontSize + step))
}
