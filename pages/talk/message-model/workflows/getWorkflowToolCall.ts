import type { ChatMessage, ChunkOf, ContentChunk } from "#shared/records/chat/index.ts"
import {
  workflowToolCallParameterSchema,
  type WorkflowToolCallParameters
} from "#shared/records/workflows/index.ts"

/** The call with which an answer runs a workflow. */
export type WorkflowToolCall = Omit<ChunkOf<"tool_call">, "publicArguments"> & {
  readonly publicArguments: WorkflowToolCallParameters
}

/** An answer runs one workflow: the last one that it names. */
export function getWorkflowToolCall(
  message: Pick<ChatMessage, "contentChunks"> | null | undefined
): WorkflowToolCall | null {
  const call = findWorkflowToolCall(message?.contentChunks ?? [])
  return call ? readWorkflowToolCall(call) : null
}

export const findWorkflowToolCall = (
  chunks: readonly ContentChunk[]
): ChunkOf<"tool_call"> | undefined =>
  chunks.findLast(
    (chunk): chunk is ChunkOf<"tool_call"> =>
      chunk.type === "tool_call" && chunk.toolType === "workflow"
  )

const readCalls = new WeakMap<ChunkOf<"tool_call">, WorkflowToolCall | null>()

/** Null when the call does not say which workflow it means. The same call gives the same object. */
export function readWorkflowToolCall(call: ChunkOf<"tool_call">): WorkflowToolCall | null {
  const known = readCalls.get(call)
  if (known !== undefined) return known
  const { data } = workflowToolCallParameterSchema.safeParse(call.publicArguments)
  const read = data ? { ...call, publicArguments: data } : null
  readCalls.set(call, read)
  return read
}
