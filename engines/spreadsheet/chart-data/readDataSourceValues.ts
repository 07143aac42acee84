import type { ChartDataPoint, ChartDataSource } from "../charts/SpreadsheetChart.ts"

/** Between the names of the levels of one category, the outer one last as in the file. */
const MULTI_LEVEL_CATEGORY_SEPARATOR = " · "

/** By index, with the empty text where nothing is. */
export function readSpreadsheetChartDataPoints(
  points: readonly ChartDataPoint[]
): readonly string[] {
  // One point may name any index: the list grows with the points, and not with their numbers.
  const most = 1000 + 100 * points.length
  const kept = points.filter(({ index }) => Number.isInteger(index) && index >= 0 && index < most)
  const length = kept.reduce((longest, { index }) => Math.max(longest, index + 1), 0)
  const values = Array.from<string>({ length }).fill("")
  for (const { index, value } of kept) values[index] = value
  return values
}

/** Of several levels, the names of each place together. */
export function readSpreadsheetChartDataSourceValues(
  source: ChartDataSource | undefined
): readonly string[] | undefined {
  if (!source || source.levels.length === 0) return undefined
  const levels = source.levels.map(({ points }) => readSpreadsheetChartDataPoints(points))
  if (levels.length === 1) return levels[0]
  const length = levels.reduce((longest, values) => Math.max(longest, values.length), 0)
  return Array.from({ length }, (_, place) =>
    levels
      .map((values) => values[place] ?? "")
      .filter((value) => value !== "")
      .join(MULTI_LEVEL_CATEGORY_SEPARATOR)
  )
}

/** Of a plain number such as -12.5 or 1e6. Nothing for an empty text, or one with signs of its own. */
export function readFiniteNumber(text: string | undefined): number | undefined {
  const number = /^\s*[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?\s*$/i.test(text ?? "")
    ? Number(text)
    : Number.NaN
  return Number.isFinite(number) ? number : undefined
}
