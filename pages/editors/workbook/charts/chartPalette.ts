import {
  type ChartDisplayModel,
  type ChartSeries,
  createMeasuredScatterChartData,
  createSpreadsheetBoxPlotData,
  createSpreadsheetPieChartData,
  getAutomaticSeriesColor,
  getColorOnDark,
  getPointColors,
  getSupportedSeriesColor,
  type PreferredSeriesColor,
  type SpreadsheetChart
} from "#engines/spreadsheet/index.ts"
import { SERIES_COLORS } from "../../../base/design-system/index.ts"

type Palette = Readonly<Record<`--chart-${number}`, string | undefined>>
type Theme = SpreadsheetChart["theme"]

const LINES: ReadonlySet<ChartDisplayModel["type"]> = new Set(["radar", "stock"])
const ONLY_WITH_VALUES = new Map<
  ChartDisplayModel["type"],
  (series: readonly ChartSeries[]) => unknown
>([
  ["scatter", createMeasuredScatterChartData],
  ["bubble", createMeasuredScatterChartData],
  ["boxPlot", createSpreadsheetBoxPlotData]
])
/** Each of their values has a colour. */
const PARTS: ReadonlySet<ChartDisplayModel["type"]> = new Set(["pie", "doughnut", "treemap"])
const PIES: ReadonlySet<ChartDisplayModel["type"]> = new Set(["pie", "doughnut"])

/** The colours of a chart: the ones that its author chose, and the workbook's own for all others. */
export function createChartPalette(
  model: Pick<ChartDisplayModel, "type" | "series">,
  theme: Theme,
  isDark: boolean
): Palette {
  const { type } = model
  const series = listDrawnSeries(model)
  const [first] = series
  const pointColors = PARTS.has(type) && first ? getPointColors(first, theme) : undefined
  // Parts keep their colours when one before them is 0 and isn't drawn.
  const slices = PIES.has(type) ? createSpreadsheetPieChartData(series) : undefined
  const preferredColor = LINES.has(type) ? "line" : "fill"
  const chosen = pointColors ? {} : createSpreadsheetChartSeriesStyle(series, preferredColor, theme)
  return Object.fromEntries(
    Array.from({ length: SERIES_COLORS }, (_, place) => {
      const name = `--chart-${place + 1}` as const
      const index = pointColors ? Number(slices?.[place]?.id ?? place) : series[place]?.index
      const color = pointColors?.get(index ?? place) ?? chosen[name]
      return [name, onPage(color ?? getAutomaticSeriesColor(index ?? place, theme), isDark)]
    })
  )
}

/** Points and boxes leave out what has no values. All others keep their colours. */
function listDrawnSeries({
  type,
  series
}: Pick<ChartDisplayModel, "type" | "series">): readonly ChartSeries[] {
  const createData = ONLY_WITH_VALUES.get(type)
  if (!createData) return series
  return series.flatMap((one, place) =>
    createData([one]) ? [Object.assign({}, one, { index: one.index ?? place })] : []
  )
}

/** What the bars of a series have beside its colour in the palette. */
export const readBarColors = (series: ChartSeries, theme: Theme, isDark: boolean) => ({
  outline: onPage(series.style.line && getSupportedSeriesColor(series, "line", theme), isDark),
  pointColors: new Map(
    Array.from(getPointColors(series, theme), ([index, color]) => [index, onPage(color, isDark)])
  )
})

const onPage = <Color extends string | undefined>(color: Color, isDark: boolean): Color | string =>
  color !== undefined && isDark ? getColorOnDark(color) : color

/** Where a series has no colour of its own, the palette keeps the one that it has. */
export const createSpreadsheetChartSeriesStyle = (
  series: readonly ChartSeries[],
  preferredColor: PreferredSeriesColor,
  theme: Theme
): Palette =>
  Object.fromEntries(
    series.slice(0, SERIES_COLORS).flatMap((one, place) => {
      const kind = "plot" in one ? one.plot?.kind : undefined
      const isLine = kind === "line" || ("isJoined" in one && !one.bubbleSize)
      const ownColor = isLine ? "line" : kind && "fill"
      const color = getSupportedSeriesColor(one, ownColor ?? preferredColor, theme)
      return color === undefined ? [] : [[`--chart-${place + 1}`, color]]
    })
  )
