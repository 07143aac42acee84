import {
  formatRangeReference,
  formatSheetName,
  isRangeWithin,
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

export const formatSpreadsheetSelectionRange = (
  range: SpreadsheetRange,
  sheetName: string
): string => formatSpreadsheetSheetScopedReference(formatRangeReference(range), sheetName)

const formatSpreadsheetSheetScopedReference = (reference: string, sheetName: string): string =>
  `${formatSheetName(sheetName)}!${reference}`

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
  if (cell.startRow !== cell.endRow || cell.startColumn !== cell.endColumn) return undefined
  return charts.find((chart) => chart.sheetName === sheetName && isRangeWithin(cell, chart.anchor))
}
