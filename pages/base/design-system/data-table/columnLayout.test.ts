/*
 * Checks the arithmetic of column widths without drawing a table: the layout made from sizings,
 * the values `flexible` refuses, and how a change in width is spread over several columns.
 */
import { expect, it } from "vitest"
import { flexible, getFixedColumnLayout } from "./columnLayout.ts"
import { distributeDeltaEvenly } from "./distributeDeltaEvenly.ts"

const pixel = (width: number) => ({ kind: "pixel", width }) as const

// In "both kinds" the weights add up to 3. The columns need 120 * 3 / 2 = 180 and 80 * 3 / 1 = 240
// pixels of flexible room; the larger one counts, and 48 + 240 = 288.
it.each([
  { what: "no columns", sizing: [], minWidth: 0, width: undefined, widths: [] },
  {
    what: "both kinds",
    sizing: [pixel(48), flexible(2, { minWidth: 120 }), flexible({ minWidth: 80 })],
    minWidth: 288,
    width: undefined,
    widths: [48, "66.6667%", "33.3333%"]
  },
  {
    what: "pixels only",
    sizing: [pixel(100), pixel(200)],
    minWidth: 300,
    width: 300,
    widths: [100, 200]
  },
  {
    what: "one without a size",
    sizing: [undefined],
    minWidth: 120,
    width: undefined,
    widths: ["100%"]
  }
])("lays out $what", ({ sizing, minWidth, width, widths }) => {
  expect(getFixedColumnLayout(sizing)).toEqual({
    tableStyle: { minWidth, width },
    columnWidths: widths
  })
})

it("refuses widths that are none", () => {
  expect(() => flexible(0, { minWidth: 10 })).toThrow("Column weight must be finite and positive")
  // @ts-expect-error -- the options are missing
  expect(() => flexible(2)).toThrow("Column minimum width must be finite and nonnegative")
})

it.each([
  { delta: 50, changes: { a: 10, b: 40 } },
  { delta: -30, changes: { b: -30 } },
  { delta: 1000, changes: { a: 10, b: 100 } }
])("spreads $delta pixels over the columns that can take them", ({ delta, changes }) => {
  const columns = [
    { id: "a", size: 90, minSize: 90, maxSize: 100, canResize: true },
    { id: "b", size: 50, minSize: 50, maxSize: 200, canResize: true },
    { id: "c", size: 50, minSize: 0, maxSize: 500, canResize: false }
  ]
  // The map says that "b" is 100 wide now, whatever its `size`. So "a" can grow by 10 and "b" by
  // 100, and of 1000 pixels 890 are left over. "a" is already at its minimum and cannot shrink,
  // and "c" takes no part.
  const spread = distributeDeltaEvenly(columns, new Map([["b", 100]]), delta)
  expect(Object.fromEntries(spread)).toEqual(changes)
})
