/*
 * Turns the XML of a standard chart into the model that is displayed. Each known child of the plot
 * area becomes a group of series with a type; the types together decide the type of the whole
 * chart, and groups that don't fit it are left out. What remains is put in one list by the order
 * that the series state. Value axes are found through the ids that a group shares with them, and
 * optional properties such as stacking or gaps are left out rather than set to undefined.
 */
import {
  forEachChild,
  getAttr,
  getChild,
  getChildArray,
  hasChild,
  isTrue,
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
  ChartAxisNames,
  ChartDisplayModel,
  ChartDisplayType,
  ChartSeries,
  ChartSeriesPlot,
  ChartValueAxis,
  XyChartSeries
} from "./SpreadsheetChart.ts"

/**
 * Groups of these kinds get a plot for each series. "bar" covers both directions here; typeOf
 * tells bars from columns.
 */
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
  const countsFrom1904 = isOn(getChild(chartSpace, "date1904"))
  const groups: { readonly type: ChartDisplayType; readonly series: readonly ChartSeries[] }[] = []
  forEachChild(plotArea, (qualified, group) => {
    const name = localName(qualified)
    // Names come from the file, so an own-property test keeps one such as "constructor" from
    // finding what objects inherit.
    const kind = Object.hasOwn(PLOT_KINDS, name) ? PLOT_KINDS[name] : undefined
    const type = kind ? typeOf(kind, group) : Object.hasOwn(OTHER_TYPES, name) && OTHER_TYPES[name]
    // Axes and other children of the plot area have no type and are passed over.
    if (!type) return
    groups.push({ type, series: readGroup(group, type, kind, plotArea) })
  })
  const title = getChild(chart, "title")
  const type = chooseType(groups.map((group) => group.type))
  // Series without an order count as 0. The sort is stable, so equal orders keep the sequence of
  // the groups: orders 2, none, 0 become none, 0, 2.
  const series = groups
    // Prices are often drawn over the bars of their volumes, which belong to them.
    .filter((group) => type === "combined" || group.type === type || type === "stock")
    .flatMap((group) => group.series)
    .map((one) => (countsFrom1904 ? Object.assign({ countsFrom1904 }, one) : one))
    .toSorted((one, other) => (one.order ?? 0) - (other.order ?? 0))
  if (!type || series.length === 0) return undefined
  const gaps = GAPS[getAttr(getChild(chart, "dispBlanksAs"), "val") ?? ""]
  const hasNoTitle = isOn(getChild(chart, "autoTitleDeleted"))
  // Only an element that is there and says no sets showsHidden; a missing one doesn't. The
  // resolving of formulas later passes this on as withHidden.
  const visibleOnly = getChild(chart, "plotVisOnly")
  return {
    type,
    title: readChartText(title) ?? (hasNoTitle ? undefined : automaticTitle(series)),
    series,
    axisNames: readAxisNames(plotArea),
    ...(isReversed(plotArea) && { isReversed: true }),
    ...(gaps && { gaps }),
    ...(visibleOnly !== undefined && !isOn(visibleOnly) && { showsHidden: true })
  }
}

function readGroup(
  group: XmlNode,
  type: ChartDisplayType,
  kind: ChartSeriesPlot["kind"] | undefined,
  plotArea: XmlNode | undefined
): readonly ChartSeries[] {
  // Bubbles are never joined, whatever their series say about lines.
  if (type === "bubble") return readXySeries(group, false)
  if (type === "scatter") {
    const isOnSecondAxis = isSecondAxis(findValueAxis(group, plotArea), plotArea)
    const series = readXySeries(group, true)
    return isOnSecondAxis ? series.map((one) => Object.assign({ isOnSecondAxis }, one)) : series
  }
  const series = readCategorySeries(group)
  // A pie shows the first of its series.
  if (type === "pie") return series.slice(0, 1).map(withCountedParts)
  if (type === "doughnut") return series.map(withCountedParts)
  // Radar and stock series end here. Only a filled radar gets a plot, with its area.
  if (!kind) {
    const isFilled = getAttr(getChild(group, "radarStyle"), "val") === "filled"
    return isFilled ? series.map((one) => withPlot(one, { kind: "area" })) : series
  }
  // Shared by all series of the group; for lines, withLine adds what each says itself.
  const plot = {
    ...readPlot(kind, group, plotArea),
    ...(hasManyColors(kind, group, series) && { hasManyColors: true as const })
  }
  // With a date axis the same source is held twice, since formulas are resolved differently for
  // each: categories as the grid displays them, dates as raw values.
  const hasDates = hasChild(plotArea, "dateAx")
  const elements = readSeriesElements(group)
  return series.map((one, place) => {
    // Both lists come from the same "ser" children in the same order, so the place of a series
    // finds its element.
    const own = kind === "line" ? withLine(plot, elements[place]!) : plot
    return withPlot(hasDates ? { ...one, dates: one.categories } : one, own)
  })
}

/** The bars of a single series may differ, unless their author chose a colour for them. */
const hasManyColors = (
  kind: ChartSeriesPlot["kind"],
  group: XmlNode,
  series: readonly CategoryChartSeries[]
): boolean =>
  kind === "bar" &&
  series.length === 1 &&
  !series[0]!.style.fill &&
  isOn(getChild(group, "varyColors"))

const withPlot = (series: CategoryChartSeries, plot: ChartSeriesPlot): CategoryChartSeries => ({
  ...series,
  plot
})

/** Without names, the parts of a whole are counted. */
const withCountedParts = (series: CategoryChartSeries): CategoryChartSeries => ({
  ...series,
  categories: series.categories ?? { kind: "literal", levels: [{ points: [] }] }
})

const GAPS: Readonly<Record<string, ChartDisplayModel["gaps"]>> = { zero: "zero", span: "joined" }

/** Of an element that says yes by being there. */
const isOn = (element: XmlNode | undefined): boolean =>
  element !== undefined && isTrue(getAttr(element, "val") ?? "1")

/** The first axis with categories is the one that is seen. */
function isReversed(plotArea: XmlNode | undefined): boolean {
  return isReversedAxis(getChild(plotArea, "catAx") ?? getChild(plotArea, "dateAx"))
}

const isReversedAxis = (axis: XmlNode | undefined): boolean =>
  getAttr(getChild(getChild(axis, "scaling"), "orientation"), "val") === "maxMin"

function readAxisNames(plotArea: XmlNode | undefined): ChartAxisNames {
  const names: { -readonly [Key in keyof ChartAxisNames]: ChartAxisNames[Key] } = {}
  // Charts with two number axes, such as scatter charts, have no category axis. There the side
  // decides: a title at "b" or "t" names the x values and is stored under "categories", one on
  // another side goes to "values".
  const hasCategories = hasChild(plotArea, "catAx") || hasChild(plotArea, "dateAx")
  forEachChild(plotArea, (qualified, axis) => {
    const name = localName(qualified)
    const text = readChartText(getChild(axis, "title"))?.text
    if (!/^(?:cat|date|val)Ax$/.test(name) || text === undefined) return
    // Left out before a key is taken, so a deleted axis can't block the title of a visible one.
    if (isOn(getChild(axis, "delete"))) return
    const isBelow = /^[bt]$/.test(getAttr(getChild(axis, "axPos"), "val") ?? "")
    const isOfCategories = hasCategories ? name !== "valAx" : isBelow
    const isOfSecond = hasCategories && isSecondAxis(axis, plotArea)
    const key = isOfCategories ? "categories" : isOfSecond ? "secondValues" : "values"
    // The first title for a key stays; later ones are ignored.
    names[key] ??= text
  })
  return names
}

/** Of two axes with numbers, the main one comes first. A single one may stand on either side. */
const isSecondAxis = (axis: XmlNode | undefined, plotArea: XmlNode | undefined): boolean =>
  axis !== undefined && axis !== getChild(plotArea, "valAx")

/**
 * Notes only what differs from a plain line: one that is drawn leaves isJoined out, and "noFill"
 * sets it to false.
 */
const withLine = (plot: ChartSeriesPlot, series: XmlNode): ChartSeriesPlot => ({
  ...plot,
  ...(hasNoLine(series) && { isJoined: false }),
  ...(hasMarks(series) && { hasMarks: true }),
  ...(isOn(getChild(series, "smooth")) && { isSmooth: true })
})

const hasNoLine = (series: XmlNode): boolean =>
  hasChild(getChild(getChild(series, "spPr"), "ln"), "noFill")

/** A line has marks unless it says that it has none. */
const hasMarks = (series: XmlNode): boolean =>
  getAttr(getChild(getChild(series, "marker"), "symbol"), "val") !== "none"

const typeOf = (kind: ChartSeriesPlot["kind"], group: XmlNode): ChartDisplayType =>
  kind !== "bar" ? kind : getAttr(getChild(group, "barDir"), "val") === "bar" ? "bar" : "column"

const COMBINED: ReadonlySet<ChartDisplayType> = new Set(["column", "line", "area", "scatter"])

/** Of a chart whose series are drawn in several ways. */
function chooseType(types: readonly ChartDisplayType[]): ChartDisplayType | undefined {
  // Stock wins wherever it occurs. Column and line give "combined"; column and pie can't be
  // combined, so the first group decides and parseStandardChartDisplay drops the other.
  const [first] = types
  if (types.includes("stock")) return "stock"
  if (types.every((type) => type === first)) return first
  return types.every((type) => COMBINED.has(type)) ? "combined" : first
}

/** Without a text of its own, a chart has the name of its only series. */
const automaticTitle = (series: readonly ChartSeries[]): ChartDisplayModel["title"] =>
  series.length === 1 ? series[0]!.name : undefined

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
  const valueAxis = findValueAxis(group, plotArea)
  // Compares nodes by identity, so the axis has to come from this same plot area.
  const isOnSecondAxis = isSecondAxis(valueAxis, plotArea)
  const axis = readValueAxis(valueAxis)
  return {
    kind,
    ...(stacking && { stacking }),
    ...(isOnSecondAxis && { isOnSecondAxis }),
    ...(axis && { axis })
  }
}

function findValueAxis(group: XmlNode, plotArea: XmlNode | undefined): XmlNode | undefined {
  // A group lists the ids of all its axes. With 10 and 20 listed, a value axis with id 20 matches;
  // when several match, as for a scatter chart, the first in the plot area is taken.
  const axes = new Set(getChildArray(group, "axId").map((axis) => getAttr(axis, "val")))
  return getChildArray(plotArea, "valAx").find((axis) =>
    axes.has(getAttr(getChild(axis, "axId"), "val"))
  )
}

/** Nothing for one that follows its values in everything. */
function readValueAxis(axis: XmlNode | undefined): ChartValueAxis | undefined {
  const scaling = getChild(axis, "scaling")
  // A single end is kept as it is. With both, 0 and 50 stay, while 50 and 50 or 50 and 0 lose
  // both.
  const min = readNumber(scaling, "min")
  const max = readNumber(scaling, "max")
  const step = readNumber(axis, "majorUnit")
  const format = getChild(axis, "numFmt")
  // A format linked to its source gives no code here, even if the file writes one.
  const formatCode = isTrue(getAttr(format, "sourceLinked"))
    ? undefined
    : getAttr(format, "formatCode")
  const read: ChartValueAxis = {
    // Of ends in the wrong order neither is one.
    ...(min !== undefined && !(max !== undefined && max <= min) && { min }),
    ...(max !== undefined && !(min !== undefined && max <= min) && { max }),
    ...(step !== undefined && step > 0 && { step }),
    ...(hasChild(scaling, "logBase") && { isLogarithmic: true }),
    ...(isReversedAxis(axis) && { isReversed: true }),
    ...(formatCode !== undefined && { formatCode })
  }
  // An empty object would count as present in readPlot and add an axis that says nothing.
  return Object.keys(read).length > 0 ? read : undefined
}

function readNumber(element: XmlNode | undefined, name: string): number | undefined {
  // Number turns an empty text into 0, so empty and missing values become NaN first and end as
  // undefined. "0" isn't empty and stays 0.
  const number = Number(getAttr(getChild(element, name), "val") || Number.NaN)
  return Number.isFinite(number) ? number : undefined
}

const readSeriesBase = (series: XmlNode) => ({
  index: readWholeNumber(getAttr(getChild(series, "idx"), "val")),
  order: readWholeNumber(getAttr(getChild(series, "order"), "val")),
  name: readChartText(getChild(series, "tx")),
  style: readSeriesStyle(series)
})

const readSource = (series: XmlNode, name: string) =>
  toDisplayDataSource(readStandardDataSourceXml(getChild(series, name)))

const readSeriesElements = (chartElement: XmlNode): readonly XmlNode[] =>
  getChildArray(chartElement, "ser")

export const readCategorySeries = (chartElement: XmlNode): readonly CategoryChartSeries[] =>
  readSeriesElements(chartElement).map(readOneCategorySeries)

function readOneCategorySeries(series: XmlNode): CategoryChartSeries {
  const pointFills = readPointFills(series)
  return {
    ...readSeriesBase(series),
    categories: readSource(series, "cat"),
    values: readSource(series, "val"),
    ...(pointFills && { pointFills })
  }
}

/** Lines are what a series says itself. The style of the whole chart names what its author once chose from. */
const readXySeries = (chartElement: XmlNode, canHaveLines: boolean): readonly XyChartSeries[] =>
  readSeriesElements(chartElement).map((series) => readOneXySeries(series, canHaveLines))

/**
 * Unlike withLine, which notes only exceptions, this sets all three flags on every series. A
 * series is joined unless lines are ruled out for its group or its own line has "noFill".
 */
function readOneXySeries(series: XmlNode, canHaveLines: boolean): XyChartSeries {
  const bubbleSize = readSource(series, "bubbleSize")
  return {
    ...readSeriesBase(series),
    xValues: readSource(series, "xVal"),
    yValues: readSource(series, "yVal"),
    ...(bubbleSize && { bubbleSize }),
    isJoined: canHaveLines && !hasNoLine(series),
    isSmooth: isOn(getChild(series, "smooth")),
    hasMarks: hasMarks(series)
  }
}
