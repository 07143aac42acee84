/*
 * Checks which words are taken from a growing thought, and that null comes back when none are
 * left.
 */
import { expect, it } from "vitest"
import { extractSnippet } from "./extractSnippet.ts"

/**
 * Leaves room for two more characters of the 80: "too" and "long" are skipped, but the later "a"
 * still fits.
 */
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
