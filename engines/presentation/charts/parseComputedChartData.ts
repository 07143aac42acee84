/*
 * Reads the XML of a chart into the model that the plots draw from. It keeps the groups that can
 * share a plot, puts the series of each in drawing order, and reads their cached numbers and
 * categories through one point reader. Values and categories are brought to one length, so an
 * index means the same point in each. The style, the texts and the greatest series index travel in
 * a shared context, which must be complete before any series is parsed.
 */
import type { ColorContext, ResolvedColor } from "../colours/ResolvedColor.ts"
import { parseFill } from "../paint/parseFill.ts"
import type { SourceFill } from "../paint/SourceFill.ts"
import { withoutUndefined } from "../withoutUndefined.ts"
import { parseXml, XmlError } from "../xml/parseXml.ts"
import { getAttr, getChild, getChildArray, getChildText, hasChild } from "../xml/readXml.ts"
import type { XmlElement, XmlNode } from "../xml/XmlElement.ts"
import { parseChartAreaStyle, parseChartFillColor, parseChartLine } from "./chartAreas.ts"
import {
  categoryAxisNode,
  labelsNextToZero,
  parseAxisTitle,
  parseCategoryAxis,
  parseCategoryFormatCode,
  parseValueAxis
} from "./chartAxes.ts"
import {
  categorySource,
  createPointReader,
  numericCacheNode,
  type PointReader
} from "./chartCaches.ts"
import { parseDataLabels, parseDataPointColors } from "./chartDataLabels.ts"
import {
  categorySeriesSource,
  type ChartGroupElement,
  findCategoryComboGroups,
  findChartGroups
} from "./chartGroups.ts"
import { parseBarLayout, parseManualLayout } from "./chartLayouts.ts"
import type {
  ChartGroupType,
  ChartLegend,
  ChartMarker,
  ChartModel,
  ChartPlotGroup,
  ChartPointColor,
  ChartSeries,
  ChartType
} from "./ChartModel.ts"
import { childFlag, childNumber, childVal, toUnsignedInteger } from "./chartNumbers.ts"
import {
  type ChartColorContext,
  parseChartStyle,
  seriesOutline,
  styleColor
} from "./chartStyles.ts"
import { parseChartSpaceText, parseChartText } from "./chartTexts.ts"
import { parseChartTitle, parseSeriesName } from "./chartTitles.ts"

/** Nothing for a text that is no chart, or a chart of a kind that we can't draw. */
export function parseComputedChartData(
  chartXml: string,
  colorContext: ColorContext & Pick<ChartColorContext, "theme">
): ChartModel | undefined {
  const chartSpace = getChild(tryToParse(chartXml), "chartSpace")
  const chart = getChild(chartSpace, "chart")
  const plotArea = getChild(chart, "plotArea")
  const groups = groupsDrawnTogether(findChartGroups(plotArea))
  const [first] = groups
  // The first group also decides the chart type when there is no combination, and gives
  // radarStyle, firstSliceAngle and holeSize.
  if (!first) return undefined
  const combo = findCategoryComboGroups(groups)
  const chartType: ChartType = combo ? "combo" : first.chartType
  // This order fixes the place of a series in the model. The values below and the seriesIndexes of
  // the plot groups count by it, so all must be built from this same list.
  const located = groups.flatMap((group) => seriesInOrder(group).map((node) => ({ group, node })))
  const serList = located.map(({ node }) => node)
  // The greatest idx, not the number of series: two series with idx 0 and 7 give 7. The automatic
  // colours are worked out against it.
  const maxSeriesIndex = serList.reduce((max, ser, at) => Math.max(max, seriesIndex(ser, at)), 0)
  const style = parseChartStyle(chartSpace)
  const text = parseChartSpaceText(chartSpace, style, colorContext)
  const context: ChartColorContext = {
    ...colorContext,
    style,
    maxSeriesIndex,
    ...(text && { text })
  }

  const points = createPointReader(groups)
  const values = located.map(({ group, node }) =>
    points.numbers(numericCacheNode(getChild(node, hasPlaces(group.chartType) ? "yVal" : "val")))
  )
  // As they are written: these are the caches that the point reader has judged.
  const writtenSeries = groups.flatMap(({ node }) => getChildArray(node, "ser"))
  const source = categorySource(writtenSeries)
  const written = source ? points.texts(source.cache, source.countNode) : []
  // The longest list wins, so no point is lost: three categories and a series of five values give
  // a count of 5.
  const count = values.reduce((most, { length }) => Math.max(most, length), written.length)
  // Where categories have a source, those it lacks become empty texts. Without a source they are
  // numbered from 1, so three points are called 1, 2 and 3.
  const categories = Array.from(
    { length: count },
    (_, at) => written[at] ?? (source ? "" : `${at + 1}`)
  )

  const categoryAxis = categoryAxisNode(plotArea, chartType)
  const valueAxes = getChildArray(plotArea, "valAx")
  // The category axis can be a valAx element itself, as in scatter charts, so it is ruled out by
  // identity and the first other one is taken.
  const valueAxis = valueAxes.find((axis) => axis !== categoryAxis)
  const [title, legend] = [getChild(chart, "title"), getChild(chart, "legend")]
  const allAxes = valueAxes.map((axis) => parseValueAxis(axis, context))
  const axisIds = new Set(allAxes.map(({ id }) => id))
  // Only a bar group has a bar direction. Without one, the layout is read from the first group
  // with a grouping, or else from the first group.
  const barGroup = groups.find(({ chartType }) => chartType === "bar") ?? first
  const grouped = groups.find(({ node }) => hasChild(node, "grouping")) ?? first
  return withoutUndefined({
    chartType,
    categories,
    categoryFormatCode: parseCategoryFormatCode(categoryAxis, writtenSeries),
    date1904: childFlag(chartSpace, "date1904") || undefined,
    categoryLabelsAtZero: labelsNextToZero(categoryAxis) || undefined,
    series: located.map(({ group, node }, at) => {
      const series = parseSeries(group, node, at, padded(values[at]!, count), points, context)
      // With one group the chart type of the model holds for its series too, so neither a type nor
      // an axis is written on it.
      if (groups.length === 1) return series
      // A group refers to its category and value axes in one list, so the id is looked up among
      // the value axes; the first match counts.
      const valueAxisId = axisReferences(group).find((id) => axisIds.has(id))
      return withoutUndefined({ ...series, chartType: group.chartType, valueAxisId })
    }),
    barLayout: withoutUndefined({
      ...parseBarLayout(barGroup.chartType === "bar" ? barGroup.node : grouped.node),
      direction: childVal(barGroup.node, "barDir") === "bar" ? ("bar" as const) : undefined
    }),
    valueAxes: allAxes.length > 0 ? allAxes : undefined,
    plotGroups: combo?.map((group) => parsePlotGroup(group, located, axisIds)),
    categoryAxis: categoryAxis === undefined ? undefined : parseCategoryAxis(categoryAxis, context),
    text:
      text && parseChartText(chartSpace, text, { title, legend, categoryAxis, valueAxis }, context),
    radarStyle: childVal(first.node, "radarStyle"),
    valueLabelsHidden:
      childFlag(valueAxis, "delete") || childVal(valueAxis, "tickLblPos") === "none" || undefined,
    displayBlanksAs: childVal(chart, "dispBlanksAs"),
    title: parseChartTitle(chart, serList),
    titleOverlay: childFlag(title, "overlay") || undefined,
    titleLayout: manualLayoutOf(title),
    chartArea: parseChartAreaStyle(getChild(chartSpace, "spPr"), context),
    chartAreaFill: parseManyColoredFill(getChild(chartSpace, "spPr")),
    plotArea: parseChartAreaStyle(getChild(plotArea, "spPr"), context),
    plotAreaLayout: manualLayoutOf(plotArea),
    legend: legend === undefined ? undefined : parseLegend(legend),
    categoryAxisTitle: parseAxisTitle(categoryAxis, context),
    valueAxisTitle: parseAxisTitle(valueAxis, context),
    firstSliceAngle: childNumber(first.node, "firstSliceAng"),
    holeSize: childNumber(first.node, "holeSize")
  })
}

function tryToParse(chartXml: string): XmlElement | undefined {
  try {
    return parseXml(chartXml)
  } catch (error) {
    // Text that can't be parsed counts as no chart. Other errors are thrown on, so that a
    // programming error isn't taken for a bad file.
    if (error instanceof XmlError) return undefined
    throw error
  }
}

/**
 * A type in neither set shares a plot only with its own type.
 */
const SHARED_PLOTS: readonly ReadonlySet<ChartGroupType>[] = [
  new Set<ChartGroupType>(["bar", "line", "area"]),
  new Set<ChartGroupType>(["scatter", "bubble"])
]

/** Whatever can't share a plot with the first group is left out. */
function groupsDrawnTogether(groups: readonly ChartGroupElement[]): readonly ChartGroupElement[] {
  const first = groups[0]?.chartType
  if (!first) return []
  // The first group decides: bar, pie and line leave bar and line, while pie, bar and pie leave
  // the two pies.
  const shared = SHARED_PLOTS.find((types) => types.has(first))
  return groups.filter(({ chartType }) => (shared ? shared.has(chartType) : chartType === first))
}

/** The order in which series are drawn may differ from that in the file. */
function seriesInOrder({ node }: ChartGroupElement): readonly XmlNode[] {
  // A series without an order counts by its place in the group. Orders 2, 0, 1 put the second
  // series first, then the third, then the first. The sort is stable, so equal orders keep the
  // order of the file.
  return getChildArray(node, "ser")
    .map((ser, at) => ({ ser, order: childNumber(ser, "order") ?? at }))
    .toSorted((a, b) => a.order - b.order)
    .map(({ ser }) => ser)
}

/**
 * The number behind the automatic colour, which thus doesn't change with the drawing order.
 * Callers pass the place among all located series as the fallback, so a series' own index never
 * exceeds the maximum in the context.
 */
const seriesIndex = (ser: XmlNode, at: number): number =>
  toUnsignedInteger(childVal(ser, "idx")) ?? at

/**
 * Types whose points have a written x and y, so that they keep their numbers in xVal and yVal
 * instead of val.
 */
const hasPlaces = (type: ChartGroupType): boolean => type === "scatter" || type === "bubble"

/**
 * Brings a list to the given length: 4 and 7 at length 4 become 4, 7, null, null, and a longer
 * list is cut. A list that already fits is returned itself, not copied.
 */
function padded<Value>(
  values: readonly (Value | null)[],
  length: number
): readonly (Value | null)[] {
  if (values.length === length) return values
  return Array.from({ length }, (_, at) => values[at] ?? null)
}

function parseSeries(
  group: ChartGroupElement,
  ser: XmlNode,
  at: number,
  values: readonly (number | null)[],
  points: PointReader,
  context: ChartColorContext
): ChartSeries {
  const { chartType, node } = group
  const index = seriesIndex(ser, at)
  const spPr = getChild(ser, "spPr")
  const isLine = isDrawnAsLine(group)
  // Has three states that must be kept apart: undefined when no colour is written, which leads to
  // the automatic one; null for a fill that is switched off, which leads to a transparent one; or
  // the colour itself. For lines null doesn't occur, since lineColor turns it into undefined.
  const ownColor = isLine ? lineColor(ser, context) : parseChartFillColor(spPr, context)
  const automatic = () => styleColor(context, index, context.maxSeriesIndex)
  // The number format stored with the values, handed to the data labels.
  const valueFormat = getChildText(
    numericCacheNode(getChild(ser, "val") ?? getChild(ser, "yVal")),
    "formatCode"
  )
  // Goes through the shared point reader, as the values did. The results are then fitted to the
  // length of the values, so x places and bubble sizes match them index by index.
  const numbers = (name: string) => points.numbers(numericCacheNode(getChild(ser, name)))
  return withoutUndefined({
    name: parseSeriesName(ser),
    values,
    xValues: hasPlaces(chartType) ? padded(numbers("xVal"), values.length) : undefined,
    bubbleSizes: chartType === "bubble" ? padded(numbers("bubbleSize"), values.length) : undefined,
    // Hidden columns hold up others, so they keep their room.
    color: ownColor === null ? { ...automatic(), alpha: 0 } : (ownColor ?? automatic()),
    // The outlines of styles are for areas: lines would lose their own colour.
    outline: isLine
      ? parseChartLine(getChild(spPr, "ln"), context)
      : seriesOutline(spPr, index, context),
    pointColors: pointColors(group, ser, values.length, ownColor, context),
    dataLabels: parseDataLabels(
      ser,
      getChild(node, "dLbls"),
      Array.from(values.keys()),
      valueFormat,
      context
    ),
    noMarkers: isLine && !hasMarkers(group, ser) ? true : undefined,
    marker: isLine ? parseMarker(getChild(ser, "marker"), context) : undefined,
    smooth: isLine && childFlag(ser, "smooth") ? (true as const) : undefined,
    source: categorySeriesSource(ser, chartType)
  })
}

function isDrawnAsLine({ chartType, node }: ChartGroupElement): boolean {
  // A radar without a written style counts as a line; only the filled one is an area.
  if (chartType === "radar") return childVal(node, "radarStyle") !== "filled"
  return chartType === "line" || chartType === "scatter"
}

/** Of the line, or of the markers when those stand alone. */
function lineColor(ser: XmlNode, context: ChartColorContext): ResolvedColor | undefined {
  // Only a line that is switched off, which is null, sends the search on to the markers. An
  // unwritten one is undefined and returned at once, so the series gets its automatic colour even
  // if its markers have their own.
  const line = parseChartFillColor(getChild(getChild(ser, "spPr"), "ln"), context)
  if (line !== null) return line
  return parseChartFillColor(getChild(getChild(ser, "marker"), "spPr"), context) ?? undefined
}

function hasMarkers({ chartType, node }: ChartGroupElement, ser: XmlNode): boolean {
  // The symbol of the series goes first, and "none" hides the markers. After that a line chart
  // asks its group, where a missing flag means none; scatter charts have markers, and a radar only
  // in the style "marker".
  const symbol = childVal(getChild(ser, "marker"), "symbol")
  if (symbol !== undefined) return symbol !== "none"
  if (chartType === "line") return childFlag(node, "marker") ?? false
  return chartType === "scatter" || childVal(node, "radarStyle") === "marker"
}

function parseMarker(
  marker: XmlNode | undefined,
  context: ChartColorContext
): ChartMarker | undefined {
  if (marker === undefined) return undefined
  return withoutUndefined({
    symbol: childVal(marker, "symbol"),
    size: childNumber(marker, "size"),
    ...parseChartAreaStyle(getChild(marker, "spPr"), context)
  })
}

/** Pies, and others that say so, have a colour for each point. */
function pointColors(
  { chartType, node }: ChartGroupElement,
  ser: XmlNode,
  count: number,
  ownColor: ResolvedColor | null | undefined,
  context: ChartColorContext
): readonly ChartPointColor[] {
  // Either the points with a colour of their own or, where colours vary, one entry for each point.
  const own = parseDataPointColors(ser, context)
  const isPie = chartType === "pie" || chartType === "doughnut" || chartType === "ofPie"
  // A written colour of the series rules out variation. A missing varyColors counts as true for
  // pies and false for the rest, and bars vary only when their group has a single series.
  const varies =
    ownColor === undefined &&
    (childFlag(node, "varyColors") ?? isPie) &&
    (isPie || (chartType === "bar" && getChildArray(node, "ser").length === 1))
  if (!varies) return own
  const ownByIndex = new Map(own.map((point) => [point.index, point]))
  // Written colours win over automatic ones. With four points and a written colour for index 2,
  // the indexes 0, 1 and 3 get style colours worked out against 3. Written indexes from count on
  // are dropped.
  return Array.from(
    { length: count },
    (_, index) => ownByIndex.get(index) ?? { index, color: styleColor(context, index, count - 1) }
  )
}

/**
 * References without a val are skipped, so this list can be shorter than the axisReferenceCount of
 * a plot group.
 */
const axisReferences = ({ node }: ChartGroupElement): readonly string[] =>
  getChildArray(node, "axId").flatMap((reference) => getAttr(reference, "val") ?? [])

function parsePlotGroup(
  group: ChartGroupElement,
  located: readonly { readonly group: ChartGroupElement }[],
  valueAxes: ReadonlySet<string>
): ChartPlotGroup {
  // Series are matched to the group by identity, so located must hold the same group objects. Two
  // bar series followed by one line series give the indexes 0 and 1 for the bars and 2 for the
  // line. An id that is no value axis is listed as a category axis.
  const axisIds = axisReferences(group)
  return {
    chartType: group.chartType,
    seriesIndexes: located.flatMap((series, at) => (series.group === group ? [at] : [])),
    axisIds,
    axisReferenceCount: getChildArray(group.node, "axId").length,
    categoryAxisIds: axisIds.filter((id) => !valueAxes.has(id)),
    valueAxisIds: axisIds.filter((id) => valueAxes.has(id))
  }
}

function parseManyColoredFill(spPr: XmlNode | undefined): SourceFill | undefined {
  const fill = parseFill(spPr, () => "")
  // Lets through only fills that a single colour can't stand for. Others give undefined, as
  // chartArea is read from the same properties.
  const hasMany = fill?.kind === "image" || fill?.kind === "gradient" || fill?.kind === "pattern"
  return hasMany ? fill : undefined
}

const manualLayoutOf = (element: XmlNode | undefined) =>
  parseManualLayout(getChild(getChild(element, "layout"), "manualLayout"))

const LEGEND_POSITIONS = ["b", "l", "r", "t", "tr"] as const

function parseLegend(legend: XmlNode): ChartLegend {
  const written = childVal(legend, "legendPos")
  // A missing or unknown position falls back to the right.
  const position = LEGEND_POSITIONS.find((position) => position === written) ?? "r"
  // An entry is hidden only if it is marked as deleted and has a valid idx; one without is passed
  // over.
  const hiddenEntries = getChildArray(legend, "legendEntry").flatMap((entry) =>
    childFlag(entry, "delete") ? (toUnsignedInteger(childVal(entry, "idx")) ?? []) : []
  )
  return withoutUndefined({
    position,
    overlay: childFlag(legend, "overlay") ?? false,
    layout: manualLayoutOf(legend),
    hiddenEntries: hiddenEntries.length > 0 ? hiddenEntries : undefined
  })
}
