import type { ModuleCommandHost, ModuleCommandOutcome } from "../dock/index.ts"

export interface PasteCommand {
  readonly command: string
  readonly shell?: string | undefined
}

/** Opens a terminal with a command at its prompt, which the user runs or does not. */
export async function executePasteTerminalCommand(
  { command, shell }: PasteCommand,
  { panels }: Pick<ModuleCommandHost, "panels">
): Promise<ModuleCommandOutcome> {
  if (command.trim() === "") return { type: "unavailable" }
  const isOpen = panels.open({
    panelId: "terminal",
    instanceId: crypto.randomUUID(),
    input: { prefill: command, ...(shell !== undefined && { shell }) }
  })
  return { type: isOpen ? "completed" : "unavailable" }
}
