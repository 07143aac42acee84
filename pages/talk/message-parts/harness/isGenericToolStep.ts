import type { HarnessStep } from "../../steps/index.ts"

const genericKinds = new Set<HarnessStep["kind"]>([
  "scheduled_task_action",
  "scratchpad",
  "search_tool_functions",
  "generic_action",
  "search_library",
  "open_library_result"
])

/** Whether a step is told of as the use of some tool, and not by what it did. */
export function isGenericToolStep(step: HarnessStep): boolean {
  if (genericKinds.has(step.kind)) return true
  if (step.kind === "tool_call") return !step.connector && !step.plugin && !isProgressId(step.id)
  return (
    (step.kind === "process_operation" || step.kind === "subagent_operation") &&
    !isProgressId(step.id)
  )
}

/** Of a step that only reports how far another one is. */
const isProgressId = (id: string): boolean => id.startsWith("progress:")
