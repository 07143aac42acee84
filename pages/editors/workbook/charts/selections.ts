import {
  formatCellReference,
  isZeroBasedWorksheetRange,
  type SpreadsheetChart,
  type SpreadsheetRange
} from "#engines/spreadsheet/index.ts"
import { getSpreadsheetChartTitle, getSpreadsheetChartTypeLabel } from "./chartTexts.ts"

/** What of a workbook somebody means: cells of one sheet, or a chart on it. */
export interface SpreadsheetSelection {
  readonly type: "spreadsheet"
  readonly label: string
  readonly ranges: readonly SpreadsheetRange[]
  readonly sheetName: string
  readonly selection?: {
    readonly type: "chart"
    readonly chartTitle: string
    readonly chartType: string
  }
}

const SPREADSHEET_CHART_TITLE_MAX_LENGTH = 200

/** Nothing when none of the ranges can be on a sheet. */
export function createSpreadsheetRangeSelection({
  ranges,
  sheetName
}: Pick<SpreadsheetSelection, "ranges" | "sheetName">): SpreadsheetSelection | undefined {
  const kept = ranges.map(normalizeSpreadsheetSelectionRange).filter(isSpreadsheetSelectionRange)
  const label = kept.map((range) => formatSpreadsheetSelectionRange(range, sheetName)).join(", ")
  return label === "" ? undefined : { type: "spreadsheet", label, ranges: kept, sheetName }
}

/** The grid may say more than a file has cells for. */
const isSpreadsheetSelectionRange = isZeroBasedWorksheetRange

const normalizeSpreadsheetSelectionRange = (range: SpreadsheetRange): SpreadsheetRange => ({
  startRow: Math.min(range.startRow, range.endRow),
  startColumn: Math.min(range.startColumn, range.endColumn),
  endRow: Math.max(range.startRow, range.endRow),
  endColumn: Math.max(range.startColumn, range.endColumn)
})

export function formatSpreadsheetSelectionRange(
  { startRow, startColumn, endRow, endColumn }: SpreadsheetRange,
  sheetName: string
): string {
  const start = formatCellReference(startColumn, startRow)
  const end = formatCellReference(endColumn, endRow)
  const reference = start === end ? start : `${start}:${end}`
  return formatSpreadsheetSheetScopedReference(reference, sheetName)
}

/** As formulas write it: most names stand in quotes, and a quote in them is doubled. */
const formatSpreadsheetSheetScopedReference = (reference: string, sheetName: string): string =>
  /^[\p{L}_][\p{L}\p{N}_]*$/u.test(sheetName) && !/^[a-z]{1,3}\d+$/i.test(sheetName)
    ? `${sheetName}!${reference}`
    : `'${sheetName.replaceAll("'", "''")}'!${reference}`

export function createSpreadsheetChartSelection(chart: SpreadsheetChart): SpreadsheetSelection {
  const { anchor, sheetName } = chart
  const { startRow, startColumn, endRow, endColumn } = anchor
  const title = getSpreadsheetChartTitle(chart).slice(0, SPREADSHEET_CHART_TITLE_MAX_LENGTH)
  return {
    type: "spreadsheet",
    label: formatSpreadsheetChartLabel(title, sheetName),
    ranges: [{ startRow, startColumn, endRow, endColumn }],
    sheetName,
    selection: { type: "chart", chartTitle: title, chartType: getSpreadsheetChartTypeLabel(chart) }
  }
}

const formatSpreadsheetChartLabel = (title: string, sheetName: string): string =>
  formatSpreadsheetSheetScopedReference(
    `"${escapeSpreadsheetChartTitle(title, 2 * SPREADSHEET_CHART_TITLE_MAX_LENGTH)}"`,
    sheetName
  )

/** For a text in quotes. What would be too long ends before the character that doesn't fit. */
export function escapeSpreadsheetChartTitle(title: string, maxLength: number): string {
  let escaped = ""
  for (const character of title) {
    const next = character === '"' ? '""' : character
    if (escaped.length + next.length > maxLength) break
    escaped += next
  }
  return escaped
}

/** The chart over a cell, if one cell is all that is selected. */
export function findSpreadsheetChartAtSelection(
  { ranges, sheetName }: Pick<SpreadsheetSelection, "ranges" | "sheetName">,
  charts: readonly SpreadsheetChart[]
): SpreadsheetChart | undefined {
  const [cell] = ranges
  if (!cell || ranges.length > 1) return undefined
  const { startRow: row, startColumn: column, endRow, endColumn } = cell
  if (row !== endRow || column !== endColumn) return undefined
  return charts.find(
    ({ anchor, sheetName: own }) =>
      own === sheetName &&
      row >= anchor.startRow &&
      row <= anchor.endRow &&
      column >= anchor.startColumn &&
      column <= anchor.endColumn
  )
}
