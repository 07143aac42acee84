import type { ChartSeries, ChartText } from "../charts/SpreadsheetChart.ts"

/** What rows of chart data have their category under. No series has this name. */
export const SPREADSHEET_CHART_CATEGORY_KEY = "category"

/** A text of white space says nothing. */
export function readSpreadsheetChartText(text: ChartText | undefined, fallback: string): string {
  const written = text?.text?.trim()
  return written ? written : fallback
}

/** A series that isn't drawn has its number all the same. */
export const nameOfSeries = ({ name }: Pick<ChartSeries, "name">, place: number): string =>
  readSpreadsheetChartText(name, `Series ${place + 1}`)

/** The first with a name keeps it. Later ones get the lowest number that nobody has. */
export function createUniqueSeriesNames(seriesNames: readonly string[]): readonly string[] {
  const names = seriesNames.map((name, place) => name.trim() || `Series ${place + 1}`)
  const reserved = new Set([SPREADSHEET_CHART_CATEGORY_KEY, ...names])
  const used = new Set([SPREADSHEET_CHART_CATEGORY_KEY])
  /** A thousand series with one name needn't all begin at 2. */
  const nextNumbers = new Map<string, number>()
  return names.map((name) => {
    let own = name
    if (used.has(name)) {
      let number = nextNumbers.get(name) ?? 2
      while (reserved.has(`${name} ${number}`) || used.has(`${name} ${number}`)) number++
      nextNumbers.set(name, number + 1)
      own = `${name} ${number}`
    }
    used.add(own)
    return own
  })
}
