/*
 * Checks how selections of cells and charts are labelled, and how a chart is found from a selected
 * cell.
 */
import { expect, it } from "vitest"
import type { SpreadsheetChart } from "#engines/spreadsheet/index.ts"
import {
  createSpreadsheetChartSelection,
  createSpreadsheetRangeSelection,
  escapeSpreadsheetChartTitle,
  findSpreadsheetChartAtSelection
} from "./selections.ts"

/**
 * Counted from zero, with the end included. Without an end it is a single cell: `range(0, 0)` is
 * A1.
 */
const range = (
  startRow: number,
  startColumn: number,
  endRow = startRow,
  endColumn = startColumn
) => ({
  startRow,
  startColumn,
  endRow,
  endColumn
})
/**
 * The anchor covers B3:F11.
 */
const aChart = (id: string, title: string): SpreadsheetChart => {
  const model = { type: "pie", title: { kind: "literal", text: title }, series: [] } as const
  return {
    id,
    sheetName: "Data",
    anchor: range(2, 1, 10, 5),
    zIndex: 0,
    dataState: "live",
    displayModel: model,
    fallbackDisplayModel: model
  }
}

// Corners given backwards are put in order. Column 701 is ZZ and 702 is AAA, and "Q1" needs quotes
// because it reads like a cell. Row -1 is on no sheet, so nothing is left to name.
it.each([
  ["Data", [range(2, 1, 0, 0)], "Data!A1:B3"],
  ["My sheet", [range(0, 0), range(1, 701)], "'My sheet'!A1, 'My sheet'!ZZ2"],
  ["Q1", [range(0, 702)], "'Q1'!AAA1"],
  ["Data", [range(-1, 0)], undefined]
])("names ranges of %s as formulas do", (sheetName, ranges, label) => {
  expect(createSpreadsheetRangeSelection({ sheetName, ranges })?.label).toBe(label)
})

// Row 10 and column 5 are the anchor's last corner, which still belongs to it. B3:F11 also holds
// the last range tried, but two cells find no chart.
it("finds the first chart over one cell", () => {
  const charts = [aChart("first", "Sold"), aChart("second", "Sold")]
  const find = (sheetName: string, ...ranges: ReturnType<typeof range>[]) =>
    findSpreadsheetChartAtSelection({ sheetName, ranges }, charts)?.id
  expect(find("Data", range(10, 5))).toBe("first")
  expect(find("Data", range(11, 5))).toBeUndefined()
  expect(find("Other", range(10, 5))).toBeUndefined()
  expect(find("Data", range(3, 2, 4, 2))).toBeUndefined()
})

it("names a chart by its title, however it is written", () => {
  expect(createSpreadsheetChartSelection(aChart("1", 'The "Q4"'))).toMatchObject({
    label: 'Data!"The ""Q4"""',
    selection: { type: "chart", chartTitle: 'The "Q4"', chartType: "Pie chart" }
  })
  // A doubled quote counts as two characters. With room for 3, `Q""` fits exactly; with room for
  // 2, the quote is left out whole, for half a pair would end the quoted text.
  expect(escapeSpreadsheetChartTitle('Q"4', 3)).toBe('Q""')
  expect(escapeSpreadsheetChartTitle('Q"4', 2)).toBe("Q")
})
