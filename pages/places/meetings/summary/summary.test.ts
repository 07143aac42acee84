/*
 * Checks how citation links are taken out of a summary and how long excerpts are cut. The tables
 * hold inputs with the exact text expected, and one test sets a limit on the time for an awkward
 * input.
 */
import { expect, it } from "vitest"
import { getExcerptEndAtWordBoundary, getExcerptStartAtWordBoundary } from "./excerptEdges.ts"
import { stripSummaryCitationLinksFromMarkdown } from "./stripSummaryCitationLinksFromMarkdown.ts"

// A null in to means that the text must come back unchanged, with its blanks at the end.
it.each([
  { has: "no citation", from: "See [the map](https://example.com) [1]  ", to: null },
  { has: "one before a full stop", from: "By Friday [1](citation:1).", to: "By Friday." },
  { has: "one between words", from: "By [1](citation:1) Friday", to: "By Friday" },
  {
    has: "several in a row",
    from: "Done [1](citation:1) [2](<CITATION:2>)\n\nNext",
    to: "Done\n\nNext"
  },
  { has: "one that begins a line", from: "- [1](citation:1) Done", to: "- Done" },
  { has: "brackets in its label", from: "Done [a [b] \\] c](citation:1)", to: "Done" },
  { has: "a bracket without an end", from: "[Done [1](citation:1)", to: "[Done" }
])("takes citations out of a summary with $has", ({ from, to }) => {
  expect(stripSummaryCitationLinksFromMarkdown(from)).toBe(to ?? from)
})

it("takes no longer for a text full of brackets and blanks", () => {
  // The many unclosed links match nothing. The real citation at the end is needed, since without
  // any match the function returns before it tidies the blanks.
  const hostile = "[".repeat(100_000) + "](citation:".repeat(10_000) + " ".repeat(100_000)
  const start = performance.now()
  stripSummaryCitationLinksFromMarkdown(`${hostile}[1](citation:1)`)
  expect(performance.now() - start).toBeLessThan(1000)
})

it.each([
  { text: "one two", start: "one two", end: "one two" },
  { text: "one two three", start: "one two", end: "three" },
  { text: "one second three", start: "one", end: "three" },
  { text: "Donaudampfschiff", start: "Donauda", end: "fschiff" }
])("cuts “$text” between words", ({ text, start, end }) => {
  // With a length of 7, the end of "one two three" is first "o three"; its cut word goes, which
  // leaves "three". A single long word has no blank to cut at and is split at the length.
  expect([getExcerptStartAtWordBoundary(text, 7), getExcerptEndAtWordBoundary(text, 7)]).toEqual([
    start,
    end
  ])
})
