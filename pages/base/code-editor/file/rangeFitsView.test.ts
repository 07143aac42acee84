/*
 * Checks which ranges count as fitting the visible height, with plain numbers for an editor.
 */
import { expect, it } from "vitest"
import { rangeFitsView } from "./selectAndReveal.ts"

/** Two lines of 20 pixels are in sight. */
const view = {
  getTopForLineNumber: (line: number) => 20 * (line - 1),
  getBottomForLineNumber: (line: number) => 20 * line,
  getLayoutInfo: () => ({ height: 40 }) as never
}

it.each([
  { when: "it ends where a line starts", start: [10, 1], end: [12, 1], fits: true },
  { when: "it takes some of the third line", start: [10, 1], end: [12, 2], fits: false },
  { when: "it is empty", start: [10, 1], end: [10, 1], fits: true }
])("$when", ({ start, end, fits }) => {
  const range = {
    startLineNumber: start[0]!,
    startColumn: start[1]!,
    endLineNumber: end[0]!,
    endColumn: end[1]!
  }
  expect(rangeFitsView(view, range)).toBe(fits)
})
