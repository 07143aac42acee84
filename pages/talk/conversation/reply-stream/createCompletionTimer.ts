import type { ChatMessage } from "#shared/records/chat/index.ts"
import { recordTiming } from "../../../base/telemetry/index.ts"

export interface CompletionTimer {
  /** Hears of an answer after each change. */
  readonly observeMessage: (message: ChatMessage) => void
}

/** Records how long somebody who has asked now waits for the first and for the last word of the answer. */
export function createCompletionTimer(): CompletionTimer {
  const start = Date.now()
  let hasBegun = false
  let hasEnded = false
  const record = (name: string, { generationStatus }: ChatMessage): void =>
    recordTiming({
      name,
      op: "chat.reply",
      start,
      end: Date.now(),
      attributes: { status: generationStatus }
    })
  return {
    observeMessage(message) {
      if (message.role !== "assistant" || hasEnded) return
      if (!hasBegun && hasText(message)) {
        hasBegun = true
        record("chat.reply.first_word", message)
      }
      if (message.generationStatus !== "in-progress") {
        hasEnded = true
        record("chat.reply.last_word", message)
      }
    }
  }
}

const hasText = ({ contentChunks }: ChatMessage): boolean =>
  contentChunks?.some(
    (chunk) => chunk.type === "text" && chunk.text !== "" && chunk._context?.type !== "reasoning"
  ) ?? false
