import {
  getPendingTaskCallbackChunks,
  type OptimisticTaskCallbackResponse
} from "#shared/records/task-callbacks/index.ts"
import type { CallbackAnswer } from "#shared/service/code/callbacks.ts"
import type { SessionMessage } from "../session-records/index.ts"

/** What the user has answered to a question of the agent, until the service says so too. */
export type AnsweredCallback = OptimisticTaskCallbackResponse<CallbackAnswer>

/** The answers whose questions still wait as far as the service has told. */
export function keepUnacknowledged(
  answers: readonly AnsweredCallback[],
  messages: readonly SessionMessage[]
): readonly AnsweredCallback[] {
  if (answers.length === 0) return answers
  const pending = new Set(
    messages
      .flatMap(({ contentChunks }) => getPendingTaskCallbackChunks(contentChunks))
      .map(({ callbackId }) => callbackId)
  )
  const kept = answers.filter(({ callbackId }) => pending.has(callbackId))
  return kept.length === answers.length ? answers : kept
}
