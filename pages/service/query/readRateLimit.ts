import { isContainer } from "#shared/helpers/state-patch/pointer.ts"

/** What the service says of a limit that was reached. Null where it says nothing. */
export interface RateLimit {
  readonly retryAfterSeconds: number | null
  /** Requests that the window allows. */
  readonly quota: number | null
  readonly windowSeconds: number | null
}

export function readRateLimit(error: unknown): RateLimit | null {
  const data = fieldsOf(fieldsOf(error)["data"])
  const { rateLimit } = data
  if (data["code"] !== "TOO_MANY_REQUESTS" || !isContainer(rateLimit)) return null
  const { retryAfterSeconds, quota, windowSeconds } = fieldsOf(rateLimit)
  return {
    retryAfterSeconds: toAmount(retryAfterSeconds),
    quota: toAmount(quota),
    windowSeconds: toAmount(windowSeconds)
  }
}

const fieldsOf = (value: unknown): Readonly<Record<string, unknown>> =>
  isContainer(value) ? (value as Readonly<Record<string, unknown>>) : {}

const toAmount = (value: unknown): number | null =>
  typeof value === "number" && Number.isFinite(value) && value >= 0 ? value : null
