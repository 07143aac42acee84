/*
 * Writes one change at a time into a workbook held in memory, on the sheet that the change names.
 * The type picks a writer; content and style share one walk over a matrix of entries, which lies
 * at its start cell. Positions come counted from 0 while the library counts from 1, so writers
 * that address cells, rows or columns add 1. The boolean that comes back lets the caller tell
 * which changes failed. Changes of one batch should share one context, since it remembers merged
 * ranges between them.
 */
import type { Cell, CellFormulaValue, Workbook, Worksheet } from "@cj-tech-master/excelts"
import {
  digitWidthOf,
  EXCEL_LIMITS,
  type SpreadsheetCellContent,
  type SpreadsheetCellStyle,
  type SpreadsheetWorkbookChange
} from "#engines/spreadsheet/index.ts"
import { isIndex, isUniverRangeBounds } from "../../capture/ranges.ts"
import { applyCellStyle } from "./applyCellStyle.ts"
import { spreadsheetCellContentToExcelCellValue } from "./excelValues.ts"
import {
  createSpreadsheetWorkbookChangeApplyContext,
  getStyleTargetCells,
  type SpreadsheetWorkbookChangeApplyContext
} from "./styleTargets.ts"

type ChangeOf<Type extends SpreadsheetWorkbookChange["type"]> = Extract<
  SpreadsheetWorkbookChange,
  { readonly type: Type }
>

/** Writes one change into a workbook. False when it doesn't apply there. */
export function applySpreadsheetWorkbookChange(
  workbook: Workbook,
  change: SpreadsheetWorkbookChange,
  context = createSpreadsheetWorkbookChangeApplyContext()
): boolean {
  const sheet = workbook.getWorksheet(change.sheetName)
  if (!sheet) return false
  // A type without a case of its own ends in the default and counts as not applied, without an
  // error.
  switch (change.type) {
    case "set-cell-content":
      return applySpreadsheetCellContentChange(workbook, sheet, change)
    case "set-cell-style":
      return applySpreadsheetCellStyleChange(sheet, change, context)
    case "set-column-width":
      return applySpreadsheetColumnWidthChange(sheet, change)
    case "set-row-height":
      return applySpreadsheetRowHeightChange(sheet, change)
    case "set-column-visibility":
      return applySpreadsheetColumnVisibilityChange(sheet, change)
    case "set-row-visibility":
      return applySpreadsheetRowVisibilityChange(sheet, change)
    case "set-sheet-gridlines":
      return applySpreadsheetSheetGridlinesChange(sheet, change)
    case "add-merged-cells":
    case "remove-merged-cells":
      return applySpreadsheetMergedCellsChange(sheet, change, context)
    // What has become of their cells is told beside them.
    case "clear-all":
    case "move-range":
    default:
      return false
  }
}

function applySpreadsheetCellContentChange(
  workbook: Workbook,
  sheet: Worksheet,
  change: ChangeOf<"set-cell-content">
): boolean {
  const isApplied = forEachCell<SpreadsheetCellContent>(sheet, change, (cell, content) => {
    const value = spreadsheetCellContentToExcelCellValue(content)
    // Formulas are compared in their stored spelling. When they are equal, the other fields of the
    // old value survive; a change without a cached value thus also leaves the old result in place.
    const isSameFormula =
      typeof value === "object" && value && "formula" in value && value.formula === cell.formula
    // The file also says which cells it fills.
    cell.value = isSameFormula ? { ...(cell.value as CellFormulaValue), ...value } : value
  })
  // Other programs compute all formulas anew.
  if (isApplied) workbook.calcProperties = { ...workbook.calcProperties, fullCalcOnLoad: true }
  return isApplied
}

const applySpreadsheetCellStyleChange = (
  sheet: Worksheet,
  change: ChangeOf<"set-cell-style">,
  context: SpreadsheetWorkbookChangeApplyContext
): boolean =>
  forEachCell<SpreadsheetCellStyle>(sheet, change, (cell, style) => {
    // A style given to the first cell of a merged range has to reach the others too, while content
    // goes into that first cell alone.
    for (const target of getStyleTargetCells(cell, context)) applyCellStyle(target, style)
  })

interface Matrix<Entry> {
  readonly startRow: number
  readonly startColumn: number
  readonly cells: readonly (readonly (Entry | undefined)[])[]
}

/** Passes over cells that a merged one covers. False when there was none. */
function forEachCell<Entry>(
  sheet: Worksheet,
  { startRow, startColumn, cells }: Matrix<Entry>,
  write: (cell: Cell, entry: Entry) => void
): boolean {
  if (!isIndex(startRow) || !isIndex(startColumn)) return false
  let isApplied = false
  for (const [rowOffset, row] of cells.entries()) {
    for (const [columnOffset, entry] of row.entries()) {
      const cell = sheet.getCell(startRow + rowOffset + 1, startColumn + columnOffset + 1)
      // An undefined entry leaves its cell alone; to empty a cell takes content of the type
      // "blank". With B2:C3 merged, an entry for C2 is skipped and one for B2 is written.
      if (entry === undefined || (cell.isMerged && cell.master !== cell)) continue
      write(cell, entry)
      isApplied = true
    }
  }
  return isApplied
}

const POINTS_PER_PIXEL = 0.75

function applySpreadsheetColumnWidthChange(
  sheet: Worksheet,
  { column, widthPixels }: ChangeOf<"set-column-width">
): boolean {
  if (!isIndex(column) || !isSize(widthPixels)) return false
  const { name = "Calibri", size = 11 } = sheet.workbook.defaultFont ?? {}
  // The file measures widths in digits of the default font, in steps of 1/256. With digits 18
  // pixels wide, 180 pixels make 10. Wider columns than Excel allows are cut to its limit.
  const digits = Math.round((widthPixels / digitWidthOf(name, size)) * 256) / 256
  sheet.getColumn(column + 1).width = Math.min(digits, EXCEL_LIMITS.columnWidth)
  return true
}

function applySpreadsheetRowHeightChange(
  sheet: Worksheet,
  { row, heightPixels }: ChangeOf<"set-row-height">
): boolean {
  if (!isIndex(row) || !isSize(heightPixels)) return false
  // Heights are in points: 20 pixels make 15.
  sheet.getRow(row + 1).height = Math.min(heightPixels * POINTS_PER_PIXEL, EXCEL_LIMITS.rowHeight)
  return true
}

function applySpreadsheetColumnVisibilityChange(
  sheet: Worksheet,
  { startColumn, endColumn, visible }: ChangeOf<"set-column-visibility">
): boolean {
  // Both ends belong to the range: 2 to 4 reaches the library's columns 3 to 5.
  for (let column = startColumn; column <= endColumn; column++) {
    sheet.getColumn(column + 1).hidden = !visible
  }
  return true
}

function applySpreadsheetRowVisibilityChange(
  sheet: Worksheet,
  { startRow, endRow, visible }: ChangeOf<"set-row-visibility">
): boolean {
  // Both ends are included here too. A hidden row without values gets the sheet's default height,
  // or 15, unless it has a height already.
  for (let index = startRow; index <= endRow; index++) {
    const row = sheet.getRow(index + 1)
    row.hidden = !visible
    // Without anything of its own it would not be written at all.
    if (!visible && !row.hasValues) row.height ??= sheet.properties.defaultRowHeight ?? 15
  }
  return true
}

function applySpreadsheetSheetGridlinesChange(
  sheet: Worksheet,
  { showGridlines: showGridLines }: ChangeOf<"set-sheet-gridlines">
): boolean {
  // A sheet without views gets one to carry the setting; existing ones keep their other fields.
  sheet.views =
    sheet.views.length === 0
      ? [{ showGridLines }]
      : sheet.views.map((view) => ({ ...view, showGridLines }))
  return true
}

function applySpreadsheetMergedCellsChange(
  sheet: Worksheet,
  { type, ranges }: ChangeOf<"add-merged-cells" | "remove-merged-cells">,
  { mergedRangeEndCache }: SpreadsheetWorkbookChangeApplyContext
): boolean {
  let isApplied = false
  // Ranges with invalid bounds are left out before the library sees them. One range that goes
  // through is enough for true, even if others fail.
  for (const { startRow, startColumn, endRow, endColumn } of ranges.filter(isUniverRangeBounds)) {
    const corners = [startRow + 1, startColumn + 1, endRow + 1, endColumn + 1] as const
    try {
      if (type === "add-merged-cells") sheet.mergeCells(...corners)
      else sheet.unMergeCells(...corners)
    } catch {
      // It overlaps another one. The others may still go.
      continue
    }
    // What was remembered about merged ranges no longer fits this sheet, and a later style change
    // in the batch would go to the wrong cells.
    mergedRangeEndCache.delete(sheet)
    isApplied = true
  }
  return isApplied
}

/**
 * Refuses zero, negative numbers, NaN and Infinity, so that none of them ends up as a width or
 * height in the file.
 */
const isSize = (pixels: number): boolean => Number.isFinite(pixels) && pixels > 0
