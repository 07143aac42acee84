/*
 * Pins down the scores of the fuzzy match, then the filtering and order of the search built on it.
 */
import { expect, it } from "vitest"
import { fuzzyMatch, fuzzySearch } from "./fuzzySearch.ts"

// In "a cool room" the letters of "ool" lie at 3, 4 and 5: 1 + 3 + 3 = 7. "AB" equals "ab" without
// case: 2 × 10 = 20.
it.each([
  { query: "ool", text: "a cool room", score: 7 },
  { query: "ac", text: "abc", score: 2 },
  { query: "ab", text: "acab", score: 2 },
  { query: "ab", text: "AB", score: 20 },
  { query: "ba", text: "abc", score: null }
])("$query in $text scores $score", ({ query, text, score }) => {
  expect(fuzzyMatch(query, text)).toBe(score)
})

it("tells letters by their case only when asked to", () => {
  expect(fuzzyMatch("Ab", "ab", { caseSensitive: true })).toBeNull()
})

it("puts the best first and keeps the order of equals", () => {
  // Both "cold" items score 10 and keep their order. "bold" has no "c", and the record without a
  // name counts as empty text.
  const items = [{ name: "cold b" }, { name: "bold" }, { name: "cold a" }, {}]
  expect(fuzzySearch(items, "name", "cold")).toEqual([items[0], items[2]])
  expect(fuzzySearch(["lad", "old", "cold"], "old")).toEqual(["old", "cold"])
  expect(fuzzySearch(items, "name", "")).toBe(items)
})
