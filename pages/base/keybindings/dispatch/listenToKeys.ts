import type { CommandBindingSources } from "../KeybindingsContext.ts"
import { findSivoFocusedKeybindingBoundaries } from "./boundaryMarks.ts"
import type { CommandHandlers } from "./CommandHandlers.ts"
import { findCommandForKey } from "./findCommandForKey.ts"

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
    const boundaries = findSivoFocusedKeybindingBoundaries(document.activeElement)
    const command = findCommandForKey(handlers, sources(), boundaries, event)
    if (!command) return
    event.preventDefault()
    if (event.repeat && !command.repeatWhileHeld) return
    handlers.run(command.id, boundaries, "keyboard")
  }
  window.addEventListener("keydown", hear)
  return () => window.removeEventListener("keydown", hear)
}
