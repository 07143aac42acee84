import { getErrorHttpStatus } from "./getErrorHttpStatus.ts"
import { readCallError } from "./readCallError.ts"

/** With these the service has decided, whatever the status says. */
const FINAL_REASONS: ReadonlySet<unknown> = new Set([
  "config_change_refused",
  "oska_home_access_denied",
  "session_rewind_refused"
])

const retryableStatuses: ReadonlySet<number> = new Set([408, 425, 429, 500, 502, 503, 504])

const retryableCodes: ReadonlySet<string> = new Set([
  "TIMEOUT",
  "TOO_MANY_REQUESTS",
  "INTERNAL_SERVER_ERROR",
  "BAD_GATEWAY",
  "SERVICE_UNAVAILABLE",
  "GATEWAY_TIMEOUT"
])

/** Whether the same call may succeed later. A network failure may; a refusal won't. */
export function isRetryableError(error: unknown): boolean {
  const { reason, code } = readCallError(error).data
  if (FINAL_REASONS.has(reason)) return false
  const status = getErrorHttpStatus(error)
  if (status !== null) return isRetryableHttpStatus(status)
  return typeof code !== "string" || retryableCodes.has(code)
}

/** Timeouts, limits on the rate, and failures of the server that pass. */
export function isRetryableHttpStatus(status: number): boolean {
  return retryableStatuses.has(status)
}
