/*
 * Draws a chart of a workbook by its type. The outer component puts the palette on a wrapper and
 * scales the frame with the grid, then a table at the end picks the component for the type. Each
 * of these turns the series into data and hands that to a chart of the design system, or shows
 * just a title when there is no data. Simple types are built by `createPreview`; scatter and
 * category charts have components of their own, because they also need axes or colours for their
 * bars.
 */
import { memo, type ReactNode, useMemo } from "react"
import {
  type ChartDisplayModel,
  type ChartSeries,
  createMeasuredScatterChartData,
  createSpreadsheetBoxPlotData,
  createSpreadsheetCategoryRows,
  createSpreadsheetFunnelChartData,
  createSpreadsheetHistogramValues,
  createSpreadsheetPieChartData,
  createSpreadsheetStockData,
  createSpreadsheetTreemapChartData,
  createSpreadsheetWaterfallData,
  SPREADSHEET_CHART_CATEGORY_KEY,
  type SpreadsheetChart,
  type ValueUnit
} from "#engines/spreadsheet/index.ts"
import {
  SivoBoxPlotChart,
  SivoChartFrame,
  SivoCombinedChart,
  SivoFlex,
  SivoFunnelChart,
  SivoHistogramChart,
  SivoPieChart,
  SivoRadarChart,
  SivoScatterChart,
  SivoStockChart,
  SivoTreemapChart,
  SivoWaterfallChart,
  useIsDark
} from "../../../base/design-system/index.ts"
import { createChartPalette, readBarColors } from "./chartPalette.ts"
import { getOwnChartTitle } from "./chartTexts.ts"
import { useChartTitle } from "./useChartTitle.ts"

/**
 * `displayModel` is the chart's own, passed beside it so that the components can take it apart
 * directly.
 */
interface PreviewProps {
  readonly chart: SpreadsheetChart
  readonly displayModel: ChartDisplayModel
}

const CHART_PREVIEW_CLASS_NAME = "rounded-control border border-default bg-card p-3"

/** A chart of a workbook, in the colours that its author gave it. */
export const SpreadsheetChartPreview = memo(function SpreadsheetChartPreview({
  chart,
  zoom = 1
}: {
  readonly chart: SpreadsheetChart
  /** Of the grid that it lies over. */
  readonly zoom?: number | undefined
}) {
  const { theme, displayModel } = chart
  const isDark = useIsDark()
  // The palette consists of CSS custom properties such as `--chart-1`. Set as the wrapper's style,
  // they are inherited by all that is drawn inside it.
  const palette = useMemo(
    () => createChartPalette(displayModel, theme, isDark),
    [displayModel, isDark, theme]
  )
  return (
    <div className="size-full" style={palette}>
      <SivoChartFrame scale={zoom} className={CHART_PREVIEW_CLASS_NAME}>
        {renderSpreadsheetChartPreview(chart)}
      </SivoChartFrame>
    </div>
  )
})

function renderSpreadsheetChartPreview(chart: SpreadsheetChart): ReactNode {
  // Rendered as a component and not called as a function, since each preview has hooks of its own.
  // From "column" to "bar" the component stays the same and keeps its state; from "bar" to "pie"
  // React mounts another.
  const Preview = previews[chart.displayModel.type]
  return <Preview chart={chart} displayModel={chart.displayModel} />
}

/** What a preview shows: made anew only when the series change. Nothing where there is nothing to draw. */
const createPreview = <Data,>(
  createData: (series: readonly ChartSeries[]) => Data | undefined,
  draw: (data: Data, title: string | undefined, props: PreviewProps) => ReactNode
) =>
  function ChartPreview(props: PreviewProps) {
    const { series } = props.displayModel
    // `createData` is fixed for each component that `createPreview` makes, so `series` is the only
    // dependency. It is compared by identity: a new array with equal contents is computed again.
    const data = useMemo(() => createData(series), [series])
    // A drawn chart gets only the title that its author wrote, or none. The empty preview asks
    // `useChartTitle` instead, as a title is all it has to show.
    const title = getOwnChartTitle(props.chart)
    const getTitle = useChartTitle()
    return data === undefined ? (
      <EmptyChartPreview title={getTitle(props.chart)} />
    ) : (
      draw(data, title, props)
    )
  }

function EmptyChartPreview({ title }: { readonly title: string }) {
  return (
    <SivoFlex className="size-full items-center justify-center">
      <p className="text-center text-ui-xs text-muted">{title}</p>
    </SivoFlex>
  )
}

/**
 * Serves two types, so it looks at the type again: "pie" is drawn full, and "doughnut" with a
 * hole.
 */
const PieChartPreview = createPreview(
  createSpreadsheetPieChartData,
  (data, title, { displayModel: { type } }) => (
    <SivoPieChart data={data} title={title} shape={type === "pie" ? "pie" : "donut"} />
  )
)
const BoxPlotChartPreview = createPreview(createSpreadsheetBoxPlotData, (data, title) => (
  <SivoBoxPlotChart data={data} title={title} showLegend={false} />
))
const FunnelChartPreview = createPreview(createSpreadsheetFunnelChartData, (data, title) => (
  <SivoFunnelChart data={data} title={title} />
))
const HistogramChartPreview = createPreview(createSpreadsheetHistogramValues, (values, title) => (
  <SivoHistogramChart values={values} title={title} />
))
const TreemapChartPreview = createPreview(createSpreadsheetTreemapChartData, (data, title) => (
  <SivoTreemapChart data={data} title={title} />
))
const StockChartPreview = createPreview(createSpreadsheetStockData, (data, title) => (
  <SivoStockChart data={data} title={title} />
))
const WaterfallChartPreview = createPreview(createSpreadsheetWaterfallData, (data, title) => (
  <SivoWaterfallChart data={data} title={title} />
))
/**
 * The names of the series are also the keys by which their values are found in the rows. Filling
 * holds for the whole chart: one area among three series fills all three.
 */
const RadarChartPreview = createPreview(
  createSpreadsheetCategoryRows,
  ({ rows, series }, title) => (
    <SivoRadarChart
      data={rows}
      xAxis={SPREADSHEET_CHART_CATEGORY_KEY}
      yAxisKeys={series.map(({ name }) => name)}
      isFilled={series.some(({ plot }) => plot.kind === "area")}
      title={title}
    />
  )
)

/** Points and bubbles. */
function ScatterChartPreview({ chart, displayModel }: PreviewProps) {
  const { series, axisNames } = displayModel
  const title = getOwnChartTitle(chart)
  const getTitle = useChartTitle()
  // Data and axes are made together, because the units of the axes come out of the same measuring
  // as the points. Undefined data passes through the `&&` and leads to the empty preview.
  const drawn = useMemo(() => {
    const made = createMeasuredScatterChartData(series)
    const toAxis = (name?: string, unit?: ValueUnit) => ({
      name,
      unit: unit?.sign,
      areDays: unit?.isDay
    })
    return (
      made && {
        data: made.data,
        xAxis: toAxis(axisNames?.categories, made.xUnit),
        yAxis: toAxis(axisNames?.values, made.yUnit)
      }
    )
  }, [axisNames, series])
  return drawn ? (
    <SivoScatterChart {...drawn} title={title} />
  ) : (
    <EmptyChartPreview title={getTitle(chart)} />
  )
}

/** Columns, bars, lines and areas. */
function CategoryChartPreview({ chart, displayModel }: PreviewProps) {
  // The type matters here only for "bar", which lays the columns on their side. Whether a series
  // is a column, a line or an area comes with its `plot`.
  const { type, series, axisNames, isReversed, gaps } = displayModel
  const title = getOwnChartTitle(chart)
  const getTitle = useChartTitle()
  const { theme } = chart
  const isDark = useIsDark()
  // Theme and dark mode are dependencies because the colours of single bars and outlines are part
  // of the data, unlike the palette, which reaches the chart through CSS.
  const data = useMemo(() => {
    const made = createSpreadsheetCategoryRows(series)
    // Colours are looked up in `series` by place, so the made series must come in the same order
    // as the given ones. In `Object.assign` the later objects win: `plot` over the values, and
    // both over the key and colours.
    return (
      made && {
        ...made,
        series: made.series.map(({ name, plot, ...values }, place) =>
          Object.assign(
            { key: name, ...readBarColors(series[place]!, theme, isDark) },
            values,
            plot
          )
        )
      }
    )
  }, [isDark, series, theme])
  // Must stay below the hooks: returning before one of them would change their number between
  // renders, which React doesn't allow.
  if (!data) return <EmptyChartPreview title={getTitle(chart)} />
  return (
    <SivoCombinedChart
      data={data.rows}
      xAxis={SPREADSHEET_CHART_CATEGORY_KEY}
      days={data.days}
      series={data.series}
      isLying={type === "bar"}
      axisNames={axisNames}
      isReversed={isReversed}
      gaps={gaps}
      title={title}
    />
  )
}

/**
 * Typed by all chart types, so a new type doesn't compile until it has a preview here. The table
 * is read only while rendering, which is why it can stand below the function that uses it.
 */
const previews: Readonly<Record<ChartDisplayModel["type"], (props: PreviewProps) => ReactNode>> = {
  column: CategoryChartPreview,
  bar: CategoryChartPreview,
  line: CategoryChartPreview,
  area: CategoryChartPreview,
  combined: CategoryChartPreview,
  pie: PieChartPreview,
  doughnut: PieChartPreview,
  scatter: ScatterChartPreview,
  bubble: ScatterChartPreview,
  radar: RadarChartPreview,
  stock: StockChartPreview,
  boxPlot: BoxPlotChartPreview,
  funnel: FunnelChartPreview,
  histogram: HistogramChartPreview,
  treemap: TreemapChartPreview,
  waterfall: WaterfallChartPreview
}
