import { computeBackoffDelay } from "#shared/helpers/retry/index.ts"
import { refusalOf, type BotRefusal } from "./botErrors.ts"

/** So long, trouble with the stream is nobody's business. */
export const STREAM_RECONNECTING_AFTER_MS = 3000
export const STREAM_LOST_AFTER_MS = 30_000

export type TroubleLasted = "briefly" | "long" | "too_long"
export type StreamHealth = "live" | "reconnecting" | "lost"

export interface StreamStepInput {
  readonly status: "ok" | "error"
  readonly errorCode: string | null
  readonly failuresInARow: number
  readonly troubleLasted: TroubleLasted
}

export interface StreamStep {
  readonly shows:
    | { readonly kind: "refused"; readonly refusal: BotRefusal }
    | { readonly kind: "last_state"; readonly health: StreamHealth }
  /** Null while it is followed, and when there is nothing more to follow. */
  readonly followAgainInMs: number | null
}

export const HEALTH_AFTER: Readonly<Record<TroubleLasted, StreamHealth>> = {
  briefly: "live",
  long: "reconnecting",
  too_long: "lost"
}

export const followAgainDelayMs = (failuresInARow: number): number =>
  computeBackoffDelay(failuresInARow, { baseMs: 1000, jitter: "equal" })

/** What becomes of a followed bot after something has happened to its stream. */
export function streamStep(input: StreamStepInput): StreamStep {
  const { status, errorCode, failuresInARow, troubleLasted } = input
  const hasFailed = status === "error"
  const refusal = hasFailed ? refusalOf(errorCode) : null
  if (refusal) return { shows: { kind: "refused", refusal }, followAgainInMs: null }
  return {
    shows: { kind: "last_state", health: HEALTH_AFTER[troubleLasted] },
    followAgainInMs: hasFailed ? followAgainDelayMs(failuresInARow) : null
  }
}
