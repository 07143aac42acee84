/*
 * Turns the reference of a chart into a list of texts and a number format. The formula is parsed
 * into areas, each area is cut down to what the sheet uses, and its visible cells are read row by
 * row. Nothing is kept between calls, so each one sees the current cells.
 */
import type { FWorkbook, FWorksheet } from "@univerjs/sheets/facade"
import {
  type ChartFormulaResolver,
  EXCEL_LIMITS,
  parseChartReference,
  type SpreadsheetRange
} from "#engines/spreadsheet/index.ts"

/** Reads what charts name, from the workbook as it is now. What is hidden isn't drawn. */
export const createChartFormulaResolver =
  (workbook: FWorkbook): ChartFormulaResolver =>
  ({ formula, sheetName, valueType }) => {
    const areas = parseChartReference(formula, sheetName, (name) =>
      findMeaning(workbook, name, sheetName)
    )
    const values: string[] = []
    let formatCode: string | undefined
    for (const { sheetName: name, range } of areas ?? []) {
      const sheet = workbook.getSheetByName(name)
      // One unknown sheet makes the whole reference unresolved, even if earlier areas have been
      // read. An area without cells in use merely adds no values.
      if (!sheet) return { type: "unresolved" }
      const read = valueType === "raw" ? readRawValues : readDisplayedValues
      const inUse = withinUse(sheet, range)
      if (!inUse) continue
      for (const value of read(sheet, inUse)) values.push(value)
      // The format comes from the first cell of the area, even a hidden one. If that has no
      // pattern, the next area is asked.
      const first = sheet.getSheet().getCellRaw(inUse.startRow, inUse.startColumn)
      formatCode ??= workbook.getWorkbook().getStyles().getStyleByCell(first)?.n?.pattern
    }
    return areas ? { type: "resolved", values, formatCode } : { type: "unresolved" }
  }

/** Of a defined name. That of the chart's own sheet comes first. */
function findMeaning(workbook: FWorkbook, name: string, sheetName: string): string | undefined {
  const named = workbook
    .getDefinedNames()
    .filter((one) => one.getName().toLowerCase() === name.toLowerCase())
  const ownId = workbook.getSheetByName(sheetName)?.getSheetId()
  const found = named.find((one) => one.getLocalSheetId() === ownId) ?? named[0]
  return found?.getFormulaOrRefString()
}

/** Whole columns and rows end with the last cell in use. Null for those without any. */
function withinUse(sheet: FWorksheet, range: SpreadsheetRange): SpreadsheetRange | null {
  const { startRow, startColumn } = range
  // If a sheet's last used row has index 11, a reference to the whole of column A ends there,
  // while A1:A50 keeps its end at index 49 and yields empty texts for the rest.
  const isWhole = {
    column: range.endRow === EXCEL_LIMITS.rows - 1,
    row: range.endColumn === EXCEL_LIMITS.columns - 1
  }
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

function* visibleCells(
  sheet: FWorksheet,
  { startRow, startColumn, endRow, endColumn }: SpreadsheetRange
): Generator<readonly [row: number, column: number]> {
  const worksheet = sheet.getSheet()
  for (let row = startRow; row <= endRow; row++) {
    if (!worksheet.getRowVisible(row)) continue
    for (let column = startColumn; column <= endColumn; column++) {
      if (worksheet.getColVisible(column)) yield [row, column]
    }
  }
}

function* readRawValues(sheet: FWorksheet, range: SpreadsheetRange): Generator<string> {
  const worksheet = sheet.getSheet()
  // Empty cells yield an empty text instead of being left out, so values keep their places
  // relative to other series.
  for (const [row, column] of visibleCells(sheet, range)) {
    yield String(worksheet.getCellRaw(row, column)?.v ?? "")
  }
}

function* readDisplayedValues(sheet: FWorksheet, range: SpreadsheetRange): Generator<string> {
  const { startRow, startColumn, endRow, endColumn } = range
  const texts = sheet
    .getRange(startRow, startColumn, endRow - startRow + 1, endColumn - startColumn + 1)
    .getDisplayValues()
  for (const [row, column] of visibleCells(sheet, range)) {
    // The texts cover hidden cells too and count from the corner of the range: with `startRow` 4,
    // row 6 is `texts[2]`.
    yield texts[row - startRow]?.[column - startColumn] ?? ""
  }
}
