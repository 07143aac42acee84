/*
 * Turns what is known of a run into the one status that a chat shows. The sources are asked in a
 * fixed order: the tool call's public result, whether there is a state at all, an input that the
 * composer can take, and last the status within the state. The functions keep nothing between
 * calls.
 */
import type {
  WorkflowDefinition,
  WorkflowExecutionState,
  WorkflowStep,
  WorkflowSteps
} from "#shared/records/workflows/index.ts"
import type { WorkflowToolCall } from "../../message-model/index.ts"
import { getChatBoxInputStep } from "./chatBoxInput.ts"

/** The status that a chat shows for a run. */
export type WorkflowDisplayStatus =
  | "waiting_for_input"
  | "in_progress"
  | "canceled"
  | "failed"
  | "done"

/**
 * Whatever is not "running" counts as finished, so a status that is new to this code does, too.
 */
export const isWorkflowExecutionFinished = ({ data }: WorkflowExecutionState): boolean =>
  data.status !== "running"

function getLastStepState({ steps, stepsById }: WorkflowSteps): WorkflowStep | undefined {
  // Ids without an entry are passed over: with steps a, b, c and entries for a and b alone, the
  // result is b.
  const id = steps.findLast((id) => stepsById[id])
  return id === undefined ? undefined : stepsById[id]
}

function mapExecutionStatus(state: WorkflowExecutionState): WorkflowDisplayStatus {
  switch (state.data.status) {
    case "running": {
      const last = getLastStepState(state)
      // Only the last step counts, so a wait that other steps have followed does not make the run
      // wait.
      const isWaiting = last?.type === "wait_for_input" && last.status === "running"
      return isWaiting ? "waiting_for_input" : "in_progress"
    }
    case "canceled":
      return "canceled"
    case "completed":
      return "done"
    default:
      return "failed"
  }
}

/** What the message says of a finished run counts before the run's stream has told it. */
export function getDisplayStatus(
  toolCall: WorkflowToolCall | null,
  { inputSchema }: Pick<WorkflowDefinition, "inputSchema">,
  executionId: string | null,
  state: WorkflowExecutionState | null | undefined
): WorkflowDisplayStatus {
  const result = toolCall && readStatus(toolCall.publicResult)
  // A missing status or "running" leaves the decision to the state. A final status that the table
  // lacks becomes "failed".
  if (result && result !== "running") return finalStatuses[result] ?? "failed"
  // Without a state the definition decides: a workflow with an input schema has a form to fill in
  // first.
  if (!state) return inputSchema ? "waiting_for_input" : "in_progress"
  if (hasPendingChatBoxWorkflowInput(state, executionId)) return "waiting_for_input"
  return mapExecutionStatus(state)
}

/** Whether the run waits for something that is typed in the composer. */
const hasPendingChatBoxWorkflowInput = (
  state: WorkflowExecutionState,
  executionId: string | null
): boolean => state.id === executionId && getChatBoxInputStep(state) !== null

const finalStatuses: Readonly<Record<string, WorkflowDisplayStatus>> = {
  completed: "done",
  canceled: "canceled"
}

function readStatus(publicResult: unknown): string | null {
  // The result is untyped, so null and a status that is not a string both read as null instead of
  // throwing.
  const { status } = (publicResult ?? {}) as { readonly status?: unknown }
  return typeof status === "string" ? status : null
}
