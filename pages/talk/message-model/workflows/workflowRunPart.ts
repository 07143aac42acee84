/*
 * Gives one shape, the workflow part, to the three ways in which a run can stand in an answer: a
 * tool call, a callback or an older chunk. getWorkflowRunPart prefers a readable tool call and
 * looks at older chunks only without one; callbacks have their own entry and are not looked at
 * there. Only a part made from a tool call carries that call, the others hold null in its place.
 */
import { z } from "zod"
import type { ChatMessage, ChunkOf, ContentChunk } from "#shared/records/chat/index.ts"
import type { WorkflowRunPart } from "../MessagePart.ts"
import { readDelegateExecution } from "./getPendingHarnessDelegateExecution.ts"
import { getWorkflowToolCall, type WorkflowToolCall } from "./getWorkflowToolCall.ts"
import {
  getRequestedWorkflowFromLegacyExecuteToolChunk,
  legacyExecuteToolType
} from "./requestedWorkflow.ts"

/** The workflow that an answer runs, as a part of it. Null when it runs none. */
export function getWorkflowRunPart(
  message: Pick<ChatMessage, "contentChunks">
): WorkflowRunPart | null {
  const call = getWorkflowToolCall(message)
  if (call) return toolCallToWorkflowPart(call)
  // Chunks of other kinds map to undefined, so the last truthy entry is the last older chunk that
  // names a workflow.
  return message.contentChunks?.map(legacyChunkToWorkflowPart).findLast((part) => part) ?? null
}

export function toolCallToWorkflowPart(workflowToolCall: WorkflowToolCall): WorkflowRunPart {
  // Without an input the field workflowDefaultInput is absent, not undefined.
  const { workflowVersionId, input } = workflowToolCall.publicArguments
  return {
    type: "workflow",
    workflowVersionId,
    workflowToolCall,
    ...(input && { workflowDefaultInput: input })
  }
}

/** A run that the assistant waits for. Nothing for all other callbacks. */
export function callbackToWorkflowPart({
  callbackName,
  input
}: ChunkOf<"task_callback">): WorkflowRunPart | undefined {
  if (callbackName !== "delegate_workflow_execution") return undefined
  const delegateExecution = readDelegateExecution(input)
  if (!delegateExecution) return undefined
  const { workflowVersionId } = delegateExecution
  return { type: "workflow", workflowVersionId, workflowToolCall: null, delegateExecution }
}

const legacyChunk = z.object({
  type: z.literal(legacyExecuteToolType),
  toolCallName: z.string(),
  arguments: z.object({ type: z.string(), value: z.unknown() })
})

/** What an older answer asks for, where that is a workflow. */
export function legacyChunkToWorkflowPart(chunk: ContentChunk): WorkflowRunPart | undefined {
  // An ordinary chunk fails the parse without throwing, which leaves data undefined and ends in
  // undefined.
  const { data } = legacyChunk.safeParse(chunk)
  const workflow = data && getRequestedWorkflowFromLegacyExecuteToolChunk(data)
  if (!workflow) return undefined
  const { workflowVersionId } = workflow
  return { type: "workflow", workflowVersionId, workflowToolCall: null }
}
