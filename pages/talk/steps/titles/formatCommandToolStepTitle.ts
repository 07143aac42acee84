import type { HarnessStepOf } from "../HarnessStep.ts"
import type { TranslatedString } from "../TranslatedString.ts"
import { joinLines } from "./joinLines.ts"

/** In characters. Of a longer command, the agent's own words say more. */
const LONGEST_COMMAND = 60

const stateKeys = {
  pending: "running",
  running: "running",
  done: "success",
  failed: "failed",
  interrupted: "failed"
} as const

/** The command as the title names it. */
export function getNamedCommand({
  command,
  description,
  displayCommand
}: HarnessStepOf<"command_tool">): string {
  const named = joinLines((displayCommand || command).trim())
  return description && named.length > LONGEST_COMMAND ? "" : named
}

export function formatCommandToolStepTitle(step: HarnessStepOf<"command_tool">): TranslatedString {
  const { description, state } = step
  const command = getNamedCommand(step)
  if (command) return (t) => t("Chat.step.command", { state, command })
  return description || ((t) => t(`Chat.command_tool_call.${stateKeys[state]}`))
}
