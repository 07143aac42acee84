import {
  serializeCustomElementPayloadToMarkdownTag,
  type ChunkOf,
  type ContentChunk
} from "#shared/records/chat/index.ts"
import { joinNeighbours } from "./joinNeighbours.ts"
import { createKeepSame } from "./keepSame.ts"
import type { MessagePart, WorkingStep } from "./MessagePart.ts"
import { findWorkflowToolCall, readWorkflowToolCall } from "./workflows/getWorkflowToolCall.ts"
import {
  callbackToWorkflowPart,
  legacyChunkToWorkflowPart,
  toolCallToWorkflowPart
} from "./workflows/workflowRunPart.ts"
import { toolCallChunkToWorkingStepPart } from "./working-steps/toolCallChunkToWorkingStepPart.ts"

const keepSamePart = createKeepSame()
const keepSameStep = createKeepSame()

/**
 * The parts that an answer is drawn from. Chunks that are the same objects as last time give the same
 * part objects, so that a streamed piece draws only the part that it belongs to.
 */
export function processAssistantMessageChunks({
  contentChunks,
  locale = "en"
}: {
  readonly contentChunks: readonly ContentChunk[]
  /** Chooses the language of what the service says of its tools. */
  readonly locale?: string | undefined
}): readonly MessagePart[] {
  const workflowCall = findWorkflowToolCall(contentChunks)
  const parts = contentChunks.flatMap((chunk, index) => {
    const run = workflowCall === chunk ? readWorkflowToolCall(workflowCall) : null
    const part = run
      ? toolCallToWorkflowPart(run)
      : chunk.type === "mcp_app_resource"
        ? toAppPart(chunk, contentChunks)
        : toPart(chunk, index, locale)
    return part ? [keepSamePart(chunk, part)] : []
  })
  return joinNeighbours(parts)
}

/** Nothing for what is shown elsewhere, such as a source, and for what this version does not know. */
function toPart(chunk: ContentChunk, index: number, locale: string): MessagePart | undefined {
  switch (chunk.type) {
    case "text":
      return chunk._context?.type === "reasoning"
        ? toStepPart(chunk, toReasoningStep(chunk, index))
        : toTextPart(chunk.text, index)
    case "reference":
      return toTextPart(toCitationTag(chunk, index), index)
    case "inline_tag":
      return toTextPart(chunk.label, index)
    case "tool_call":
      return toToolCallPart(chunk, locale)
    case "compaction":
      return toStepPart(chunk, toCompactionStep(chunk))
    case "file_url":
      return { type: "files", files: [chunk] }
    case "task_callback":
      return callbackToWorkflowPart(chunk) ?? chunk
    case "canva":
    case "draft_canva":
    case "skill_change_proposal":
    case "plugin_change_proposal":
    case "scheduled_task":
    case "generated_image":
      return chunk
    default:
      return legacyChunkToWorkflowPart(chunk)
  }
}

/** Nothing while the call that it shows is not there. */
function toAppPart(
  { type, toolCallId, uri, integrationId, provider }: ChunkOf<"mcp_app_resource">,
  chunks: readonly ContentChunk[]
): MessagePart | undefined {
  const toolCall = chunks.find(
    (chunk): chunk is ChunkOf<"tool_call"> => chunk.type === "tool_call" && chunk.id === toolCallId
  )
  return toolCall && { type, uri, integrationId, toolCall, ...(provider && { provider }) }
}

const toTextPart = (text: string, index: number): MessagePart => ({
  type: "text",
  id: `text:${index}`,
  text
})

/** Drawn by the "ragReference" component of the markdown. */
const toCitationTag = ({ referenceIds }: ChunkOf<"reference">, contentChunkIndex: number): string =>
  serializeCustomElementPayloadToMarkdownTag({
    type: "rag-reference",
    attributes: { contentChunkIndex, referenceIds: referenceIds.map(String) }
  })

function toToolCallPart(toolCall: ChunkOf<"tool_call">, locale: string): MessagePart | undefined {
  // The call that made it tells of it.
  if (toolCall.parent) return undefined
  if (toolCall.confirmationStatus === "pending") {
    return { type: "tool_call_confirmation_step", toolCalls: [toolCall] }
  }
  const [step] = toolCallChunkToWorkingStepPart(toolCall, locale).steps
  return step && toStepPart(toolCall, step)
}

const toStepPart = (chunk: ContentChunk, step: WorkingStep): MessagePart => ({
  type: "working_step",
  steps: [keepSameStep(chunk, step)]
})

function toReasoningStep({ text, _context }: ChunkOf<"text">, index: number): WorkingStep {
  const { startTime, endTime, isLast } = _context ?? {}
  return {
    id: `reasoning:${index}`,
    type: "reasoning",
    name: "reasoning",
    content: text,
    isDone: isLast === true || endTime !== undefined,
    startTime,
    endTime
  }
}

const toCompactionStep = (chunk: ChunkOf<"compaction">): WorkingStep => ({
  id: chunk.id,
  type: "compaction",
  name: "compaction",
  isDone: chunk.status !== "running",
  success: chunk.status === "running" ? undefined : chunk.status === "completed",
  startTime: chunk.startTime,
  endTime: chunk.endTime
})
