/*
 * Chooses the one text that a workflow wants from the composer now, or null. Without an execution
 * that is the text that starts the run; with one it is the input of the step that waits.
 */
import type { WorkflowDefinition, WorkflowExecutionState } from "#shared/records/workflows/index.ts"
import {
  getChatBoxInputStep,
  getPendingChatInputWorkflowStart,
  parseWorkflowChatInputSchema,
  type WorkflowChatInput
} from "../run/chatBoxInput.ts"
import { isWorkflowExecutionFinished } from "../run/runStatus.ts"
import type { WorkflowAnswer } from "../run/WorkflowRunContext.ts"

/** Something that a workflow wants to read from the composer. */
export interface AskedChatInput extends WorkflowChatInput {
  /** Changes with the question. */
  readonly key: string
  /** The step that waits. Absent when the answer starts the run. */
  readonly step?: Pick<WorkflowAnswer, "taskId" | "schema">
}

export function getAskedChatInput(
  definition: WorkflowDefinition,
  executionId: string | null,
  state: WorkflowExecutionState | null
): AskedChatInput | null {
  if (executionId === null) {
    const start = getPendingChatInputWorkflowStart(definition)
    if (start?.type !== "chat-box") return null
    const { queryDescription, suggestions } = start
    return { key: "start", queryDescription, suggestions }
  }
  // Null as well while the state is unknown, so no question shows before it is there.
  const step = state && !isWorkflowExecutionFinished(state) ? getChatBoxInputStep(state) : null
  const schema = step?.result?.input_schema
  const input = schema && parseWorkflowChatInputSchema(schema)
  // The step's id is the key, so the next step that asks counts as a new question.
  return input ? { ...input, key: step.id, step: { taskId: step.id, schema } } : null
}
