import type { ChartSeries } from "../charts/SpreadsheetChart.ts"
import type { ValueUnit } from "./getValueUnit.ts"

/** 1 January 1970 as cells count days: from 1900, or from 1904 in files of old Macs. */
export const FIRST_DAY = { 1900: 25_569, 1904: 24_107 }

/** How values are drawn that their cells have as parts of a whole or of a day, or as days. */
export function createValueScale(
  { factor, isDay }: ValueUnit = {},
  { countsFrom1904 = false }: Pick<ChartSeries, "countsFrom1904">
): (value: number) => number {
  if (isDay) return (value) => value - FIRST_DAY[countsFrom1904 ? 1904 : 1900]
  // 0.07 is 7 %, and not 7.000000000000001 %.
  return factor ? (value) => Number((factor * value).toPrecision(14)) : (value) => value
}
