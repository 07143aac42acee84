/*
 * Checks how long a failed call waits and whether it is worth another try. Hand-written tables
 * hold the expected delays, statuses, verdicts and waits, and `aCallError` builds the client
 * errors that most rows of the later tables need. The random source is passed in through the
 * options, so the delays are exact numbers.
 */
import { TRPCClientError } from "@trpc/client"
import { getHTTPStatusCodeFromError } from "@trpc/server/http"
import { TRPC_ERROR_CODES_BY_KEY } from "@trpc/server/rpc"
import { expect, it } from "vitest"
import {
  computeBackoffDelay,
  getErrorHttpStatus,
  getRetryAfterMs,
  isRetryableError,
  type BackoffOptions
} from "./index.ts"

interface CallFailure {
  readonly data?: Readonly<Record<string, unknown>>
  readonly code?: number
  readonly status?: number
  readonly retryAfter?: string
  readonly cause?: unknown
}

/** As the service's client raises it. */
function aCallError({ data, code, status, retryAfter, cause }: CallFailure = {}) {
  // A row with only a status still gets a `Headers` object, just an empty one.
  const headers = new Headers(retryAfter === undefined ? {} : { "Retry-After": retryAfter })
  // The client error takes its `shape` and `data` from `result.error`, so a row with neither data
  // nor code leaves both undefined.
  return new TRPCClientError("failed", {
    ...(data || code ? { result: { error: { data, code, message: "" } } as never } : {}),
    ...(status || retryAfter !== undefined ? { meta: { response: { status, headers } } } : {}),
    ...(cause === undefined ? {} : { cause: cause as Error })
  })
}

/**
 * These are the two ends of what `Math.random` can give: 0, and a value just below 1. With the
 * upper one a delay stays just short of its limit, hence 499 and not 500.
 */
const [lowest, highest] = [() => 0, () => 1 - Number.EPSILON]
it.each<{ options: BackoffOptions; delays: readonly number[] }>([
  { options: { jitter: "none" }, delays: [0, 0, 500, 1000, 2000, 4000, 8000, 16_000, 30_000] },
  { options: { random: lowest }, delays: [0, 0, 0, 0] },
  { options: { random: highest }, delays: [0, 0, 499, 999, 1999] },
  { options: { jitter: "equal", random: lowest }, delays: [0, 0, 250, 500, 1000] },
  { options: { jitter: "equal", random: highest }, delays: [0, 0, 499, 999, 1999] },
  { options: { baseMs: 10, factor: 3, capMs: 50, jitter: "none" }, delays: [0, 0, 10, 30, 50] }
])("waits longer with each attempt: $options", ({ options, delays }) => {
  // The lists begin at attempt -1, so their first two zeros are for attempts -1 and 0, and attempt
  // 1 is the first to wait. In the last row attempt 3 would come to 10 * 3 * 3 = 90 and is capped
  // at 50.
  expect(delays.map((_, index) => computeBackoffDelay(index - 1, options))).toEqual(delays)
})

it("still waits the longest time after a thousand attempts", () => {
  // Doubling this often overflows a number to `Infinity`, and the cap has to hold even then.
  expect(computeBackoffDelay(5000, { jitter: "none" })).toBe(30_000)
})

// The rows also settle which source wins: the service's own 503 beats the response's 200, a final
// reason beats a retryable status, and a status on an error of another kind is not read.
it.each([
  { error: aCallError({ data: { httpStatus: 503 }, status: 200 }), status: 503, isRetryable: true },
  { error: aCallError({ status: 404 }), status: 404, isRetryable: false },
  { error: aCallError({ cause: { cause: { status: 502 } } }), status: 502, isRetryable: true },
  {
    error: aCallError({ data: { httpStatus: 503, reason: "config_change_refused" } }),
    status: 503,
    isRetryable: false
  },
  { error: aCallError({ data: { code: "NOT_FOUND" } }), status: null, isRetryable: false },
  { error: aCallError({ data: { code: "TIMEOUT" } }), status: null, isRetryable: true },
  { error: aCallError(), status: null, isRetryable: true },
  { error: Object.assign(new Error("other"), { status: 404 }), status: null, isRetryable: true }
])("knows what is worth a retry: row %#", ({ error, status, isRetryable }) => {
  expect(getErrorHttpStatus(error)).toBe(status)
  expect(isRetryableError(error)).toBe(isRetryable)
})

it("reads the status of every code that the service can send", () => {
  const codes = Object.entries(TRPC_ERROR_CODES_BY_KEY)
  // One number stands for all failures of the server.
  const expected = codes.map(([key]) =>
    Math.min(getHTTPStatusCodeFromError({ code: key } as never), 500)
  )
  // Only the numeric code is given here, without data or response, so the status must come from
  // that number alone.
  expect(codes.map(([, code]) => getErrorHttpStatus(aCallError({ code })))).toEqual(expected)
})

/**
 * In milliseconds, about 12.4 days: the longest wait expected, however far off the service's time
 * lies.
 */
const twelveDays = 2 ** 30
// Seconds in the error's data win over the header unless they are `NaN`. A blank header must give
// null, although `Number("  ")` is 0.
it.each([
  { retryAfter: "120", waitMs: 120_000 },
  { retryAfter: "1.5", waitMs: 1500 },
  { retryAfter: "-5", waitMs: 0 },
  { retryAfter: "  ", waitMs: null },
  { retryAfter: "soon", waitMs: null },
  { retryAfter: "Wed, 21 Oct 2015 07:28:00 GMT", waitMs: 0 },
  { retryAfter: "60", data: { rateLimit: { retryAfterSeconds: 2 } }, waitMs: 2000 },
  { retryAfter: "60", data: { rateLimit: { retryAfterSeconds: Number.NaN } }, waitMs: 60_000 },
  { data: { rateLimit: { retryAfterSeconds: Infinity } }, waitMs: twelveDays },
  { retryAfter: "99999999999", waitMs: twelveDays },
  { retryAfter: "Fri, 31 Dec 9999 23:59:59 GMT", waitMs: twelveDays },
  { waitMs: null }
])("waits as the service asks: $retryAfter $data", ({ waitMs, ...failure }) => {
  expect(getRetryAfterMs(aCallError(failure))).toBe(waitMs)
})
