import type { SivoKeybinding } from "../keybinding.ts"
import type { SivoKeybindingCatalogue } from "../resolveKeybinding.ts"
import { appCommands } from "./appCommands.ts"
import { boundedCommands, paletteCommands } from "./boundedCommands.ts"
import { focusedSessionCommands } from "./sessionCommands.ts"

/** The commands of the pages, in the order in which settings and palette list them. */
export const SHARED_COMMANDS: readonly SivoKeybinding[] = listCommands()

/**
 * What is done to a session comes before the ways to other places, and the commands of regions before
 * those of tabs and panels.
 */
function listCommands(): readonly SivoKeybinding[] {
  const commands = Object.values(appCommands)
  const places = commands.indexOf(appCommands.toggleSidebar)
  const middle = commands.indexOf(appCommands.followSystemTheme)
  return [
    ...commands.slice(0, places),
    ...Object.values(focusedSessionCommands),
    ...commands.slice(places, middle),
    ...Object.values(boundedCommands),
    appCommands.followSystemTheme,
    ...Object.values(paletteCommands),
    ...commands.slice(middle + 1)
  ]
}

/** Makes a catalogue of a list. A later definition of an id takes the earlier one's place. */
export function composeSivoKeybindings(commands: readonly SivoKeybinding[]): {
  readonly keybindings: SivoKeybindingCatalogue
  readonly duplicateIds: readonly string[]
} {
  const keybindings = new Map<string, SivoKeybinding>()
  const duplicateIds = new Set<string>()
  for (const command of commands) {
    if (keybindings.has(command.id)) duplicateIds.add(command.id)
    keybindings.set(command.id, command)
  }
  return { keybindings, duplicateIds: [...duplicateIds] }
}
