import { expect, it } from "vitest"
import { computeThinkingTime } from "./computeThinkingTime.ts"
import { extractSnippet } from "./extractSnippet.ts"

const long = "x".repeat(78)

it.each([
  { text: "First one. The second one. Then a th", snippet: "The second one" },
  { text: "Only this line", snippet: "Only this line" },
  { text: "", snippet: null },
  { text: ".", snippet: null },
  { text: "***", snippet: null },
  { text: "It costs $5 for $x$ and $ that", snippet: "It costs $5 for x and that" },
  { text: `${long} too long a`, snippet: `${long} a` }
])("shows of $text", ({ text, snippet }) => {
  expect(extractSnippet(text)).toBe(snippet)
})

it.each([
  { startTime: 10_000, endTime: 10_400, time: { timeMs: 400, formatted: "1s" } },
  { startTime: 0, endTime: 2500, time: { timeMs: 2500, formatted: "3s" } },
  { startTime: 0, endTime: 75_000, time: { timeMs: 75_000, formatted: "1min 15s" } },
  { startTime: 0, endTime: undefined, time: null },
  { startTime: 5, endTime: 5, time: null }
])("thinks from $startTime to $endTime", ({ startTime, endTime, time }) => {
  expect(computeThinkingTime([{ startTime }, { endTime }])).toEqual(time)
})
