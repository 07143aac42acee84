import {
  forEachChild,
  getAttr,
  getChild,
  getChildArray,
  hasChild,
  localName,
  type XmlNode
} from "../../office-files/index.ts"
import { readChartText } from "./readChartText.ts"
import {
  readStandardDataSourceXml,
  readWholeNumber,
  toDisplayDataSource
} from "./readDataSource.ts"
import { readPointFills, readSeriesStyle } from "./readSeriesStyle.ts"
import type {
  CategoryChartSeries,
  ChartDisplayModel,
  ChartDisplayType,
  ChartSeries,
  ChartSeriesPlot,
  XyChartSeries
} from "./SpreadsheetChart.ts"

const PLOT_KINDS: Readonly<Record<string, ChartSeriesPlot["kind"]>> = {
  barChart: "bar",
  bar3DChart: "bar",
  lineChart: "line",
  line3DChart: "line",
  areaChart: "area",
  area3DChart: "area"
}

const OTHER_TYPES: Readonly<Record<string, ChartDisplayType>> = {
  pieChart: "pie",
  pie3DChart: "pie",
  ofPieChart: "pie",
  doughnutChart: "doughnut",
  scatterChart: "scatter",
  bubbleChart: "bubble",
  radarChart: "radar",
  stockChart: "stock"
}

/** Nothing for a chart of a kind that isn't shown, or without a series. */
export function parseStandardChartDisplay(chartSpace: XmlNode): ChartDisplayModel | undefined {
  const chart = getChild(chartSpace, "chart")
  const plotArea = getChild(chart, "plotArea")
  const groups: { readonly type: ChartDisplayType; readonly series: readonly ChartSeries[] }[] = []
  forEachChild(plotArea, (qualified, group) => {
    const name = localName(qualified)
    const kind = Object.hasOwn(PLOT_KINDS, name) ? PLOT_KINDS[name] : undefined
    const type = kind ? typeOf(kind, group) : Object.hasOwn(OTHER_TYPES, name) && OTHER_TYPES[name]
    if (!type) return
    const isXy = type === "scatter" || type === "bubble"
    const series: readonly ChartSeries[] = isXy ? readXySeries(group) : readCategorySeries(group)
    const isFilled = getAttr(getChild(group, "radarStyle"), "val") === "filled"
    const plot = kind ? readPlot(kind, group, plotArea) : isFilled && ({ kind: "area" } as const)
    const marked = getChildArray(group, "ser").map((one) => kind === "line" && hasMarks(one))
    groups.push({
      type,
      series: plot ? series.map((one, place) => withPlot(one, plot, marked[place])) : series
    })
  })
  const title = getChild(chart, "title")
  const type = chooseType(groups.map((group) => group.type))
  const series = groups
    // Prices are often drawn over the bars of their volumes, which belong to them.
    .filter((group) => type === "combined" || group.type === type || type === "stock")
    .flatMap((group) => group.series)
    .toSorted((one, other) => (one.order ?? 0) - (other.order ?? 0))
  if (!type || series.length === 0) return undefined
  return { type, title: readChartText(title) ?? automaticTitle(title, series), series }
}

const withPlot = (
  series: ChartSeries,
  plot: ChartSeriesPlot,
  isMarked: boolean | undefined
): ChartSeries => ({ ...series, plot: isMarked ? { ...plot, hasMarks: true } : plot })

/** A line has marks unless it says that it has none. */
const hasMarks = (series: XmlNode): boolean =>
  getAttr(getChild(getChild(series, "marker"), "symbol"), "val") !== "none"

const typeOf = (kind: ChartSeriesPlot["kind"], group: XmlNode): ChartDisplayType =>
  kind !== "bar" ? kind : getAttr(getChild(group, "barDir"), "val") === "bar" ? "bar" : "column"

/** Of a chart whose series are drawn in several ways. */
function chooseType(types: readonly ChartDisplayType[]): ChartDisplayType | undefined {
  const [first] = types
  if (types.includes("stock")) return "stock"
  if (types.every((type) => type === first)) return first
  const isCombined = types.every((type) => ["column", "line", "area"].includes(type))
  return isCombined ? "combined" : first
}

/** A title without a text of its own is the name of the only series. */
const automaticTitle = (
  title: XmlNode | undefined,
  series: readonly ChartSeries[]
): ChartDisplayModel["title"] =>
  title !== undefined && series.length === 1 ? series[0]!.name : undefined

const STACKING: Readonly<Record<string, ChartSeriesPlot["stacking"]>> = {
  stacked: "stacked",
  percentStacked: "percentage"
}

function readPlot(
  kind: ChartSeriesPlot["kind"],
  group: XmlNode,
  plotArea: XmlNode | undefined
): ChartSeriesPlot {
  const stacking = STACKING[getAttr(getChild(group, "grouping"), "val") ?? ""]
  const axes = new Set(getChildArray(group, "axId").map((axis) => getAttr(axis, "val")))
  const valueAxis = getChildArray(plotArea, "valAx").find((axis) =>
    axes.has(getAttr(getChild(axis, "axId"), "val"))
  )
  // The second axis begins where the other one ends.
  const isOnSecondAxis = getAttr(getChild(valueAxis, "crosses"), "val") === "max"
  return { kind, ...(stacking && { stacking }), ...(isOnSecondAxis && { isOnSecondAxis }) }
}

const readSeriesBase = (series: XmlNode) => ({
  index: readWholeNumber(getAttr(getChild(series, "idx"), "val")),
  order: readWholeNumber(getAttr(getChild(series, "order"), "val")),
  name: readChartText(getChild(series, "tx")),
  style: readSeriesStyle(series)
})

const readSource = (series: XmlNode, name: string) =>
  toDisplayDataSource(readStandardDataSourceXml(getChild(series, name)))

export const readCategorySeries = (chartElement: XmlNode): readonly CategoryChartSeries[] =>
  getChildArray(chartElement, "ser").map(readOneCategorySeries)

function readOneCategorySeries(series: XmlNode): CategoryChartSeries {
  const pointFills = readPointFills(series)
  return {
    ...readSeriesBase(series),
    categories: readSource(series, "cat"),
    values: readSource(series, "val"),
    ...(pointFills && { pointFills })
  }
}

function readXySeries(chartElement: XmlNode): readonly XyChartSeries[] {
  const style = getAttr(getChild(chartElement, "scatterStyle"), "val")
  const hasLines = style !== undefined && style !== "marker"
  return getChildArray(chartElement, "ser").map((series) => readOneXySeries(series, hasLines))
}

function readOneXySeries(series: XmlNode, hasLines: boolean): XyChartSeries {
  const bubbleSize = readSource(series, "bubbleSize")
  return {
    ...readSeriesBase(series),
    xValues: readSource(series, "xVal"),
    yValues: readSource(series, "yVal"),
    ...(bubbleSize && { bubbleSize }),
    isJoined: hasLines && !hasChild(getChild(getChild(series, "spPr"), "ln"), "noFill")
  }
}
