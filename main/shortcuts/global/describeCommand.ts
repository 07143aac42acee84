import texts from "#shared/keybindings/en.json" with { type: "json" }
import { desktopCommands } from "../keymap/desktopCommands.ts"

const labels = new Map<string, unknown>(Object.entries(texts.Keybindings))

/** The command's name for people. */
export function describeCommand(commandId: string): string {
  const label = labels.get(desktopCommands.get(commandId)?.label ?? "")
  return typeof label === "string" ? label : commandId
}
