/*
 * Gives a command's translated label as its description, and the plain id for a command that has
 * no label.
 */
import { translate, type MessageKey } from "../../../base/texts/index.ts"
import { desktopCommands } from "../keymap/desktopCommands.ts"

/** The command's name for people. */
export function describeCommand(commandId: string): string {
  const label = desktopCommands.get(commandId)?.label
  return label ? translate(`Keybindings.${label}` as MessageKey) : commandId
}
