const MAX_MAIN_VIEW_RETRIES = 6
const MAX_RETRY_DELAY_MS = 10_000

export type Retry = { readonly attempt: number; readonly delayMs: number } | "exhausted"

/** Each retry waits twice as long as the one before; after the last of them the user decides. */
export function chooseRetry(retryCount: number, baseDelayMs: number): Retry {
  if (retryCount >= MAX_MAIN_VIEW_RETRIES) return "exhausted"
  return {
    attempt: retryCount + 1,
    delayMs: Math.min(baseDelayMs * 2 ** retryCount, MAX_RETRY_DELAY_MS)
  }
}
