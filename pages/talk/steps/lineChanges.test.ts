/*
 * Checks the line counts and the search-and-replace edits of `lineChanges.ts` from outside, by
 * what goes in and what comes out. The small tables hold the edge cases, and one large input makes
 * the count stop at its limit.
 */
import { expect, it } from "vitest"
import { applyBlocks, computeChangedLineStats } from "./lineChanges.ts"

// In the fourth case, 4 of 7 old lines can stay in a new text of 6, so 3 are removed and 2 added.
it.each([
  { from: "", to: "", added: 0, removed: 0 },
  { from: "", to: "a\nb\n", added: 2, removed: 0 },
  { from: "a\nb\nc", to: "a\nc\n", added: 0, removed: 1 },
  { from: "a\nb\nc\na\nb\nb\na", to: "c\nb\na\nb\na\nc", added: 2, removed: 3 },
  { from: "a\nb", to: "c\nd\ne", added: 3, removed: 2 },
  { from: "a\r\nb", to: "a\nb", added: 0, removed: 0 }
])("counts the changed lines from $from to $to", ({ from, to, added, removed }) => {
  expect(computeChangedLineStats(from, to)).toEqual({ linesAdded: added, linesRemoved: removed })
})

it("comes to an end with thousands of lines in another order, and counts none around them", () => {
  const lines = Array.from({ length: 20_000 }, (_, index) => `line ${index}`)
  const reordered = lines.toSorted((a, b) => a.slice(-2).localeCompare(b.slice(-2)))
  const around = (changed: readonly string[]) => ["first", ...changed, ...lines].join("\n")
  const { linesAdded, linesRemoved } = computeChangedLineStats(around(lines), around(reordered))
  expect(linesAdded).toBe(linesRemoved)
  // Both texts have as many lines, so a search that ends within its 1000 edits could report at
  // most 500 of each. A number this high shows that it stopped at the limit.
  expect(linesAdded).toBeGreaterThan(10_000)
  expect(linesAdded).toBeLessThan(20_000)
})

// A replacement goes in as it is written: "one two" becomes "$& two", which the second block can
// then find. `String.replace` would read `$&` as the match.
it.each([
  { when: "nothing is looked for", blocks: [{ search: "", replace: "x" }], text: "one two" },
  { when: "it is not there", blocks: [{ search: "six", replace: "x" }], text: "one two" },
  { when: "it is there twice", blocks: [{ search: "o", replace: "x" }], text: "one two" },
  {
    when: "blocks build on each other",
    blocks: [
      { search: "one", replace: "$&" },
      { search: "$&", replace: "1" }
    ],
    text: "1 two"
  }
])("edits a text when $when", ({ blocks, text }) => {
  expect(applyBlocks("one two", blocks)).toBe(text)
})
