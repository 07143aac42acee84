import type { MeetingSaveState } from "#shared/desktop/recording/rpc.ts"
import {
  getErrorHttpStatus,
  getRetryAfterMs,
  isRetryableError
} from "#shared/helpers/retry/index.ts"
import { messageOf } from "#shared/helpers/values/messageOf.ts"

export type FailureReason = NonNullable<MeetingSaveState["failureReason"]>

/** Why a meeting could not be saved this time. */
export class SaveFailure extends Error {
  override readonly name = "SaveFailure"
  readonly reason: FailureReason
  /** False when another try would end in the same way. */
  readonly isPassing: boolean
  readonly retryAfterMs: number | null

  constructor(
    message: string,
    {
      reason,
      isPassing,
      retryAfterMs = null,
      cause
    }: {
      readonly reason: FailureReason
      readonly isPassing: boolean
      readonly retryAfterMs?: number | null
      readonly cause?: unknown
    }
  ) {
    super(message, { cause })
    this.reason = reason
    this.isPassing = isPassing
    this.retryAfterMs = retryAfterMs
  }

  static of(error: unknown): SaveFailure {
    if (error instanceof SaveFailure) return error
    const status = getErrorHttpStatus(error)
    // Whose sign-in has run out signs in again.
    const isPassing = status === 401 || isRetryableError(error)
    return new SaveFailure(messageOf(error), {
      reason: isPassing || status === null ? "offline" : "refused",
      isPassing,
      retryAfterMs: getRetryAfterMs(error),
      cause: error
    })
  }
}
