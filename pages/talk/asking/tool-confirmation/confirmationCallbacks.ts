import type {
  ChatMessage,
  ChunkOf,
  ContentChunk,
  TaskCallbackAnswer
} from "#shared/records/chat/index.ts"
import type { PendingToolConfirmationItem, ToolConfirmationAnswer } from "./ToolConfirmation.ts"

/** A callback that asks to allow or deny one tool call. */
export type ConfirmationCallback = Extract<
  ChunkOf<"task_callback">,
  { callbackName: "ask_user_confirmation" }
>

export const isPendingConfirmation = (chunk: ContentChunk): chunk is ConfirmationCallback =>
  chunk.type === "task_callback" &&
  chunk.callbackName === "ask_user_confirmation" &&
  chunk.result.status === "pending"

/** Calls that wait by themselves. Where a callback asks for a call, it alone says whether that waits. */
export function getPlainPendingCalls(
  chunks: readonly ContentChunk[]
): readonly ChunkOf<"tool_call">[] {
  const asked = new Set(
    chunks.map((chunk) =>
      chunk.type === "task_callback" && chunk.callbackName === "ask_user_confirmation"
        ? chunk.input["taskCallId"]
        : undefined
    )
  )
  return chunks.filter(
    (chunk): chunk is ChunkOf<"tool_call"> =>
      chunk.type === "tool_call" && chunk.confirmationStatus === "pending" && !asked.has(chunk.id)
  )
}

export const asksForConfirmation = ({
  contentChunks
}: Pick<ChatMessage, "contentChunks">): boolean =>
  contentChunks !== null &&
  (contentChunks.some(isPendingConfirmation) || getPlainPendingCalls(contentChunks).length > 0)

/** What the service is told: the message's callbacks in their order, then calls without one. */
export function toCallbackResults(
  { contentChunks }: Pick<ChatMessage, "contentChunks">,
  items: readonly PendingToolConfirmationItem[],
  answers: readonly ToolConfirmationAnswer[]
): TaskCallbackAnswer[] {
  const byId = new Map(answers.map((answer) => [answer.id, answer]))
  const byCall = new Map(answers.map((answer) => [answer.toolCallId, answer]))
  const callbacks = (contentChunks ?? []).filter(isPendingConfirmation)
  const ids = new Set(callbacks.map(({ callbackId }) => callbackId))
  return [
    // A second callback for one call gets the answer of the first: the user was asked once.
    ...callbacks.map(({ callbackId, input }) =>
      toResult(callbackId, byId.get(callbackId) ?? byCall.get(input.taskCallId))
    ),
    ...items.filter(({ id }) => !ids.has(id)).map(({ id }) => toResult(id, byId.get(id)))
  ]
}

function toResult(
  callbackId: string,
  answer: ToolConfirmationAnswer | undefined
): TaskCallbackAnswer {
  if (!answer) throw new Error(`Missing tool confirmation answer for ${callbackId}`)
  const { confirmation, reason, rememberScope } = answer
  const common = { callbackId, callbackName: "ask_user_confirmation" }
  return confirmation === "deny"
    ? { ...common, result: { confirmation, ...(reason && { reason }) } }
    : { ...common, result: { confirmation }, ...(rememberScope && { rememberScope }) }
}
