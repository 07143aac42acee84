import type { ICellData, Nullable } from "@univerjs/core"
import type {
  SpreadsheetCellContent,
  SpreadsheetCellStyle,
  SpreadsheetRange,
  SpreadsheetWorkbookChange,
  WorksheetPatchSource
} from "#engines/spreadsheet/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { getSpreadsheetCellContentFromUniverCellData } from "../conversion/univerCells.ts"
import { univerStyleToCompleteSpreadsheetCellStyle } from "../conversion/univerStyles.ts"

/** For saves that write the records themselves: what is in the cells goes along. */

function readMatrix<Cell>(
  { startRow, startColumn, endRow, endColumn }: SpreadsheetRange,
  read: (row: number, column: number) => Cell
): Cell[][] {
  return Array.from({ length: endRow - startRow + 1 }, (_, row) =>
    Array.from({ length: endColumn - startColumn + 1 }, (_, column) =>
      read(startRow + row, startColumn + column)
    )
  )
}

export const readLegacyContents = (
  sheetName: string,
  sheet: WorksheetPatchSource,
  range: SpreadsheetRange
): SpreadsheetWorkbookChange => ({
  type: "set-cell-content",
  sheetName,
  startRow: range.startRow,
  startColumn: range.startColumn,
  cells: readMatrix(range, (row, column): SpreadsheetCellContent =>
    getSpreadsheetCellContentFromUniverCellData(sheet.getCellData(row, column))
  )
})

const toStyleChange = (
  sheetName: string,
  { startRow, startColumn }: SpreadsheetRange,
  cells: SpreadsheetCellStyle[][]
): SpreadsheetWorkbookChange => ({
  type: "set-cell-style",
  sheetName,
  startRow,
  startColumn,
  cells
})

export const readLegacyStyles = (
  sheetName: string,
  sheet: WorksheetPatchSource,
  range: SpreadsheetRange
): SpreadsheetWorkbookChange =>
  toStyleChange(
    sheetName,
    range,
    readMatrix(range, (row, column) =>
      univerStyleToCompleteSpreadsheetCellStyle(sheet.getCellStyle(row, column))
    )
  )

const noStyle = univerStyleToCompleteSpreadsheetCellStyle(null)

/** What a change of values says of styles: all of a cell's, only what it sets, or that they are gone. */
export function readLegacyStylePatches(
  sheetName: string,
  sheet: WorksheetPatchSource,
  range: SpreadsheetRange,
  cellValue: Readonly<Record<string, Readonly<Record<string, Nullable<ICellData>>>>>,
  replacesStyles: boolean
): SpreadsheetWorkbookChange {
  const styleOf = (row: number, column: number): SpreadsheetCellStyle => {
    const entry = cellValue[row]?.[column]
    if (entry === null) return noStyle
    const stored = univerStyleToCompleteSpreadsheetCellStyle(sheet.getCellStyle(row, column))
    if (replacesStyles || !isRecord(entry?.s)) return stored
    const set = univerStyleToCompleteSpreadsheetCellStyle(entry.s)
    return Object.fromEntries(Object.entries(set).filter(([, value]) => value !== null))
  }
  return toStyleChange(sheetName, range, readMatrix(range, styleOf))
}

export const readLegacyNumberFormats = (
  sheetName: string,
  sheet: WorksheetPatchSource,
  range: SpreadsheetRange,
  isRemoval: boolean
): SpreadsheetWorkbookChange =>
  toStyleChange(
    sheetName,
    range,
    readMatrix(range, (row, column) => ({
      numberFormat: isRemoval ? null : sheet.getCellStyle(row, column)?.n?.pattern.trim() || null
    }))
  )
