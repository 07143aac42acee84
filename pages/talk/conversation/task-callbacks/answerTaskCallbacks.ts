import type { ChatMessage, TaskCallbackAnswer } from "#shared/records/chat/index.ts"
import { markTaskCallbacksSubmitted } from "./markTaskCallbacksSubmitted.ts"
import { unmarkTaskCallbacks } from "./unmarkTaskCallbacks.ts"

export interface AnswerTaskCallbacksOptions {
  readonly callbackResults: readonly TaskCallbackAnswer[]
  /** Changes the page's copy of the message that waits. */
  readonly change: (change: (message: ChatMessage) => ChatMessage) => void
  /** Tells whether the service has taken the answers. */
  readonly send: () => Promise<boolean>
  /** Comes before the questions are open again. */
  readonly onLost: () => void
}

/** Shows callbacks as answered while the answers are sent, and as open again when they got lost. */
export async function answerTaskCallbacks({
  callbackResults,
  change,
  send,
  onLost
}: AnswerTaskCallbacksOptions): Promise<boolean> {
  const submittedResultsByCallbackId = new Map(
    callbackResults.map(({ callbackId, result }) => [callbackId, result])
  )
  let asked: Pick<ChatMessage, "contentChunks" | "generationStatus"> | undefined
  change((message) => {
    const { contentChunks, generationStatus } = message
    asked = { contentChunks, generationStatus }
    return {
      ...message,
      generationStatus: "in-progress",
      contentChunks: markTaskCallbacksSubmitted({ contentChunks, submittedResultsByCallbackId })
    }
  })
  if (await send()) return true
  onLost()
  change((message) =>
    asked ? unmarkTaskCallbacks(message, asked, submittedResultsByCallbackId) : message
  )
  return false
}
