import { isRecord, type JsonSchema } from "#shared/helpers/json-schema/index.ts"
import type { WorkflowStep, WorkflowStepOf } from "#shared/records/workflows/index.ts"
import type { WorkflowAnswerTarget } from "./WorkflowHarnessPart.ts"

/** How a run's question about one tool call stands. */
export interface WorkflowToolConfirmation {
  readonly executionId: string
  /** The id of the step that asks. */
  readonly taskId: string
  readonly status: "pending" | "allowed" | "denied"
}

/** By tool call. */
export type ToolConfirmationMap = ReadonlyMap<string, WorkflowToolConfirmation>

/** The last question about a call counts. What nobody answered is no question any more. */
export function buildToolConfirmationMap(
  steps: readonly WorkflowStep[],
  executionId: string
): ToolConfirmationMap {
  const confirmations = new Map<string, WorkflowToolConfirmation>()
  for (const step of steps) {
    if (step.type !== "wait_for_input") continue
    const toolCallId = getToolCallIdFromWaitForInput(step)
    const status = getStatus(step)
    if (toolCallId === null || !status) continue
    confirmations.set(toolCallId, { executionId, taskId: step.id, status })
  }
  return confirmations
}

/** Where an answer to the question goes. Nothing when it has one. */
export const toPendingConfirmation = ({
  executionId,
  taskId,
  status
}: WorkflowToolConfirmation): WorkflowAnswerTarget | undefined =>
  status === "pending" ? { type: "workflow-user-input", executionId, taskId } : undefined

export const isWorkflowConfirmationSchema = ({ title }: JsonSchema): boolean =>
  title === "ToolCallConfirmation"

/** The call that the step asks about; null when it asks for anything else. */
export function getToolCallIdFromWaitForInput({
  result
}: Pick<WorkflowStepOf<"wait_for_input">, "result">): string | null {
  if (!result || !isWorkflowConfirmationSchema(result.input_schema)) return null
  const { $metadata } = result.input_schema
  const toolCallId = isRecord($metadata) ? $metadata["toolCallId"] : undefined
  return typeof toolCallId === "string" ? toolCallId : null
}

function getStatus({
  status,
  result
}: WorkflowStepOf<"wait_for_input">): WorkflowToolConfirmation["status"] | null {
  if (status === "running") return "pending"
  const input = result?.input
  if (status !== "success" || input === undefined || input === null) return null
  return isRecord(input) && input["confirmation"] === "deny" ? "denied" : "allowed"
}
