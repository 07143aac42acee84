/*
 * Pins down which upload and call failures are worth another try, how often `withRetry` tries, and
 * how a wait ends when the upload is called off. The helpers build the failures by hand, so no
 * request is made.
 */
import { TRPCClientError } from "@trpc/client"
import { expect, it, vi } from "vitest"
import { FileUploadRequestError } from "./errors.ts"
import {
  isConcurrentUpdate,
  isTransientUploadPutError,
  isTrpcTransportError,
  waitBeforeResend,
  withRetry
} from "./retry.ts"

/**
 * A text body is passed on as it is, to stand for an answer that isn't JSON; other bodies are
 * written as JSON.
 */
const failed = (status: number, body: unknown = "") =>
  new FileUploadRequestError({
    status,
    statusText: "",
    responseText: typeof body === "string" ? body : JSON.stringify(body)
  })
const refused = (data: unknown) =>
  new TRPCClientError("refused", {
    result: { error: { code: -32_600, message: "refused", data } } as never
  })
const aborted = new DOMException("Upload aborted", "AbortError")

// A 409 asks for a resend unless its body names another reason, such as "exists". A body with
// `retryable: false` overrules a 503 that would otherwise be tried again.
it.each([
  { error: failed(0), isTransient: true, isConcurrent: false },
  { error: failed(400), isTransient: false, isConcurrent: false },
  { error: failed(404), isTransient: false, isConcurrent: false },
  { error: failed(408), isTransient: true, isConcurrent: false },
  { error: failed(429), isTransient: true, isConcurrent: false },
  { error: failed(503), isTransient: true, isConcurrent: false },
  { error: failed(503, { error: { retryable: false } }), isTransient: false, isConcurrent: false },
  { error: failed(409, "<html>"), isTransient: false, isConcurrent: true },
  {
    error: failed(409, { error: { code: "concurrent_update" } }),
    isTransient: false,
    isConcurrent: true
  },
  { error: failed(409, { error: { code: "exists" } }), isTransient: false, isConcurrent: false },
  { error: new TypeError("Failed to fetch"), isTransient: true, isConcurrent: false },
  { error: aborted, isTransient: false, isConcurrent: false }
])("$error.message: again $isTransient, resend $isConcurrent", (failure) => {
  const { error, isTransient, isConcurrent } = failure
  expect([isTransientUploadPutError(error), isConcurrentUpdate(error)]).toEqual([
    isTransient,
    isConcurrent
  ])
})

it("tells a call without an answer from a refused and from a canceled one", () => {
  const noNetwork = new TypeError("Failed to fetch")
  const errors = [
    TRPCClientError.from(noNetwork),
    new Error("no", { cause: noNetwork }),
    refused({ code: "BAD_REQUEST" }),
    new Error("stopped", { cause: aborted })
  ]
  // The second error is no tRPC error itself and counts through its cause. The last also has a
  // cause, but an abort is not a lost connection.
  expect(errors.map(isTrpcTransportError)).toEqual([true, true, false, false])
})

it("tries four times, and not at all again what can't succeed", async () => {
  // Has to come before `withRetry` sets its first timer; the three waits of 500 ms then take no
  // real time.
  vi.useFakeTimers()
  const retries: unknown[] = []
  let tries = 0
  const run = () => {
    tries++
    return Promise.reject(failed(503))
  }
  const onRetry = (_error: unknown, retry: number, delayMs: number) =>
    retries.push([retry, delayMs])
  // The catch is attached before the timers run, so the final rejection never stands unhandled.
  const result = withRetry(run, isTransientUploadPutError, { onRetry }).catch(String)
  await vi.runAllTimersAsync()
  expect(await result).toContain("503")
  expect(retries).toEqual([
    [1, 500],
    [2, 500],
    [3, 500]
  ])
  // One first try and three retries.
  expect(tries).toBe(4)
  // The count goes from 4 to 5, a single run. The timers are still faked and nobody advances them,
  // so a wait here would never end.
  await withRetry(run, () => false).catch(String)
  expect(tries).toBe(5)
  vi.useRealTimers()
})

it("ends the wait before a resend at once when the upload is called off", async () => {
  const calledOff = new AbortController()
  const wait = waitBeforeResend(9, calledOff.signal)
  calledOff.abort()
  await expect(wait).rejects.toThrow("aborted")
  // This signal was aborted before the wait began and won't fire its event again, so the wait has
  // to look at its state as well.
  await expect(waitBeforeResend(1, calledOff.signal)).rejects.toThrow("aborted")
})
