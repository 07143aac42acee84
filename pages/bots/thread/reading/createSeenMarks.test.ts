/*
 * Drives the marks on a fake clock, with a `send` that records or refuses, to pin down when they
 * go out.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { createSeenMarks } from "./createSeenMarks.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const second = 1000

it("tells once how far a busy thread was read, and soon, however long the bot goes on", async () => {
  const sent: number[] = []
  const marks = createSeenMarks({
    seenAt: 3,
    delayMs: second,
    send: async (at) => void sent.push(at)
  })
  marks.request(3)
  await vi.advanceTimersByTimeAsync(2 * second)
  expect(sent).toEqual([])
  // Requests come at 0, 500, 1000 and 1500 ms. A later one does not restart the timer, so 5 goes
  // out at 1000 and 7 at 2000.
  for (const at of [4, 5, 6, 7]) {
    marks.request(at)
    await vi.advanceTimersByTimeAsync(second / 2)
  }
  expect(sent).toEqual([5, 7])
  marks.request(8)
  marks.flush()
  marks.flush()
  expect(sent).toEqual([5, 7, 8])
})

it("tells it again until it is heard, and then the latest alone", async () => {
  const heard: number[] = []
  let isOffline = true
  const marks = createSeenMarks({
    seenAt: null,
    delayMs: second,
    async send(at) {
      if (isOffline) throw new Error("no connection")
      heard.push(at)
    }
  })
  marks.request(1)
  await vi.advanceTimersByTimeAsync(5 * second)
  // Sending 1 failed at 1 s and 3 s. At 5 s the 2 takes its place, fails at 7 s and is heard at 15
  // s.
  marks.request(2)
  await vi.advanceTimersByTimeAsync(5 * second)
  isOffline = false
  await vi.advanceTimersByTimeAsync(60 * second)
  expect(heard).toEqual([2])
})
