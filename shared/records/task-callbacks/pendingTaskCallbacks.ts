import type { ChatMessage, ChunkOf, ContentChunk } from "../chat/index.ts"
import { normalizeAskUserQuestions } from "./normalizeAskUserQuestions.ts"

/** A place at which an answer stops until the user or the app has answered. */
export type TaskCallbackChunk = ChunkOf<"task_callback">

/** Chats and coding sessions have other chunks, and the same callbacks. */
export const isTaskCallbackChunk = (chunk: { readonly type: string }): chunk is TaskCallbackChunk =>
  chunk.type === "task_callback"

export const isPendingTaskCallbackChunk = (chunk: {
  readonly type: string
}): chunk is TaskCallbackChunk => isTaskCallbackChunk(chunk) && chunk.result.status === "pending"

export const getPendingTaskCallbackChunks = (
  contentChunks: readonly { readonly type: string }[]
): TaskCallbackChunk[] => contentChunks.filter(isPendingTaskCallbackChunk)

/** Whether the message waits for something that can be shown: a question without words is none. */
export function messageHasPendingTaskCallbacks(
  message: Pick<ChatMessage, "contentChunks"> | undefined
): boolean {
  return getPendingTaskCallbackChunks(message?.contentChunks ?? []).some(
    ({ callbackName, input }) =>
      callbackName !== "ask_user_question" ||
      normalizeAskUserQuestions(input["questions"]).length > 0
  )
}

/** Whether the message has stopped, and all of these callbacks still wait. */
export function messageAwaitsTaskCallbackResults(
  message: Pick<ChatMessage, "contentChunks" | "generationStatus"> | undefined,
  callbackIds: readonly string[]
): boolean {
  // An answer that waits has ended well, as far as it came.
  if (message?.generationStatus !== "success") return false
  const pending = getPendingTaskCallbackChunks(message.contentChunks ?? [])
  const ids = new Set(pending.map(({ callbackId }) => callbackId))
  return callbackIds.every((id) => ids.has(id))
}

/** Gives up whatever the message waits for, and the question whether its calls are allowed. */
export function cancelPendingTaskCallbackChunks(
  contentChunks: readonly ContentChunk[] | null | undefined
): ContentChunk[] | null {
  if (!contentChunks) return null
  const calls = new Set(
    getPendingTaskCallbackChunks(contentChunks).map((chunk) =>
      chunk.callbackName === "ask_user_confirmation" ? chunk.input["taskCallId"] : undefined
    )
  )
  return contentChunks.map((chunk): ContentChunk => {
    if (isPendingTaskCallbackChunk(chunk)) return { ...chunk, result: { status: "canceled" } }
    if (chunk.type !== "tool_call" || !calls.has(chunk.id)) return chunk
    const { confirmationStatus, ...call } = chunk
    return confirmationStatus === "pending" ? call : chunk
  })
}
