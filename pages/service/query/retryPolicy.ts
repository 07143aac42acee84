import {
  computeBackoffDelay,
  getRetryAfterMs,
  isRetryableError
} from "#shared/helpers/retry/index.ts"

const maxRetries = 3
/** Somebody is looking at the page: who has to wait longer is told so, and can try again. */
const maxWaitMs = 10_000

/** Whether a failed read is worth another call. `failureCount` is 0 at the first failure. */
export function shouldRetryRead(failureCount: number, error: unknown): boolean {
  return (
    failureCount < maxRetries &&
    isRetryableError(error) &&
    (getRetryAfterMs(error) ?? 0) <= maxWaitMs
  )
}

export const readRetryDelayMs = (failureCount: number, error: unknown): number =>
  getRetryAfterMs(error) ?? computeBackoffDelay(failureCount + 1, { jitter: "equal" })
