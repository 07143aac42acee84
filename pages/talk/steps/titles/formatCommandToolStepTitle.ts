import type { HarnessStepOf } from "../HarnessStep.ts"
import type { TranslatedString } from "../TranslatedString.ts"

const stateKeys = {
  pending: "running",
  running: "running",
  done: "success",
  failed: "failed",
  interrupted: "failed"
} as const

export function formatCommandToolStepTitle({
  description,
  displayCommand,
  command,
  state
}: HarnessStepOf<"command_tool">): TranslatedString {
  return (
    description ||
    displayCommand ||
    command ||
    ((t) => t(`Chat.command_tool_call.${stateKeys[state]}`))
  )
}
