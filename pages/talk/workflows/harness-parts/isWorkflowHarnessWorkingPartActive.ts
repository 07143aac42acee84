import type { HarnessStep } from "../../steps/index.ts"
import { isPendingPartInChatInput } from "./inputSchemas.ts"
import type { WorkflowHarnessPart } from "./WorkflowHarnessPart.ts"

/** Whether a group of steps still goes on, or waits for leave. */
export function isWorkflowHarnessWorkingPartActive({
  isExecutionActive,
  isLastDisplayedPart,
  parts,
  steps
}: {
  readonly isExecutionActive: boolean
  readonly isLastDisplayedPart: boolean
  /** All of the run, also what is not displayed. */
  readonly parts: readonly WorkflowHarnessPart[]
  /** Of the group. */
  readonly steps: readonly HarnessStep[]
}): boolean {
  if (!isExecutionActive) return false
  const last = parts.at(-1)
  const isAsking = last?.type === "user_input" && isPendingPartInChatInput(last)
  return (
    (isLastDisplayedPart && !isAsking) ||
    steps.some(({ state }) => state === "pending" || state === "running")
  )
}
