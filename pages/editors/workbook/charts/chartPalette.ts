import {
  type ChartDisplayModel,
  type ChartSeries,
  getAutomaticSeriesColor,
  getPointColors,
  getSupportedSeriesColor,
  type PreferredSeriesColor,
  type SpreadsheetChart
} from "#engines/spreadsheet/index.ts"
import { SERIES_COLORS } from "../../../base/design-system/index.ts"

type Palette = Readonly<Record<`--chart-${number}`, string>>
type Theme = SpreadsheetChart["theme"]

const LINES: ReadonlySet<ChartDisplayModel["type"]> = new Set(["line", "radar"])
/** Each of their values has a colour. */
const PARTS: ReadonlySet<ChartDisplayModel["type"]> = new Set(["pie", "doughnut", "treemap"])

/** The colours of a chart: the ones that its author chose, and the workbook's own for all others. */
export function createChartPalette(
  { type, series }: Pick<ChartDisplayModel, "type" | "series">,
  theme: Theme
): Palette {
  const automatic = Array.from({ length: SERIES_COLORS }, (_, place) => [
    `--chart-${place + 1}`,
    getAutomaticSeriesColor(series[place]?.index ?? place, theme)
  ])
  const [first] = series
  const chosen =
    PARTS.has(type) && first
      ? Object.fromEntries(
          Array.from(getPointColors(first, theme), ([index, color]) => [
            `--chart-${index + 1}`,
            color
          ])
        )
      : createSpreadsheetChartSeriesStyle(series, LINES.has(type) ? "line" : "fill", theme)
  return { ...Object.fromEntries(automatic), ...chosen }
}

/** Where a series has no colour of its own, the palette keeps the one that it has. */
export const createSpreadsheetChartSeriesStyle = (
  series: readonly ChartSeries[],
  preferredColor: PreferredSeriesColor,
  theme: Theme
): Palette =>
  Object.fromEntries(
    series.slice(0, SERIES_COLORS).flatMap((one, place) => {
      const isLine = "plot" in one && one.plot?.kind === "line"
      const color = getSupportedSeriesColor(one, isLine ? "line" : preferredColor, theme)
      return color === undefined ? [] : [[`--chart-${place + 1}`, color]]
    })
  )
