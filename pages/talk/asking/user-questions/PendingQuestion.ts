import type { ChatMessage } from "#shared/records/chat/index.ts"
import {
  getPendingTaskCallbackChunks,
  normalizeAskUserQuestions,
  type AskUserQuestion
} from "#shared/records/task-callbacks/index.ts"

/** Questions that an answer waits with, all at once. */
export interface PendingQuestion {
  readonly callbackId: string
  readonly questions: readonly AskUserQuestion[]
}

/** The first that asks anything. */
export function getPendingQuestion({
  contentChunks,
  generationStatus
}: Pick<ChatMessage, "contentChunks" | "generationStatus">): PendingQuestion | null {
  // What is still being written may ask more.
  if (generationStatus !== "success") return null
  for (const { callbackName, callbackId, input } of getPendingTaskCallbackChunks(
    contentChunks ?? []
  )) {
    if (callbackName !== "ask_user_question") continue
    const questions = normalizeAskUserQuestions(input["questions"])
    if (questions.length > 0) return { callbackId, questions }
  }
  return null
}

export const getQuestionTexts = ({ questions }: PendingQuestion): readonly string[] =>
  questions.map(({ question }) => question)
