/*
 * Decides whether the start form of a run is shown and with which content. Before the start it
 * offers the default input; afterwards it shows only what the run reports.
 */
import type {
  WorkflowDefinition,
  WorkflowExecutionRecord,
  WorkflowExecutionState
} from "#shared/records/workflows/index.ts"
import type { WorkflowUserInputPart } from "./WorkflowHarnessPart.ts"

/** What a run starts with: a form, then what was filled in. */
export function getWorkflowInputPart({
  workflowDefinition: { inputSchema: schema, workflowVersionId },
  workflowDefaultInput,
  workflowStreamedExecutionState,
  workflowExecution
}: {
  readonly workflowDefinition: Pick<WorkflowDefinition, "inputSchema" | "workflowVersionId">
  readonly workflowDefaultInput?: unknown
  readonly workflowStreamedExecutionState: Pick<WorkflowExecutionState, "input"> | null
  /** Absent until the run has started. */
  readonly workflowExecution: WorkflowExecutionRecord | null | undefined
}): WorkflowUserInputPart | undefined {
  if (!schema) return undefined
  const content = workflowExecution ? workflowStreamedExecutionState?.input : workflowDefaultInput
  // Zero, false and an empty text still count as content.
  const isMissing = content === undefined || content === null
  // A run that has just started may not have reported its input yet. Nothing is shown then, rather
  // than the default as if it had been submitted. Before the start, a missing default still leaves
  // an empty form.
  if (workflowExecution && isMissing) return undefined
  return {
    type: "user_input",
    schema,
    ...(!isMissing && { content }),
    inputValidated: !!workflowExecution,
    target: { type: "workflow-start", workflowVersionId }
  }
}
