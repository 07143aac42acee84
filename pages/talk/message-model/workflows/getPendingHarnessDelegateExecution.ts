/*
 * Searches an answer from its end for a workflow callback that still waits, then narrows the
 * unknown input of that callback to the two ids of the run.
 */
import type { ChatMessage } from "#shared/records/chat/index.ts"

export interface DelegateExecution {
  readonly workflowVersionId: string
  readonly executionId: string
}

/** The run of a workflow that an answer waits for. */
export function getPendingHarnessDelegateExecution({
  contentChunks
}: Pick<ChatMessage, "contentChunks">): DelegateExecution | undefined {
  const callback = contentChunks?.findLast(
    (chunk) =>
      chunk.type === "task_callback" &&
      chunk.callbackName === "delegate_workflow_execution" &&
      chunk.result.status === "pending"
  )
  return callback?.type === "task_callback" ? readDelegateExecution(callback.input) : undefined
}

/** What the callback says of the run. */
export function readDelegateExecution(input: unknown): DelegateExecution | undefined {
  const { workflowVersionId, executionId } = (input ?? {}) as Partial<Record<string, unknown>>
  // Null, a missing id or an id that is a number gives undefined, so a pending callback with such
  // input counts as no pending run.
  return typeof workflowVersionId === "string" && typeof executionId === "string"
    ? { workflowVersionId, executionId }
    : undefined
}
