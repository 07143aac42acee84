import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import type { ChatMessage, ContentChunk, TaskCallbackAnswer } from "#shared/records/chat/index.ts"
import {
  getPendingTaskCallbackChunks,
  type TaskCallbackChunk
} from "#shared/records/task-callbacks/index.ts"
import { chatHasChanged } from "../chats/ChatRefusal.ts"

/** What somebody answered to one callback. */
export interface GivenAnswer {
  readonly callback: TaskCallbackChunk
  readonly value: unknown
  readonly rememberScope?: string | undefined
}

/** Takes the answers that a message waits for. Null when it has them: a request may come twice. */
export function takeCallbackAnswers(
  { contentChunks }: Pick<ChatMessage, "contentChunks">,
  answers: readonly TaskCallbackAnswer[]
): { readonly contentChunks: ContentChunk[]; readonly given: readonly GivenAnswer[] } | null {
  const chunks = contentChunks ?? []
  const given = answers.map(({ callbackId, result: value, rememberScope }): GivenAnswer => {
    const callback = chunks.find(
      (chunk) => chunk.type === "task_callback" && chunk.callbackId === callbackId
    )
    if (callback?.type !== "task_callback") throw chatHasChanged()
    return { callback, value, rememberScope }
  })
  const isKnown = ({ callback: { result }, value }: GivenAnswer): boolean =>
    result.status === "submitted" && isEqual(result.value, value)
  if (given.every(isKnown)) return null

  const answered = new Map(given.map(({ callback, value }) => [callback.callbackId, value]))
  const pending = getPendingTaskCallbackChunks(chunks)
  const isComplete =
    pending.length === answered.size && pending.every(({ callbackId }) => answered.has(callbackId))
  // Another window was first, or half of the answers are missing.
  if (!isComplete) throw chatHasChanged()
  return { given, contentChunks: chunks.map((chunk) => withAnswer(chunk, answered)) }
}

/** The call that a callback has asked for does not wait any more either. */
function withAnswer(chunk: ContentChunk, answered: ReadonlyMap<string, unknown>): ContentChunk {
  if (chunk.type === "tool_call") {
    const { confirmationStatus: _, ...call } = chunk
    return call
  }
  if (chunk.type !== "task_callback" || !answered.has(chunk.callbackId)) return chunk
  return { ...chunk, result: { status: "submitted", value: answered.get(chunk.callbackId) } }
}
