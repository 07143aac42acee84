/*
 * Checks on a fake clock that the deadline covers the wait for a response but not the reading of
 * its body, and that a caller's own abort keeps its reason.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { withHeadersDeadline } from "./withHeadersDeadline.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Begins to answer after `delayMs`, and the answer itself takes as long again. */
const answersAfter = (delayMs: number) =>
  withHeadersDeadline(
    (_url, { signal } = {}) =>
      new Promise((resolve, reject) => {
        signal?.addEventListener("abort", () => reject(signal.reason as Error))
        setTimeout(() => {
          const body = new ReadableStream({
            start(controller) {
              // The body fails on an abort too, so a deadline that kept running after the response
              // had come would break the second test.
              signal?.addEventListener("abort", () => controller.error(signal.reason))
              setTimeout(() => controller.close(), delayMs)
            }
          })
          resolve(new Response(body))
        }, delayMs)
      }),
    1000,
    (cause) => `too late: ${(cause as Error).message}`
  )

it("gives up when no answer begins", async () => {
  // The expectation is attached before the clock moves, so the rejection finds a handler.
  const answer = expect(answersAfter(2000)("")).rejects.toBe("too late: No answer in time")
  await vi.advanceTimersByTimeAsync(1000)
  await answer
})

it("lets an answer that has begun take its time", async () => {
  const text = answersAfter(900)("").then((response) => response.text())
  // The response comes at 900, within the 1000 allowed, and its body closes at 1800.
  await vi.advanceTimersByTimeAsync(1800)
  expect(await text).toBe("")
})

it("leaves it to the caller to end the request", async () => {
  const caller = new AbortController()
  const answer = expect(answersAfter(900)("", { signal: caller.signal })).rejects.toBe("enough")
  caller.abort("enough")
  await answer
})
