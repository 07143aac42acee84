/** In the order in which the composer offers them behind "/". */
export const CHAT_INPUT_COMMAND_IDS = ["compact", "goal", "loop"] as const
export type CommandId = (typeof CHAT_INPUT_COMMAND_IDS)[number]

export type SlashCommandsSetting =
  | { readonly access: "hidden" | "unavailable" }
  | {
      readonly access: "write"
      readonly available: readonly CommandId[]
      readonly onRun: (commandId: string) => void
    }

/** Which commands can run here. */
export function getSlashCommandsSetting(
  run: Readonly<Partial<Record<CommandId, () => void>>>,
  hasCommands: boolean
): SlashCommandsSetting {
  if (!hasCommands) return { access: "hidden" }
  const available = CHAT_INPUT_COMMAND_IDS.filter((id) => run[id] !== undefined)
  if (available.length === 0) return { access: "unavailable" }
  return { access: "write", available, onRun: (id) => run[id as CommandId]?.() }
}

/** What follows a command: "" for one that stands alone. Null where the text is none. */
export function readCommandWords(id: CommandId, text: string): string | null {
  const match = new RegExp(`^/${id}(?:\\s+(.*))?$`, "is").exec(text.trim())
  return match ? (match[1]?.trim() ?? "") : null
}
