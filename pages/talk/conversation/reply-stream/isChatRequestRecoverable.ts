import {
  ChatCompletionFrontendError,
  ChatCompletionFrontendErrorStage
} from "./ChatCompletionFrontendError.ts"

/** A reply ended before the service had said that it was complete. */
export class ReplyBrokenOff extends Error {
  override readonly name = "ReplyBrokenOff"
}

/** Whether the request itself got lost, so that it may be sent again as it was. */
export function isChatRequestRecoverable({
  error,
  fallbackStage
}: {
  readonly error: unknown
  /** Of an error that carries none. */
  readonly fallbackStage: ChatCompletionFrontendErrorStage
}): boolean {
  const isStaged = error instanceof ChatCompletionFrontendError
  const stage = isStaged ? error.stage : fallbackStage
  return (
    (stage === ChatCompletionFrontendErrorStage.SendChatRequest ||
      stage === ChatCompletionFrontendErrorStage.SendResumeRequest) &&
    isRecoverableNetworkError(isStaged ? error.cause : error)
  )
}

/** What browsers say of a request that got no answer. */
const fetchFailures: ReadonlySet<string> = new Set(["Failed to fetch", "Load failed"])

export function isRecoverableNetworkError(error: unknown): boolean {
  if (error instanceof ReplyBrokenOff) return true
  if (!(error instanceof Error) || error.name === "AbortError") return false
  return (
    error.name === "TypeError" ||
    error.name === "NetworkError" ||
    fetchFailures.has(error.message) ||
    isRecoverableNetworkError(error.cause)
  )
}
