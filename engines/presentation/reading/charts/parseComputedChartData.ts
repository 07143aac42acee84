/*
 * Reads the XML of a whole chart into the model that is drawn, or into undefined if there is
 * nothing to draw. It picks the groups that can share a plot, orders their series, and reads the
 * values and categories through one point reader. The longest list sets the number of categories,
 * to which the values of the series are padded. Style, highest series index and base text form a
 * context that has to exist before series and axes are read, since their looks depend on it.
 * Limits on elements, series and values keep the work bounded for files that claim or contain too
 * much.
 */
import {
  type ColorContext,
  getAttr,
  getChild,
  getChildArray,
  hasChild,
  parseXmlTrees,
  withoutUndefined,
  type XmlElement,
  XmlError,
  type XmlNode
} from "../../../office-files/index.ts"
import { parseFill } from "../paint/parseFill.ts"
import type { SourceFill } from "../paint/SourceFill.ts"
import { parseChartAreaStyle } from "./chartAreas.ts"
import {
  categoryAxisNode,
  labelsNextToZero,
  parseAxisTitle,
  parseCategoryAxis,
  parseCategoryFormatCode,
  parseValueAxis
} from "./chartAxes.ts"
import { categorySource, createPointReader, numericCacheNode } from "./chartCaches.ts"
import { parseChartDates } from "./chartDates.ts"
import { type ChartGroupElement, findCategoryComboGroups, findChartGroups } from "./chartGroups.ts"
import { parseBarLayout, parseManualLayout } from "./chartLayouts.ts"
import type {
  ChartGroupType,
  ChartLegend,
  ChartModel,
  ChartPlotGroup,
  ChartType
} from "./ChartModel.ts"
import { childFlag, childNumber, childVal, toUnsignedInteger } from "./chartNumbers.ts"
import { parseHighLowLines, parseUpDownBars } from "./chartPriceMarks.ts"
import { type ChartColorContext, parseChartStyle } from "./chartStyles.ts"
import { parseChartSpaceText, parseChartText } from "./chartTexts.ts"
import { parseChartTitle } from "./chartTitles.ts"
import { hasPlaces, padded, parseChartSeries, seriesIndex } from "./parseChartSeries.ts"
import { parseSecondPlot } from "./parseSecondPlot.ts"

/** A chart of 200,000 points has that many. */
const MOST_ELEMENTS = 1_000_000
/** As many as Excel takes. */
const MOST_SERIES = 255
/**
 * Values and padding together, over all series.
 */
const MOST_VALUES = 2_000_000
/** Nobody asks for a chart's elements in their order. */
const ROOT: ReadonlySet<string> = new Set(["chartSpace"])

/** Nothing for a text that is no chart, or a chart of a kind that we can't draw. */
export function parseComputedChartData(
  chartXml: string,
  colorContext: ColorContext & Pick<ChartColorContext, "theme">
): ChartModel | undefined {
  // A text that can't be parsed gives undefined, which falls through these lookups and ends as no
  // groups.
  const chartSpace = getChild(tryToParse(chartXml), "chartSpace")
  const chart = getChild(chartSpace, "chart")
  const plotArea = getChild(chart, "plotArea")
  const groups = groupsDrawnTogether(findChartGroups(plotArea))
  const [first] = groups
  if (!first) return undefined
  // Only some mixtures count as a combination. Any other goes by the type of its first group, and
  // its series tell their own types further down.
  const combo = findCategoryComboGroups(groups)
  const chartType: ChartType = combo ? "combo" : first.chartType
  // Groups stay in their order and series are sorted only within them. Keeping the group beside
  // the node lets later steps know the type and axes of a series.
  const located = groups.flatMap((group) => seriesInOrder(group).map((node) => ({ group, node })))
  const serList = located.map(({ node }) => node)
  // Runs over all series, including those cut off later, so the cut doesn't change the colours of
  // the ones that are left. `at` has to count as it does for parseChartSeries, which uses the same
  // fallback.
  const maxSeriesIndex = serList.reduce((max, ser, at) => Math.max(max, seriesIndex(ser, at)), 0)
  const style = parseChartStyle(chartSpace)
  const text = parseChartSpaceText(chartSpace, style, colorContext)
  const context: ChartColorContext = {
    ...colorContext,
    style,
    maxSeriesIndex,
    ...(text && { text })
  }

  // The reader gets all groups before any cache is read, and it is the same one for values,
  // categories and the lists of single series.
  const points = createPointReader(groups)
  // Cut already here, so that a thousand series aren't read just to be dropped.
  const values = located
    .slice(0, MOST_SERIES)
    .map(({ group, node }) =>
      points.numbers(numericCacheNode(getChild(node, hasPlaces(group.chartType) ? "yVal" : "val")))
    )
  // As they are written: these are the caches that the point reader has judged.
  const writtenSeries = groups.flatMap(({ node }) => getChildArray(node, "ser"))
  // Searched in file order and not in drawing order, so a changed order of drawing can't bring in
  // other categories.
  const source = categorySource(writtenSeries)
  const written = source ? points.texts(source.cache, source.countNode) : []
  // Starts with the number of categories, so values may be fewer or more: two categories and three
  // values make a count of 3.
  const count = values.reduce((most, { length }) => Math.max(most, length), written.length)
  // Without a source the categories are numbered from 1. With one, places beyond its texts stay
  // empty, since a number there would look like a real category.
  const categories = Array.from(
    { length: count },
    (_, at) => written[at] ?? (source ? "" : `${at + 1}`)
  )
  // Each has room for as many values as the longest, so a small file could ask for billions.
  const shown = located.slice(0, Math.min(MOST_SERIES, Math.ceil(MOST_VALUES / count)))

  const categoryAxis = categoryAxisNode(plotArea, chartType)
  const valueAxes = getChildArray(plotArea, "valAx")
  // Taken out by identity, since the category axis of a scatter chart is itself a valAx.
  const [valueAxis, ...others] = valueAxes.filter((axis) => axis !== categoryAxis)
  // The second value axis has to run the same way as the first, both level or both upright. Any
  // other is no partner to it.
  const secondValueAxis = others.find((axis) => isLevel(axis) === isLevel(valueAxis))
  const [title, legend] = [getChild(chart, "title"), getChild(chart, "legend")]
  // Here the level axis of a scatter chart stays in, unlike above, so it can be found by its id
  // too.
  const allAxes = valueAxes.map((axis) => parseValueAxis(axis, context))
  const axisIds = new Set(allAxes.map(({ id }) => id))
  const valueAxisIds = new Map(
    // Of two, the first is that of the places.
    groups.map((group) => [group, axisReferences(group).findLast((id) => axisIds.has(id))])
  )
  // Gap, overlap and direction should come from the columns of a combination even if another group
  // is written first. The type is checked again below, since the fallback may be no bar group.
  const barGroup = groups.find(({ chartType }) => chartType === "bar") ?? first
  const lineGroup = groups.find(({ chartType }) => chartType === "line")
  // Where there are no bars, the first group that writes a grouping gives the layout.
  const grouped = groups.find(({ node }) => hasChild(node, "grouping")) ?? first
  // Keys without a value are left out. That is why flags below use `|| undefined`: a false one
  // then disappears like one that was never written.
  return withoutUndefined({
    chartType,
    categories,
    categoryFormatCode: parseCategoryFormatCode(categoryAxis, writtenSeries),
    date1904: childFlag(chartSpace, "date1904") || undefined,
    dates:
      source?.numeric && categoryAxis === getChild(plotArea, "dateAx")
        ? parseChartDates(categoryAxis, categories)
        : undefined,
    categoryLabelsAtZero: labelsNextToZero(categoryAxis) || undefined,
    series: shown.map(({ group, node }, at) => {
      // `shown` is a front part of the same list as `values`, so `at` names the same series in
      // both and there is an entry for it.
      const series = parseChartSeries(group, node, at, padded(values[at]!, count), points, context)
      // A lone group needs no type or axis on its series, as the chart's own type already says it.
      if (groups.length === 1) return series
      const valueAxisId = valueAxisIds.get(group)
      return withoutUndefined({ ...series, chartType: group.chartType, valueAxisId })
    }),
    barLayout: withoutUndefined({
      ...parseBarLayout(barGroup.chartType === "bar" ? barGroup.node : grouped.node),
      direction: childVal(barGroup.node, "barDir") === "bar" ? ("bar" as const) : undefined
    }),
    valueAxes: allAxes.length > 0 ? allAxes : undefined,
    plotGroups: combo?.map((group) => parsePlotGroup(group, shown, axisIds)),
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
    legend: legend === undefined ? undefined : parseLegend(legend, context),
    categoryAxisTitle: parseAxisTitle(categoryAxis, context),
    valueAxisTitle: parseAxisTitle(valueAxis, context),
    secondValueAxisTitle: parseAxisTitle(secondValueAxis, context),
    highLowLines: parseHighLowLines(lineGroup?.node, context),
    upDownBars: parseUpDownBars(lineGroup?.node, context),
    firstSliceAngle: childNumber(first.node, "firstSliceAng"),
    holeSize: childNumber(first.node, "holeSize"),
    secondPlot:
      chartType === "ofPie"
        ? parseSecondPlot(first.node, padded(values[0] ?? [], count))
        : undefined
  })
}

/**
 * Axes at the bottom or top run level. One without a position counts as upright.
 */
const isLevel = (axis: XmlNode | undefined): boolean => /^[bt]$/.test(childVal(axis, "axPos") ?? "")

function tryToParse(chartXml: string): XmlElement | undefined {
  try {
    // The cap on elements stops the parser itself, before any of the limits on series and values
    // could help.
    return parseXmlTrees(chartXml, { maxElements: MOST_ELEMENTS, unorderedNames: ROOT }).plain
  } catch (error) {
    // Only a text that the parser rejects means that there is no chart. Any other error is passed
    // on, so that a mistake in the program doesn't look like a bad file.
    if (error instanceof XmlError) return undefined
    throw error
  }
}

/**
 * Types in the same set can share a pair of axes. A type in none of them, such as a pie, goes only
 * with groups of its own type.
 */
const SHARED_PLOTS: readonly ReadonlySet<ChartGroupType>[] = [
  new Set<ChartGroupType>(["bar", "line", "area"]),
  new Set<ChartGroupType>(["scatter", "bubble"])
]

/** Whatever can't share a plot with the first group is left out. */
function groupsDrawnTogether(groups: readonly ChartGroupElement[]): readonly ChartGroupElement[] {
  // The first group decides: a pie after bars is dropped, and bars after a pie are dropped as
  // well.
  const first = groups[0]?.chartType
  if (!first) return []
  const shared = SHARED_PLOTS.find((types) => types.has(first))
  return groups.filter(({ chartType }) => (shared ? shared.has(chartType) : chartType === first))
}

/** The order in which series are drawn may differ from that in the file. */
function seriesInOrder({ node }: ChartGroupElement): readonly XmlNode[] {
  // A series without an order takes its place in the file. The sort is stable, so equal orders
  // keep that place, and toSorted leaves the parsed tree as it was.
  return getChildArray(node, "ser")
    .map((ser, at) => ({ ser, order: childNumber(ser, "order") ?? at }))
    .toSorted((a, b) => a.order - b.order)
    .map(({ ser }) => ser)
}

/**
 * A reference without a val is dropped here, so there may be fewer ids than axId elements.
 */
const axisReferences = ({ node }: ChartGroupElement): readonly string[] =>
  getChildArray(node, "axId").flatMap((reference) => getAttr(reference, "val") ?? [])

/**
 * Gets the shown series, so its indexes are places in the model's list and none points to a series
 * that was cut off.
 */
function parsePlotGroup(
  group: ChartGroupElement,
  located: readonly { readonly group: ChartGroupElement }[],
  valueAxes: ReadonlySet<string>
): ChartPlotGroup {
  // Counted again from the elements below, because references without an id are missing here.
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

/**
 * Keeps only pictures, gradients and patterns, for which the single colour in `chartArea` isn't
 * enough. A plain fill or none gives undefined, and `chartArea` alone then describes it.
 */
function parseManyColoredFill(spPr: XmlNode | undefined): SourceFill | undefined {
  const fill = parseFill(spPr, () => "")
  const hasMany = fill?.kind === "image" || fill?.kind === "gradient" || fill?.kind === "pattern"
  return hasMany ? fill : undefined
}

const manualLayoutOf = (element: XmlNode | undefined) =>
  parseManualLayout(getChild(getChild(element, "layout"), "manualLayout"))

const LEGEND_POSITIONS = ["b", "l", "r", "t", "tr"] as const

function parseLegend(legend: XmlNode, context: ChartColorContext): ChartLegend {
  const written = childVal(legend, "legendPos")
  // A missing or unknown position puts the legend on the right.
  const position = LEGEND_POSITIONS.find((position) => position === written) ?? "r"
  // An entry is hidden only if it is marked as deleted and has a readable index. One that just
  // changes its looks stays visible.
  const hiddenEntries = getChildArray(legend, "legendEntry").flatMap((entry) =>
    childFlag(entry, "delete") ? (toUnsignedInteger(childVal(entry, "idx")) ?? []) : []
  )
  return withoutUndefined({
    position,
    overlay: childFlag(legend, "overlay") ?? false,
    layout: manualLayoutOf(legend),
    area: parseChartAreaStyle(getChild(legend, "spPr"), context),
    hiddenEntries: hiddenEntries.length > 0 ? hiddenEntries : undefined
  })
}
