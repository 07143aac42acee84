/*
 * Collects the formulas in a chart's fallback model, reads each as a reference and looks for cells
 * in common on the named sheet. Formulas that can't be read as references count for nothing.
 */
import {
  haveCommonCells,
  parseChartReference,
  type SpreadsheetChart,
  type SpreadsheetRange
} from "#engines/spreadsheet/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"

/** Whether a chart, on whichever sheet, is drawn from some of the cells. */
export const isChartedWithin = (
  range: SpreadsheetRange,
  sheetName: string,
  charts: readonly SpreadsheetChart[]
): boolean =>
  charts.some(({ fallbackDisplayModel, sheetName: own }) =>
    listFormulas(fallbackDisplayModel)
      .flatMap((formula) => parseChartReference(formula, own, () => undefined) ?? [])
      .some((area) => area.sheetName === sheetName && haveCommonCells(area.range, range))
  )

/**
 * Goes down through arrays and records of any depth, so titles and series need no handling of
 * their own. A record with a text as `formula` ends the descent there.
 */
function listFormulas(part: unknown): readonly string[] {
  if (Array.isArray(part)) return part.flatMap(listFormulas)
  if (!isRecord(part)) return []
  const { formula } = part
  return typeof formula === "string" ? [formula] : Object.values(part).flatMap(listFormulas)
}
