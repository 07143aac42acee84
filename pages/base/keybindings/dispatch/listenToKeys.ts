import type { CommandBindingSources } from "../KeybindingsContext.ts"
import { findSivoFocusedKeybindingBoundaries } from "./boundaryMarks.ts"
import type { CommandHandlers } from "./CommandHandlers.ts"
import { findSivoKeybindingsForKeystroke } from "./findSivoKeybindingsForKeystroke.ts"
import { isTextInput } from "./isTextInput.ts"
import { resolveSivoKeybindingKeys } from "./resolveSivoKeybindingKeys.ts"

/**
 * Runs commands for the keys that the page's own parts have left alone. Gives the function that ends
 * it.
 */
export function listenToKeys(
  handlers: CommandHandlers,
  sources: () => CommandBindingSources
): () => void {
  const hear = (event: KeyboardEvent): void => {
    // Keys that compose a character belong to it.
    if (event.defaultPrevented || event.isComposing) return
    const { keymap, layout } = sources()
    const focused = document.activeElement
    const boundaries = findSivoFocusedKeybindingBoundaries(focused)
    const commands = handlers.commands()
    const keys = resolveSivoKeybindingKeys(commands, keymap, {
      inTextInput: isTextInput(focused),
      boundaries
    })
    const found = findSivoKeybindingsForKeystroke(keys, boundaries, event, keymap.platform, layout)
    const candidates = found.flatMap((id) => commands.find((command) => command.id === id) ?? [])
    const [command] = handlers.filterActive(candidates, boundaries)
    if (!command) return
    event.preventDefault()
    if (event.repeat && !command.repeatWhileHeld) return
    handlers.run(command.id, boundaries, "keyboard")
  }
  window.addEventListener("keydown", hear)
  return () => window.removeEventListener("keydown", hear)
}
