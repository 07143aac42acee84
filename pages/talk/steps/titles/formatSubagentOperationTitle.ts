/*
 * Picks the title of an operation on subagents: one with the agent's name where there is a name
 * and a text for it, otherwise the general title of the tool.
 */
import type { HarnessStepOf } from "../HarnessStep.ts"
import type { TranslatedString } from "../TranslatedString.ts"
import { formatQualifiedOskaToolTitle } from "./oskaToolTitles.ts"

const NAMED_SUBAGENT_TOOL_TITLE_KEYS = {
  spawn: "named_subagent_spawn",
  send: "named_subagent_send",
  read: "named_subagent_read",
  stop: "named_subagent_stop"
} as const

export function formatSubagentOperationTitle({
  agentName,
  operation,
  state
}: HarnessStepOf<"subagent_operation">): TranslatedString | undefined {
  // Undefined and null part ways here: undefined looks under "agents.", as in "agents.list", null
  // under "subagent.", as in "subagent.spawn".
  if (agentName === undefined) return formatQualifiedOskaToolTitle(`agents.${operation}`, state)
  const isKnown = Object.hasOwn(NAMED_SUBAGENT_TOOL_TITLE_KEYS, operation)
  if (agentName === null || !isKnown) {
    return formatQualifiedOskaToolTitle(`subagent.${operation}`, state)
  }
  const key =
    NAMED_SUBAGENT_TOOL_TITLE_KEYS[operation as keyof typeof NAMED_SUBAGENT_TOOL_TITLE_KEYS]
  return (t) => t(`Code.session.thread.tool_call.${key}`, { name: agentName, state })
}
