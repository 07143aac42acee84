/*
 * Finds the charts inside a plot area and sorts their many XML tags into fewer chart types.
 * findChartGroups makes the list that findCategoryComboGroups then tests for a column and line
 * pair. Both the tag and the type are kept, because several tags share a type and the test needs
 * the exact tag.
 */
import {
  forEachChild,
  getAttr,
  getChild,
  localName,
  type XmlNode
} from "../../../office-files/index.ts"
import type { ChartGroupType, ChartSeriesSource } from "./ChartModel.ts"
import { toUnsignedInteger } from "./chartNumbers.ts"

/** One of the charts that share a plot area. */
export interface ChartGroupElement {
  /** Its local name. */
  readonly xmlTag: string
  readonly chartType: ChartGroupType
  readonly node: XmlNode
}

/** Three-dimensional charts are drawn flat. */
const CHART_TYPES: Readonly<Record<string, ChartGroupType>> = {
  barChart: "bar",
  bar3DChart: "bar",
  lineChart: "line",
  line3DChart: "line",
  stockChart: "line",
  areaChart: "area",
  area3DChart: "area",
  pieChart: "pie",
  pie3DChart: "pie",
  doughnutChart: "doughnut",
  ofPieChart: "ofPie",
  radarChart: "radar",
  scatterChart: "scatter",
  bubbleChart: "bubble",
  surfaceChart: "surface",
  surface3DChart: "surface"
}

/**
 * The largest number that fits in 32 unsigned bits.
 */
const LAST_SERIES_INDEX = 4_294_967_295

export function findChartGroups(plotArea: XmlNode | undefined): readonly ChartGroupElement[] {
  const groups: ChartGroupElement[] = []
  // Groups keep the order of the XML, and children that are no known chart, such as axes, are
  // passed over.
  forEachChild(plotArea, (name, node) => {
    const xmlTag = localName(name)
    // A plain lookup would also find inherited names such as "constructor".
    const chartType = Object.hasOwn(CHART_TYPES, xmlTag) ? CHART_TYPES[xmlTag] : undefined
    if (chartType) groups.push({ xmlTag, chartType, node })
  })
  return groups
}

/** Columns and lines that share their categories. */
export function findCategoryComboGroups(
  chartGroups: readonly ChartGroupElement[]
): readonly ChartGroupElement[] | undefined {
  const [first, second, ...others] = chartGroups
  if (!first || !second || others.length > 0) return undefined
  const tags = `${first.xmlTag} ${second.xmlTag}`
  // Comparing tags, not types, keeps out stockChart and the 3D variants, which are also "bar" or
  // "line".
  return tags === "barChart lineChart" || tags === "lineChart barChart" ? chartGroups : undefined
}

/**
 * Only bar and line series have such a source; a missing, malformed or too large idx gives
 * undefined.
 */
export function categorySeriesSource(
  ser: XmlNode,
  chartType: ChartGroupType
): ChartSeriesSource | undefined {
  if (chartType !== "bar" && chartType !== "line") return undefined
  const index = toUnsignedInteger(getAttr(getChild(ser, "idx"), "val"))
  return index === undefined || index > LAST_SERIES_INDEX ? undefined : { chartType, index }
}
