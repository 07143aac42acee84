import type { SivoKeybinding } from "../keybinding.ts"
import type { SivoKeybindingCatalogue } from "../resolveKeybinding.ts"
import {
  creationCommands,
  dictationCommands,
  pageCommands,
  panelCommands,
  placeCommands,
  themeCommands
} from "./appCommands.ts"
import { boundedCommands, paletteCommands, spreadsheetCommands } from "./boundedCommands.ts"
import { focusedSessionCommands, sessionMenuCommands } from "./sessionCommands.ts"

/** The commands of the pages, in the order in which settings and palette list them. */
export const SHARED_COMMANDS: readonly SivoKeybinding[] = [
  pageCommands,
  sessionMenuCommands,
  focusedSessionCommands,
  placeCommands,
  boundedCommands,
  dictationCommands,
  creationCommands,
  spreadsheetCommands,
  themeCommands,
  paletteCommands,
  panelCommands
].flatMap((group) => Object.values<SivoKeybinding>(group))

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
