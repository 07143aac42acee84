/*
 * Reduces the errors of a service call to one tagged error with a short reason. The checks run
 * from the most specific to the most general: an expired session, then a timeout, then the HTTP
 * status. What has no status by then counts as offline.
 */
import { Data } from "effect"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import { TimeoutError } from "#shared/helpers/values/withTimeout.ts"
import { type ApiError, ApiSessionExpired, isTimeout } from "../../../service/account/index.ts"

/** A clip is still sound. `detail` is for the log. */
export class TranscriptionFailed extends Data.TaggedError("TranscriptionFailed")<{
  readonly reason:
    | "session_expired"
    | "unavailable"
    | "offline"
    | "too_large"
    | "rate_limited"
    | "refused"
  readonly status?: number
  readonly detail: string
}> {}

export function toTranscriptionFailed(error: ApiError): TranscriptionFailed {
  if (error instanceof ApiSessionExpired) {
    const detail = "The session expired"
    return new TranscriptionFailed({ reason: "session_expired", status: 401, detail })
  }
  // Must come before the status is looked at: a timeout without one would be taken for a missing
  // connection.
  if (isTimeout(error) || error.cause instanceof TimeoutError) {
    return new TranscriptionFailed({ reason: "unavailable", detail: "The request timed out" })
  }
  const { status, cause } = error
  const detail = messageOf(cause)
  return status === undefined
    ? new TranscriptionFailed({ reason: "offline", detail })
    : new TranscriptionFailed({ reason: reasonForStatus(status), status, detail })
}

/**
 * 408 is a timeout told by the server, so it joins 500 and above. Other statuses without a reason
 * of their own, such as 403, are "refused".
 */
function reasonForStatus(status: number): TranscriptionFailed["reason"] {
  if (status === 408 || status >= 500) return "unavailable"
  if (status === 413) return "too_large"
  return status === 429 ? "rate_limited" : "refused"
}
