/*
 * Checks the delays, the limit and the end of the retries.
 */
import { expect, it } from "vitest"
import { chooseRetry } from "./chooseRetry.ts"

it("waits twice as long each time, up to a limit, and then gives up", () => {
  // At a count of 5 doubling gives 16 000 ms, which is cut to 10 000.
  const retries = [0, 1, 2, 5, 6].map((retryCount) => chooseRetry(retryCount, 500))
  expect(retries).toEqual([
    { attempt: 1, delayMs: 500 },
    { attempt: 2, delayMs: 1000 },
    { attempt: 3, delayMs: 2000 },
    { attempt: 6, delayMs: 10_000 },
    "exhausted"
  ])
})
