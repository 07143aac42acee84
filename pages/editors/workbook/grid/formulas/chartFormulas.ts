/*
 * Turns a chart's reference into a flat list of texts, a column count and a number format. The
 * reference is first split into areas, with defined names looked up in the workbook; each area is
 * then cut to the cells in use, stripped of hidden rows and columns unless they are wanted, and
 * read row by row through a raw or a display reader. Nothing is cached, so each call sees the
 * current cells.
 */
import { FormulaDataModel } from "@univerjs/preset-sheets-core"
import type { FWorkbook, FWorksheet } from "@univerjs/sheets/facade"
import {
  type ChartFormulaResolver,
  EXCEL_LIMITS,
  parseChartReference,
  type SpreadsheetRange
} from "#engines/spreadsheet/index.ts"
import { getNumberFormat } from "../../univer/getNumberFormat.ts"
import { getGridService } from "../../univer/renderUnit.ts"
import type { FollowingFormulas } from "./followingFormulas.ts"
import { createSpillReader } from "./livePatchSource.ts"

/** Reads what charts name, from the workbook as it is now. What is hidden is drawn only where the chart says so. */
export const createChartFormulaResolver =
  (workbook: FWorkbook, following: FollowingFormulas): ChartFormulaResolver =>
  ({ formula, sheetName, valueType, withHidden = false }) => {
    const areas = parseChartReference(following.read(formula), sheetName, (name) =>
      findMeaning(workbook, name, sheetName)
    )
    const values: string[] = []
    let formatCode: string | undefined
    let columnCount = 1
    for (const { sheetName: name, range } of areas ?? []) {
      const sheet = workbook.getSheetByName(name)
      // One missing sheet leaves the whole reference unresolved, even if earlier areas were read.
      if (!sheet) return { type: "unresolved" }
      const inUse = withinUse(sheet, range)
      // An area with nothing in use adds no values, but the others still count.
      if (!inUse) continue
      const { rows, columns } = listCells(sheet, inUse, withHidden)
      const read =
        valueType === "raw" ? createRawReader(workbook, sheet) : createDisplayReader(sheet, inUse)
      for (const row of rows) for (const column of columns) values.push(read(row, column))
      // Only a single area has a width of its own: B2:D5 gives 3 with nothing hidden, while
      // several areas are passed on as one column.
      if (areas?.length === 1) columnCount = columns.length
      // A cell says nothing of a format that its whole column or row has.
      const format = getNumberFormat(sheet.getSheet(), inUse.startRow, inUse.startColumn)
      // The first area with a format decides for all.
      formatCode ??= format?.pattern
    }
    return areas ? { type: "resolved", values, columnCount, formatCode } : { type: "unresolved" }
  }

/** Of a defined name. That of the chart's own sheet comes first. */
function findMeaning(workbook: FWorkbook, name: string, sheetName: string): string | undefined {
  const named = workbook
    .getDefinedNames()
    .filter((one) => one.getName().toLowerCase() === name.toLowerCase())
  const ownId = workbook.getSheetByName(sheetName)?.getSheetId()
  // Without one on the chart's own sheet, the first of that name is taken, whatever its scope.
  const found = named.find((one) => one.getLocalSheetId() === ownId) ?? named[0]
  return found?.getFormulaOrRefString()
}

/** Whole columns and rows end with the last cell in use. Null for those without any. */
function withinUse(sheet: FWorksheet, range: SpreadsheetRange): SpreadsheetRange | null {
  const { startRow, startColumn } = range
  const isWhole = {
    column: range.endRow === EXCEL_LIMITS.rows - 1,
    row: range.endColumn === EXCEL_LIMITS.columns - 1
  }
  // A:A on a sheet whose last used row has index 9 becomes rows 0 to 9. A range such as A1:A50
  // keeps its empty rows and is cut only at the edge of the grid.
  const endRow = Math.min(
    range.endRow,
    isWhole.column ? sheet.getLastRow() : sheet.getMaxRows() - 1
  )
  const endColumn = Math.min(
    range.endColumn,
    isWhole.row ? sheet.getLastColumn() : sheet.getMaxColumns() - 1
  )
  return endRow < startRow || endColumn < startColumn
    ? null
    : { startRow, startColumn, endRow, endColumn }
}

function listCells(
  sheet: FWorksheet,
  { startRow, startColumn, endRow, endColumn }: SpreadsheetRange,
  withHidden: boolean
): { readonly rows: readonly number[]; readonly columns: readonly number[] } {
  const worksheet = sheet.getSheet()
  const list = (start: number, end: number, isVisible: (index: number) => boolean) =>
    Array.from({ length: end - start + 1 }, (_, place) => start + place).filter(
      (index) => withHidden || isVisible(index)
    )
  return {
    rows: list(startRow, endRow, (row) => worksheet.getRowVisible(row)),
    columns: list(startColumn, endColumn, (column) => worksheet.getColVisible(column))
  }
}

/**
 * Takes the sheet's own zero-based row and column, whichever reader it is.
 */
type CellReader = (row: number, column: number) => string

function createRawReader(workbook: FWorkbook, sheet: FWorksheet): CellReader {
  const worksheet = sheet.getSheet()
  // A cell filled by a neighbour's formula may hold no value itself, so the spilled results are
  // asked next. A stored 0 or empty text counts as a value and stays.
  const readSpilled = createSpillReader(getGridService(workbook, FormulaDataModel), workbook, sheet)
  return (row, column) =>
    String(worksheet.getCellRaw(row, column)?.v ?? readSpilled(row, column)?.v ?? "")
}

function createDisplayReader(
  sheet: FWorksheet,
  { startRow, startColumn, endRow, endColumn }: SpreadsheetRange
): CellReader {
  // All texts are fetched at once and indexed from the area's corner: for an area that starts at
  // B3, cell C5 is texts[2][1].
  const texts = sheet
    .getRange(startRow, startColumn, endRow - startRow + 1, endColumn - startColumn + 1)
    .getDisplayValues()
  return (row, column) => texts[row - startRow]?.[column - startColumn] ?? ""
}
