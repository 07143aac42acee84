/*
 * Changes the font size by two routes that end in `changeFontSize`. The app's commands reach it
 * through handlers tied to the boundary element, with whatever keys they have. The terminal's own
 * zoom keys reach it through the returned function, which acts only while the matching app command
 * still has its usual keys. The size is written to the module's settings, not to one terminal.
 */
import type { RefObject } from "react"
import {
  boundedCommands,
  resolveSivoKeybinding,
  type SivoKeybinding
} from "#shared/desktop/keybindings/index.ts"
import {
  decodeOskaModuleSettings,
  soundSettings,
  terminalModule
} from "#shared/desktop/modules/index.ts"
import { terminalFontSizes } from "#shared/desktop/terminal/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import {
  useCommandBindingSources,
  useSivoHandleKeybinding
} from "../../../base/keybindings/index.ts"
import { oskaModuleSettingsStore } from "../../dock/index.ts"
import type { ZoomCommand } from "../keys/TerminalKeybinding.ts"

/** The same commands as the app lists them, where people give them other keys. */
const appCommandOf: Readonly<Record<ZoomCommand, SivoKeybinding>> = {
  "increase-font-size": boundedCommands.increaseTerminalFontSize,
  "decrease-font-size": boundedCommands.decreaseTerminalFontSize,
  "reset-font-size": boundedCommands.resetTerminalFontSize
}

/** Gives what the terminal's own keys run: false where the user has chosen others. */
export function useFontSizeCommands(
  boundaryRef: RefObject<HTMLElement | null>
): (command: ZoomCommand) => boolean {
  const { keymap } = useCommandBindingSources()
  const enabled = true
  useSivoHandleKeybinding({
    keybinding: appCommandOf["increase-font-size"],
    enabled,
    boundaryRef,
    handler: () => changeFontSize("increase-font-size")
  })
  useSivoHandleKeybinding({
    keybinding: appCommandOf["decrease-font-size"],
    enabled,
    boundaryRef,
    handler: () => changeFontSize("decrease-font-size")
  })
  useSivoHandleKeybinding({
    keybinding: appCommandOf["reset-font-size"],
    enabled,
    boundaryRef,
    handler: () => changeFontSize("reset-font-size")
  })
  // In `registerKeymap` a false from `run` means that the key did nothing here: it is then offered
  // to the app's commands and not swallowed.
  return useSivoStableCallback((command) => {
    const definition = appCommandOf[command]
    const { platform } = keymap
    const usual = resolveSivoKeybinding(definition, { environment: "desktop", platform })
    // Compared as JSON because two arrays with equal content are still different objects. Order
    // counts too: the same bindings in another order pass for the user's own.
    const hasUsualKeys =
      JSON.stringify(keymap.resolve(definition)?.bindings) === JSON.stringify(usual.bindings)
    if (hasUsualKeys) changeFontSize(command)
    return hasUsualKeys
  })
}

/** For all terminals, and for the next ones. */
function changeFontSize(command: ZoomCommand): void {
  const { id } = terminalModule
  // Read anew on each call, so that repeated presses build on the size last stored.
  const stored = oskaModuleSettingsStore.get(id)
  const { usual, smallest, largest } = terminalFontSizes
  const { fontSize } = decodeOskaModuleSettings(terminalModule, stored)
  // All three results are computed and the command picks one. At the largest size, one more
  // increase gives the same size again, and likewise at the smallest.
  const next = {
    "increase-font-size": Math.min(largest, fontSize + 1),
    "decrease-font-size": Math.max(smallest, fontSize - 1),
    "reset-font-size": usual
  }[command]
  // The new size comes after the spread, or the stored one would overwrite it. The spread carries
  // the module's other settings along.
  oskaModuleSettingsStore.set(id, { ...soundSettings(terminalModule, stored), fontSize: next })
}
