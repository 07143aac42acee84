import { waitForChatStreamResume } from "../../base/wake/index.ts"
import { isNetworkError } from "../query/index.ts"
import { causesOf, FileUploadRequestError, isAbort } from "./errors.ts"

export interface RetryOptions {
  readonly maxRetries?: number
  readonly delayMs?: number
  /** Hears of each retry before its delay. The first one is number 1. */
  readonly onRetry?: (error: unknown, retry: number, delayMs: number) => void
}

export async function withRetry<Result>(
  run: () => Promise<Result>,
  shouldRetry: (error: unknown) => boolean,
  { maxRetries = 3, delayMs = 500, onRetry }: RetryOptions = {}
): Promise<Result> {
  for (let retry = 1; ; retry++) {
    try {
      return await run()
    } catch (error) {
      if (retry > maxRetries || !shouldRetry(error)) throw error
      onRetry?.(error, retry, delayMs)
      await new Promise((resolve) => setTimeout(resolve, delayMs))
    }
  }
}

/** Whether the same PUT may succeed later. */
export function isTransientUploadPutError(error: unknown): boolean {
  if (isAbort(error)) return false
  const { retryable } = zidoVaErrorDetailsOf(error) ?? {}
  if (retryable !== undefined) return retryable
  if (isNetworkError(error)) return true
  if (!(error instanceof FileUploadRequestError)) return false
  const { status } = error
  // The main process tells no more of a file that got no answer.
  return status === 0 || status === 408 || status === 429 || status >= 500
}

/** Sends a file again for as long as that may help. */
export const uploadPutWithRetry = <Result>({
  upload,
  onRetry
}: {
  readonly upload: () => Promise<Result>
  readonly onRetry?: RetryOptions["onRetry"]
}): Promise<Result> => withRetry(upload, isTransientUploadPutError, { ...(onRetry && { onRetry }) })

/** Whether a call has got no answer at all, such as one without a network. */
export function isTrpcTransportError(error: unknown): boolean {
  const causes = causesOf(error)
  return (
    !causes.some(isAbort) &&
    !causes.some(isAnswer) &&
    causes.some((link) => link instanceof TypeError)
  )
}

function isAnswer(error: unknown): boolean {
  const { data, shape, status } = error as Readonly<Record<string, unknown>>
  return Boolean(data) || Boolean(shape) || (typeof status === "number" && status > 0)
}

interface FileLayerError {
  readonly code?: string
  readonly retryable?: boolean
}

/** What the file layer says in the body of a refusal. Null for other bodies. */
export function zidoVaErrorDetailsOf(error: unknown): FileLayerError | null {
  if (!(error instanceof FileUploadRequestError)) return null
  try {
    const { error: details } = JSON.parse(error.responseText) as { error?: unknown }
    if (typeof details !== "object" || details === null) return null
    const { code, retryable } = details as Readonly<Record<string, unknown>>
    return {
      ...(typeof code === "string" && { code }),
      ...(typeof retryable === "boolean" && { retryable })
    }
  } catch {
    // Not the file layer's: other servers answer in their own ways.
    return null
  }
}

/** Somebody changed the same thing at that moment. Sent again, the file gets through. */
export function isConcurrentUpdate(error: unknown): boolean {
  if (!(error instanceof FileUploadRequestError) || error.status !== 409) return false
  const code = zidoVaErrorDetailsOf(error)?.code
  return code === undefined || code === "concurrent_update"
}

const CONCURRENT_UPDATE_BACKOFF_MS = 400

/** Twice as long each time, and never as long as somebody else who waits for the same. */
export function waitBeforeResend(attempt: number, signal: AbortSignal): Promise<void> {
  const delayMs = CONCURRENT_UPDATE_BACKOFF_MS * 2 ** (attempt - 1) * (0.5 + Math.random())
  return waitForChatStreamResume(signal, delayMs)
}
