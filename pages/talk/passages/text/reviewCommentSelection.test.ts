/*
 * Pins down how a passage is found again by the words next to it, when that search gives null, and
 * how those words are cut out of a text.
 */
import { expect, it } from "vitest"
import { busyMs } from "#scripts/measure.ts"
import {
  findReviewCommentAnchorIndex,
  takeFirstWords,
  takeLastWords
} from "./reviewCommentSelection.ts"

// In "a b a c" the letter a stands at 0 and at 4, so without context it is ambiguous.
it.each([
  { text: "a b a c", anchor: ["", "a", ""], place: null },
  { text: "a b a c", anchor: ["b", "a", ""], place: 4 },
  { text: "a b a c", anchor: ["", "a", "b"], place: 0 },
  { text: "a b", anchor: ["", "c", ""], place: null },
  { text: "a b", anchor: ["", "", ""], place: null }
])("finds $anchor in $text at $place", ({ text, anchor, place }) => {
  const [textBefore, selectedText, textAfter] = anchor as [string, string, string]
  expect(findReviewCommentAnchorIndex(text, { textBefore, selectedText, textAfter })).toBe(place)
})

it("keeps the blanks between words, and not those around them", () => {
  expect(takeLastWords(" one  two three \n", 2)).toBe("two three")
  expect(takeLastWords(" one  two ", 9)).toBe("one  two")
  expect(takeFirstWords(" one  two three", 2)).toBe("one  two")
  expect(takeFirstWords("one", 0)).toBe("")
})

it("finds a letter in a very long text at once", () => {
  // No a has a b before it, so all 200,000 places are tried.
  const text = "a ".repeat(200_000)
  const anchor = { textBefore: "b", selectedText: "a", textAfter: "" }
  expect(busyMs(() => findReviewCommentAnchorIndex(text, anchor))).toBeLessThan(1000)
})
