/*
 * Builds the charts of a workbook and reduces whatever went wrong to a count, given as an import
 * warning.
 */
import {
  createSpreadsheetChartsFromDisplayMetadata,
  type SpreadsheetChart,
  type SpreadsheetDrawings,
  type SpreadsheetImportWarning
} from "#engines/spreadsheet/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"

/** A chart that can't be read never keeps a workbook closed. */
export function parseSpreadsheetWorkbookCharts(
  drawings: Pick<SpreadsheetDrawings, "chartBearingDrawings" | "chartParts" | "theme">
): {
  readonly charts: readonly SpreadsheetChart[]
  readonly importWarnings: readonly SpreadsheetImportWarning[]
} {
  try {
    const { charts, warnings } = createSpreadsheetChartsFromDisplayMetadata(drawings)
    return { charts, importWarnings: createChartDisplayWarnings(warnings.length) }
  } catch (error) {
    logFailure("Spreadsheet chart preview failed.", error)
    // How many charts are lost is unknown after a throw, so the whole failure counts as 1.
    return { charts: [], importWarnings: createChartDisplayWarnings(1) }
  }
}

/**
 * Three warnings become one entry with a count of 3, and none gives an empty list.
 */
const createChartDisplayWarnings = (count: number): readonly SpreadsheetImportWarning[] =>
  count > 0 ? [{ code: "chart_not_displayed", count }] : []
