/*
 * Turns one series element into the series of the model, with its values, colours, outline, labels
 * and markers. What it takes from the XML depends on the type of its group and on whether it is
 * drawn as a line or as an area. Its own colour is worked out first, as both the colour of the
 * series and those of its points depend on it. The caller has already read and padded the values,
 * and their number sets the length of the other lists.
 */
import {
  getChild,
  getChildArray,
  getChildText,
  type ResolvedColor,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import { parseChartAreaStyle, parseChartFillColor, parseChartLine } from "./chartAreas.ts"
import { numericCacheNode, type PointReader } from "./chartCaches.ts"
import { parseDataLabels, parseDataPointColors } from "./chartDataLabels.ts"
import { categorySeriesSource, type ChartGroupElement } from "./chartGroups.ts"
import type { ChartGroupType, ChartMarker, ChartPointColor, ChartSeries } from "./ChartModel.ts"
import { childFlag, childNumber, childVal, toUnsignedInteger } from "./chartNumbers.ts"
import { type ChartColorContext, seriesOutline, styleColor } from "./chartStyles.ts"
import { parseSeriesName } from "./chartTitles.ts"

/** `at` is its place among all series, `values` has one for each category. */
export function parseChartSeries(
  group: ChartGroupElement,
  ser: XmlNode,
  at: number,
  values: readonly (number | null)[],
  points: PointReader,
  context: ChartColorContext
): ChartSeries {
  const { chartType, node } = group
  // The written index picks the automatic colour and outline, so a series keeps its colour when
  // the drawing order puts it in another place.
  const index = seriesIndex(ser, at)
  const spPr = getChild(ser, "spPr")
  const isLine = isDrawnAsLine(group)
  // Three outcomes matter below: a colour, null for an explicit absence of fill, and undefined
  // when nothing is said. A line never gives null here, so it isn't hidden by alpha 0.
  const ownColor = isLine ? lineColor(ser, context) : parseChartFillColor(spPr, context)
  const automatic = () => styleColor(context, index, context.maxSeriesIndex)
  // Scatter and bubble series have yVal in place of val.
  const valueFormat = getChildText(
    numericCacheNode(getChild(ser, "val") ?? getChild(ser, "yVal")),
    "formatCode"
  )
  // Goes through the shared point reader, as the values did, so the same limits hold for these
  // lists.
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
  // A filled radar is drawn as an area, so it takes its colour from the fill and gets no markers.
  if (chartType === "radar") return childVal(node, "radarStyle") !== "filled"
  return chartType === "line" || chartType === "scatter"
}

/** Of the line, or of the markers when those stand alone. */
function lineColor(ser: XmlNode, context: ChartColorContext): ResolvedColor | undefined {
  const line = parseChartFillColor(getChild(getChild(ser, "spPr"), "ln"), context)
  // Null means that the line is switched off. An undefined line is returned as it is, and the
  // automatic colour is used without looking at the markers.
  if (line !== null) return line
  return parseChartFillColor(getChild(getChild(ser, "marker"), "spPr"), context) ?? undefined
}

/**
 * The symbol of the series decides if there is one. Otherwise lines go by the flag of their group,
 * scatter charts have markers, and a radar needs the style "marker".
 */
function hasMarkers({ chartType, node }: ChartGroupElement, ser: XmlNode): boolean {
  const symbol = childVal(getChild(ser, "marker"), "symbol")
  if (symbol !== undefined) return symbol !== "none"
  if (chartType === "line") return childFlag(node, "marker") ?? false
  return chartType === "scatter" || childVal(node, "radarStyle") === "marker"
}

function parseMarker(
  marker: XmlNode | undefined,
  context: ChartColorContext
): ChartMarker | undefined {
  // No element leaves `marker` out, which isn't the same as no markers: `noMarkers` tells that.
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
  // Colours written for single points count even where the rest don't vary.
  const own = parseDataPointColors(ser, context)
  const isPie = chartType === "pie" || chartType === "doughnut" || chartType === "ofPie"
  // A fill of the series, even an explicit absence of one, stops the variation. Without the flag
  // only pies vary, and bars do so only when their group has a single series.
  const varies =
    ownColor === undefined &&
    (childFlag(node, "varyColors") ?? isPie) &&
    (isPie || (chartType === "bar" && getChildArray(node, "ser").length === 1))
  if (!varies) return own
  // A later entry for the same index replaces an earlier one.
  const ownByIndex = new Map(own.map((point) => [point.index, point]))
  // With 3 points an ofPie gets the indexes 0 to 3, while the colours are still spread as for a
  // highest index of 2.
  return Array.from(
    // One more for the slice that stands for all points of a second plot.
    { length: chartType === "ofPie" ? count + 1 : count },
    (_, index) => ownByIndex.get(index) ?? { index, color: styleColor(context, index, count - 1) }
  )
}

/** Decides its automatic colour. */
export const seriesIndex = (ser: XmlNode, at: number): number =>
  toUnsignedInteger(childVal(ser, "idx")) ?? at

/** Whether its points have an x and a y. */
export const hasPlaces = (type: ChartGroupType): boolean => type === "scatter" || type === "bubble"

/**
 * Cuts longer lists and fills shorter ones with null, so that places match the categories. A list
 * that already fits is returned itself, not as a copy.
 */
export function padded<Value>(
  values: readonly (Value | null)[],
  length: number
): readonly (Value | null)[] {
  if (values.length === length) return values
  return Array.from({ length }, (_, at) => values[at] ?? null)
}
