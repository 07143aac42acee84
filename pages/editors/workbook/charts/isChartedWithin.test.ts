/*
 * Checks which cells count as the source of a chart that stands on one sheet and takes its values
 * from another.
 */
import { expect, it } from "vitest"
import type { SpreadsheetChart } from "#engines/spreadsheet/index.ts"
import { isChartedWithin } from "./isChartedWithin.ts"

/**
 * The title's "A1" names no sheet and so means the chart's own, "Summary". The values are B2:B4,
 * which is rows 1 to 3 counted from zero: a range from row 3 still meets them, one from row 4
 * doesn't.
 */
const chart = {
  sheetName: "Summary",
  fallbackDisplayModel: {
    title: { kind: "formula", formula: "A1", text: "Wheels" },
    series: [{ values: { kind: "formula", formula: "'Stock 2026'!$B$2:$B$4" } }]
  }
} as unknown as SpreadsheetChart
const rows = (startRow: number, endRow: number, column = 1) => ({
  startRow,
  endRow,
  startColumn: column,
  endColumn: column
})

it.each([
  ["some of its cells", rows(3, 99), "Stock 2026", true],
  ["its title", rows(0, 0, 0), "Summary", true],
  ["the cells below", rows(4, 99), "Stock 2026", false],
  ["the same cells of another sheet", rows(3, 99), "Summary", false]
])("knows whether a chart is drawn from %s", (_, range, sheetName, expected) => {
  expect(isChartedWithin(range, sheetName, [chart])).toBe(expected)
})
