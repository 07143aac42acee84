import { readCallError } from "./readCallError.ts"

/**
 * About 12 days, half of what a timer can hold: one that is set for longer fires at once. The caller
 * may still add to the wait.
 */
const maxWaitMs = 2 ** 30

/** Milliseconds that the service asks to wait before the next call, or null when it says nothing. */
export function getRetryAfterMs(error: unknown): number | null {
  const { data, response } = readCallError(error)
  const { retryAfterSeconds } = (data["rateLimit"] ?? {}) as { retryAfterSeconds?: unknown }
  const waitMs =
    typeof retryAfterSeconds === "number" && !Number.isNaN(retryAfterSeconds)
      ? retryAfterSeconds * 1000
      : readHeader(response["headers"])
  return waitMs === null ? null : Math.min(Math.max(waitMs, 0), maxWaitMs)
}

/** Seconds or an HTTP date. */
function readHeader(headers: unknown): number | null {
  const { get } = (headers ?? {}) as { get?: (name: string) => string | null }
  const text = typeof get === "function" ? get.call(headers, "Retry-After")?.trim() : undefined
  if (!text) return null
  const seconds = Number(text)
  const waitMs = Number.isFinite(seconds) ? seconds * 1000 : Date.parse(text) - Date.now()
  return Number.isNaN(waitMs) ? null : waitMs
}
