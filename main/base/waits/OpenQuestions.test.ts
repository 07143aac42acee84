/*
 * Drives the queue with fake timers and three questions: one refused for good, one that fails each
 * time, and one that is answered once the service is back.
 */
import { expect, it, onTestFinished, vi } from "vitest"
import { OpenQuestions } from "./OpenQuestions.ts"

const isPassing = (failure: unknown): boolean => failure !== "refused"

it("asks again until somebody answers, and is held up by no question that always fails", async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const onAnswered = vi.fn()
  const questions = new OpenQuestions({ isPassing, onAnswered })
  const broken = vi.fn(() => Promise.reject("always"))
  const refused = vi.fn(() => Promise.reject("refused"))
  let isAway = true
  const list = vi.fn(async () => {
    if (isAway) throw "away"
  })
  questions.add("refused", refused, "away")
  questions.add("broken", broken, "away")
  questions.add("list", list, "away")

  await vi.advanceTimersByTimeAsync(60_000)
  expect(refused).toHaveBeenCalledTimes(1)
  // The growing delays keep this low, though "broken" takes its turns in between.
  expect(list.mock.calls.length).toBeLessThan(6)
  expect(onAnswered).not.toHaveBeenCalled()
  isAway = false
  await vi.advanceTimersByTimeAsync(60_000)
  // This answer also clears "broken" from the queue, so the ten minutes that follow bring no
  // further call.
  expect(onAnswered).toHaveBeenCalledTimes(1)
  const asked = broken.mock.calls.length
  await vi.advanceTimersByTimeAsync(600_000)
  expect(broken).toHaveBeenCalledTimes(asked)
})
