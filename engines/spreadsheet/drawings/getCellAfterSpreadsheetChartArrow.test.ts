/*
 * Checks to which cell each arrow key leads out of a chart.
 */
import { expect, it } from "vitest"
import { getCellAfterSpreadsheetChartArrow } from "./getCellAfterSpreadsheetChartArrow.ts"

it.each([
  { direction: "right", expected: [7, 5] },
  { direction: "left", expected: [7, 1] },
  { direction: "down", expected: [10, 3] },
  { direction: "up", expected: undefined }
] as const)(
  "leads $direction out of a chart at the top to $expected",
  ({ direction, expected }) => {
    // It covers rows 0 to 9 and columns 2 to 4, so down leads to row 10, while up would be row -1.
    const chart = { anchor: { startRow: 0, startColumn: 2, endRow: 9, endColumn: 4 } }
    const cell = { startRow: 7, startColumn: 3 }
    const range = getCellAfterSpreadsheetChartArrow(chart, cell, direction)
    expect(range && [range.startRow, range.startColumn]).toEqual(expected)
  }
)
