/*
 * Checks the two halves of the simulation without drawing anything: the timer that streams a text,
 * and the script it plays.
 */
import { expect, it, vi } from "vitest"
import { buildSimulatedTurns } from "./buildSimulatedTurns.ts"
import { streamText } from "./streamText.ts"

it("streams a text to its end, and no further once it is stopped", () => {
  // Must come before the stream starts, or its interval would be a real one.
  vi.useFakeTimers()
  const told: [length: number, isComplete: boolean][] = []
  const tell = (shown: string, isComplete: boolean) => told.push([shown.length, isComplete])
  streamText("a".repeat(100), tell)
  vi.runAllTimers()
  expect(told).toEqual([
    [40, false],
    [80, false],
    [100, true]
  ])
  // Stopped before its first tick, so the three earlier entries stay alone.
  const stop = streamText("a".repeat(100), tell)
  stop()
  vi.runAllTimers()
  expect(told).toHaveLength(3)
  vi.useRealTimers()
})

it("ends with the longest answer", () => {
  const lengths = buildSimulatedTurns().map(({ agentText }) => agentText.length)
  expect(Math.max(...lengths)).toBe(lengths.at(-1))
})
