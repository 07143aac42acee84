import { useSyncExternalStore } from "react"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
import { emptyProgress, type AnswerProgress } from "./answerProgress.ts"

export interface AskUserQuestionFlowOptions {
  /** Of the questions that are asked. */
  readonly askKey: string
  readonly questionCount: number
  /** The pause of an answer that waits for them, when there is one. */
  readonly callbackId?: string | undefined
  readonly onProgress?: ((callbackId: string, progress: AnswerProgress) => void) | undefined
}

export interface AskUserQuestionFlow {
  readonly progress: AnswerProgress
  /** `change` gives null to leave everything as it is. */
  readonly update: (change: (progress: AnswerProgress) => AnswerProgress | null) => void
}

/** By question: half an answer outlasts the chat being drawn anew. */
const latest = new Map<string, AnswerProgress>()
const listeners = new Listeners()

keepForAccount({ reset: () => latest.clear() })

/** The user's way through the questions of an answer. */
export function useAskUserQuestionFlow({
  askKey,
  questionCount,
  callbackId,
  onProgress
}: AskUserQuestionFlowOptions): AskUserQuestionFlow {
  const key = JSON.stringify([askKey, callbackId ?? null])
  const known = useSyncExternalStore(listeners.subscribe, () => latest.get(key))
  return {
    progress: known ?? emptyProgress(questionCount),
    update(change) {
      const progress = latest.get(key) ?? emptyProgress(questionCount)
      const next = change(withIndexInside(progress, questionCount))
      if (!next) return
      latest.set(key, next)
      listeners.tell()
      if (callbackId !== undefined) onProgress?.(callbackId, next)
    }
  }
}

const withIndexInside = (progress: AnswerProgress, count: number): AnswerProgress => ({
  ...progress,
  currentIndex: Math.max(0, Math.min(progress.currentIndex, count - 1))
})
