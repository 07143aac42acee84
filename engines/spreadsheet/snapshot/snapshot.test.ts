/*
 * Checks how cells and merges change a snapshot: what the limits drop or refuse, which cells count
 * as work, and where the borders of a merge go. The merges run through `applyMerge` and are judged
 * by what `finishWorksheetSnapshot` makes of them.
 */
import type { IStyleData } from "@univerjs/core"
import { expect, it } from "vitest"
import { univerValue } from "../base/univerValues.ts"
import { applyMerge } from "./applyMerge.ts"
import { putCell } from "./putCell.ts"
import { createWorksheetSnapshot, finishWorksheetSnapshot } from "./WorksheetSnapshot.ts"
import { createReadTotals, XLSX_READ_LIMITS } from "./XlsxReadLimits.ts"

const limits = { ...XLSX_READ_LIMITS, maximumRowCount: 10, maximumColumnCount: 5 }

it("drops a styled cell beyond the last column, and refuses one that holds something", () => {
  const snapshot = createWorksheetSnapshot("Sheet", 0)
  const totals = createReadTotals()
  putCell(snapshot, { row: 1, column: 6, nonEmpty: false, value: { s: "a" } }, limits, totals)
  // The cell isn't stored, but its element was counted.
  expect(snapshot).toMatchObject({ cellWorkCount: 1, data: { cellData: {} } })
  expect(() =>
    putCell(snapshot, { row: 1, column: 6, nonEmpty: true, value: { v: 1 } }, limits, totals)
  ).toThrow("Worksheet cell column exceeds the configured limit: 6.")
})

it.each([
  { limit: { maximumCellsPerWorksheet: 2 }, code: "sheet_cell_count_exceeded" },
  { limit: { maximumTotalCells: 2 }, code: "total_cell_count_exceeded" }
])("counts empty cells, too: $code", ({ limit, code }) => {
  const snapshot = createWorksheetSnapshot("Sheet", 0)
  const totals = createReadTotals()
  const put = (column: number) => {
    const cell = { row: 1, column, nonEmpty: false, value: undefined }
    putCell(snapshot, cell, { ...limits, ...limit }, totals)
  }
  // Two cells reach the limit of 2 without passing it, though neither has a value to store.
  put(1)
  put(2)
  expect(() => put(3)).toThrow(expect.objectContaining({ code }))
})

const line = (color: string) => ({ s: univerValue<never>(1), cl: { rgb: color } })

/**
 * Puts the cells, given from 0, into a new sheet, merges its first two rows and columns, and
 * returns the finished sheet with a way to look up borders. `styles` is changed: the merge adds
 * its new styles to it, which is how `bordersOf` finds them.
 */
function merge(styles: Record<string, IStyleData>, cells: Record<number, Record<number, object>>) {
  const snapshot = createWorksheetSnapshot("Sheet", 0)
  const totals = createReadTotals()
  for (const [row, columns] of Object.entries(cells)) {
    for (const [column, value] of Object.entries(columns)) {
      const place = { row: Number(row) + 1, column: Number(column) + 1 }
      putCell(snapshot, { ...place, nonEmpty: "v" in value, value }, limits, totals)
    }
  }
  const range = { startRow: 0, startColumn: 0, endRow: 1, endColumn: 1 }
  const registry = {
    styles,
    registerStyle(style: IStyleData) {
      // The object only grows, so its size gives an id not used before.
      const id = `made${Object.keys(styles).length}`
      styles[id] = style
      return id
    }
  }
  // Only a cell's own style counts here; nothing comes from its row, column or sheet.
  applyMerge(snapshot, range, registry, (_row, _column, cell) => styles[cell?.s as string], true)
  const { data, mergedCells, metrics } = finishWorksheetSnapshot(snapshot, limits)
  const bordersOf = (row: number, column: number) =>
    styles[data.cellData[row]?.[column]?.s as string]?.bd
  return { data, mergedCells, metrics, bordersOf }
}

it("gives the borders of a merge to the cells at its edge", () => {
  const black = line("#000000")
  const red = line("#FF0000")
  const { data, bordersOf, mergedCells, metrics } = merge(
    {
      all: { bl: univerValue(1), bd: { t: black, r: black, b: black, l: black } },
      left: { bd: { l: red } }
    },
    { 0: { 0: { v: "Title", s: "all" } }, 1: { 0: { s: "left" }, 1: { v: "covered" } } }
  )
  expect(bordersOf(0, 0)).toEqual({ t: black, l: black })
  // No cell was here, so both sides come from the first cell.
  expect(bordersOf(0, 1)).toEqual({ t: black, r: black })
  // The cell's own left border wins over the black one, and the bottom that it lacks comes from
  // the first cell.
  expect(bordersOf(1, 0)).toEqual({ b: black, l: red })
  expect(bordersOf(1, 1)).toEqual({ b: black, r: black })
  expect(data.cellData[0]![0]).toMatchObject({ v: "Title" })
  expect(data.cellData[1]![1]).not.toHaveProperty("v")
  // Only cells that existed are recorded, so 0:1 is missing.
  expect(Object.keys(mergedCells)).toEqual(["0:0", "1:0", "1:1"])
  // Two cells held something, and the covered one was taken off the count.
  expect(metrics).toMatchObject({ nonEmptyCellCount: 1, rowCount: 2, columnCount: 2 })
})

it("merges a whole sheet at once", () => {
  const snapshot = createWorksheetSnapshot("Sheet", 0)
  const whole = { startRow: 0, startColumn: 0, endRow: 1_048_575, endColumn: 16_383 }
  const registry = { styles: {}, registerStyle: () => "" }
  // No row is in use and no cell has borders, so neither the rows nor the edge are walked.
  applyMerge(snapshot, whole, registry, () => undefined, true)
  const { data, mergedCells, metrics } = finishWorksheetSnapshot(snapshot, XLSX_READ_LIMITS)
  expect(mergedCells).toEqual({})
  expect(data.cellData).toEqual({})
  expect(metrics.maxMergedCellsPerRange).toBe(1_048_576 * 16_384)
})
