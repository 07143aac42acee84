/*
 * Turns grid mutations of rows and columns into workbook changes. The mutation only says where
 * something happened, while widths and heights are read from the sheet's grid. Unreadable ranges
 * give null, whereas a mutation without ranges gives an empty list, so `ranges &&` passes on the
 * first and maps the second.
 */
import type { SpreadsheetWorkbookChange } from "#engines/spreadsheet/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { CapturedSheet } from "./CapturedWorkbook.ts"
import type { MutationParams } from "./editMutations.ts"
import { getMutationRanges, getRangeIndexes } from "./ranges.ts"

/** Null for what can't be read. */
type Captured = readonly SpreadsheetWorkbookChange[] | null

/**
 * One change for each range, since a single flag holds for all its columns.
 */
export function captureColumnVisibility(
  params: MutationParams,
  { name: sheetName }: CapturedSheet,
  visible: boolean
): Captured {
  const ranges = getMutationRanges(params, "columns")
  return (
    ranges &&
    ranges.map(({ startColumn, endColumn }) => ({
      type: "set-column-visibility",
      sheetName,
      startColumn,
      endColumn,
      visible
    }))
  )
}

export function captureRowVisibility(
  params: MutationParams,
  { name: sheetName }: CapturedSheet,
  visible: boolean
): Captured {
  const ranges = getMutationRanges(params, "rows")
  return (
    ranges &&
    ranges.map(({ startRow, endRow }) => ({
      type: "set-row-visibility",
      sheetName,
      startRow,
      endRow,
      visible
    }))
  )
}

/**
 * One change for each column, as columns of one range may differ in width. Ranges 2-4 and 4-5 give
 * four changes, for 2, 3, 4 and 5, because `getRangeIndexes` drops the repeated 4.
 */
export function captureColumnWidths(
  params: MutationParams,
  { name: sheetName, grid }: CapturedSheet
): Captured {
  const ranges = getMutationRanges(params, "columns")
  return (
    ranges &&
    getRangeIndexes(ranges, "columns").map((column) => ({
      type: "set-column-width",
      sheetName,
      column,
      widthPixels: grid.getColumnWidth(column)
    }))
  )
}

export function captureRowHeights(params: MutationParams, sheet: CapturedSheet): Captured {
  const ranges = getMutationRanges(params, "rows")
  return ranges && toRowHeights(getRangeIndexes(ranges, "rows"), sheet)
}

export function captureFittedRows(
  { rowsAutoHeightInfo }: MutationParams,
  sheet: CapturedSheet
): Captured {
  if (!Array.isArray(rowsAutoHeightInfo)) return null
  // An entry that is no record becomes null here, so that the check below refuses the whole list
  // instead of skipping a row.
  const rows = (rowsAutoHeightInfo as unknown[]).map((info) =>
    isRecord(info) ? info["row"] : null
  )
  return rows.every((row) => typeof row === "number") ? toRowHeights(rows, sheet) : null
}

const toRowHeights = (
  rows: readonly number[],
  { name: sheetName, grid }: CapturedSheet
): readonly SpreadsheetWorkbookChange[] =>
  rows.map((row) => ({
    type: "set-row-height",
    sheetName,
    row,
    heightPixels: grid.getRowHeight(row)
  }))
