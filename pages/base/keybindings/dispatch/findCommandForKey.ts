/*
 * Narrows the registered commands to one: first the keys that each still has with the present
 * focus, then the commands whose keys match the event, then those with a handler that can run.
 */
import type { SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import type { CommandBindingSources } from "../KeybindingsContext.ts"
import type { FocusedBoundary } from "./boundaryMarks.ts"
import type { CommandHandlers } from "./CommandHandlers.ts"
import { findSivoKeybindingsForKeystroke } from "./findSivoKeybindingsForKeystroke.ts"
import { isTextInput } from "./isTextInput.ts"
import type { KeyEvent } from "./keystrokeOf.ts"
import { resolveSivoKeybindingKeys } from "./resolveSivoKeybindingKeys.ts"

/** The command that a key press would run from where the focus is, if there is one. */
export function findCommandForKey(
  handlers: CommandHandlers,
  { keymap, layout }: CommandBindingSources,
  boundaries: readonly FocusedBoundary[],
  event: KeyEvent
): SivoKeybinding | undefined {
  const commands = handlers.commands()
  const keys = resolveSivoKeybindingKeys(commands, keymap, {
    inTextInput: isTextInput(document.activeElement),
    boundaries
  })
  const found = findSivoKeybindingsForKeystroke(keys, boundaries, event, keymap.platform, layout)
  const candidates = found.flatMap((id) => commands.find((command) => command.id === id) ?? [])
  // The matches come in order of precedence and filtering keeps it, so a command that nobody can
  // do now gives way to the next.
  return handlers.filterActive(candidates, boundaries)[0]
}
