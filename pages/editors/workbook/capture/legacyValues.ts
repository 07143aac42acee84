/*
 * Builds changes that carry cell contents or styles, read from the sheet at the moment of the
 * call. Every reader walks its range through `readMatrix` and anchors the result at the range's
 * first cell. They differ in how much of a style they name: all of it, only the fields that a
 * mutation sets, or the number format alone.
 */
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
  // Both ends of a range belong to it, hence the `+ 1`: rows 3-5 give three lists. `read` gets
  // positions in the sheet, not in the matrix.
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

/**
 * The change has no end row or column, so the size of `cells` alone tells how far it reaches.
 */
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

/** By the grid's names for them. */
const FIELDS = {
  bg: "backgroundColor",
  bl: "bold",
  bd: "border",
  cl: "fontColor",
  ff: "fontFamily",
  fs: "fontSize",
  ht: "horizontalAlign",
  it: "italic",
  n: "numberFormat",
  stf: "shrinkToFit",
  st: "strikethrough",
  ul: "underline",
  vt: "verticalAlign",
  tb: "wrapText"
} as const satisfies Readonly<Record<string, keyof SpreadsheetCellStyle>>

/**
 * Stands for each emptied cell in the patches below.
 */
const noStyle = univerStyleToCompleteSpreadsheetCellStyle(null)

/** What a change of values says of styles: all of a cell's, only what it sets, or that they are gone. */
export function readLegacyStylePatches(
  sheetName: string,
  sheet: WorksheetPatchSource,
  range: SpreadsheetRange,
  cellValue: Readonly<Record<string, Readonly<Record<string, Nullable<ICellData>>>>>,
  replacesStyles: boolean
): SpreadsheetWorkbookChange {
  // For an entry whose `s` is `{ bl: 1 }`, the result holds `bold` alone, with the value stored in
  // the sheet rather than the one in the entry. A key counts by being there, even if its value is
  // null.
  const styleOf = (row: number, column: number): SpreadsheetCellStyle => {
    const entry = cellValue[row]?.[column]
    // Only null means emptied. A missing entry is undefined and goes on to the stored style.
    if (entry === null) return noStyle
    const stored = univerStyleToCompleteSpreadsheetCellStyle(sheet.getCellStyle(row, column))
    const set = entry?.s
    // An `s` that is no record, or is absent, can't be split into fields, so the whole stored
    // style is taken.
    if (replacesStyles || !isRecord(set)) return stored
    // Of a border, a change may name one side alone.
    return Object.fromEntries(
      Object.entries(FIELDS).flatMap(([key, name]) => (key in set ? [[name, stored[name]]] : []))
    )
  }
  return toStyleChange(sheetName, range, readMatrix(range, styleOf))
}

/**
 * A removal writes null without looking at the sheet. Otherwise a missing pattern and a blank one
 * both become null, which is why `||` follows the trim.
 */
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
