/*
 * Turns a chart in the newer form, where series and data stand apart, into a display model. Data
 * blocks are read first into lists of dimensions by id; series then pick up theirs through the id
 * they name, and choose categories and values from it by type. The first series that isn't drawn
 * over another decides the type of the whole chart.
 */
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
  type ChartDataSourceXml,
  readChartExDimensionSourceXml,
  readWholeNumber,
  toDisplayDataSource
} from "./readDataSource.ts"
import { readPointFills, readSeriesStyle } from "./readSeriesStyle.ts"
import type {
  CategoryChartSeries,
  ChartDisplayModel,
  ChartDisplayType
} from "./SpreadsheetChart.ts"

interface Dimension {
  readonly kind: "numeric" | "string"
  readonly type: string | undefined
  readonly source: ChartDataSourceXml
}

/** By their ids. */
type ChartExData = ReadonlyMap<number, readonly Dimension[]>

interface ChartExSeries {
  /** What its `dataId` names. */
  readonly data: readonly Dimension[] | undefined
  /**
   * Kept for the style, point colours and subtotals, which are read only once the series is to be
   * shown.
   */
  readonly element: XmlNode
  readonly hasBinning: boolean
  readonly layout: string | undefined
  readonly nameElement: XmlNode | undefined
  /** Of the series that it is drawn over: a line that adds up the bars has no values of its own. */
  readonly ownerIndex: number | undefined
}

interface ChartExXml {
  readonly series: readonly ChartExSeries[]
  readonly titleElement: XmlNode | undefined
}

const CHART_EX_SERIES_LAYOUTS: Readonly<Record<string, ChartDisplayType>> = {
  boxWhisker: "boxPlot",
  funnel: "funnel",
  clusteredColumn: "column",
  treemap: "treemap",
  // The same parts of a whole, around a centre.
  sunburst: "treemap",
  waterfall: "waterfall"
}

/** Of a chart in the newer form. Nothing for a layout that isn't shown, such as a map. */
export function parseChartExForDisplay(chartSpace: XmlNode): ChartDisplayModel | undefined {
  const chart = readChartExXml(chartSpace)
  // Series with an owner go before the first is picked, so a line drawn over the bars neither sets
  // the type nor appears as a series.
  const series = chart?.series.filter(({ ownerIndex }) => ownerIndex === undefined) ?? []
  const [first] = series
  // The check for own keys keeps a layout named like an inherited member, such as toString, from
  // being taken for a known one.
  if (!first?.layout || !Object.hasOwn(CHART_EX_SERIES_LAYOUTS, first.layout)) return undefined
  // Binning wins over the layout: clusteredColumn with it is a histogram, and without it a column
  // chart.
  return {
    type: first.hasBinning ? "histogram" : CHART_EX_SERIES_LAYOUTS[first.layout]!,
    title: readChartText(chart?.titleElement),
    series: series.map(toChartExCategorySeries)
  }
}

function readChartExXml(chartSpace: XmlNode): ChartExXml | undefined {
  const chart = getChild(chartSpace, "chart")
  const region = getChild(getChild(chart, "plotArea"), "plotAreaRegion")
  const data = getChild(chartSpace, "chartData")
  // Without a plot region or a data element there is nothing to join, and the chart counts as one
  // that can't be shown.
  if (region === undefined || data === undefined) return undefined
  const dataById = readChartExData(data)
  return {
    series: getChildArray(region, "series").map((series) => readChartExSeries(series, dataById)),
    titleElement: getChild(chart, "title")
  }
}

/** Of two blocks with one id the later wins. */
function readChartExData(chartData: XmlNode): ChartExData {
  const dataById = new Map<number, readonly Dimension[]>()
  for (const block of getChildArray(chartData, "data")) {
    const id = readWholeNumber(getAttr(block, "id"))
    // No series could name a block without a readable id.
    if (id === undefined) continue
    const dimensions: Dimension[] = []
    forEachChild(block, (name, child) => {
      // The element name tells numbers from text; other elements in the block are passed over.
      const kind = { numDim: "numeric", strDim: "string" }[localName(name)]
      if (!kind) return
      dimensions.push({
        kind: kind as Dimension["kind"],
        type: getAttr(child, "type"),
        source: readChartExDimensionSourceXml(child)
      })
    })
    dataById.set(id, dimensions)
  }
  return dataById
}

function readChartExSeries(element: XmlNode, dataById: ChartExData): ChartExSeries {
  // An id that no block has leaves the data undefined, and the series is then built from an empty
  // list, without categories or values.
  const dataId = readWholeNumber(getAttr(getChild(element, "dataId"), "val"))
  return {
    data: dataId === undefined ? undefined : dataById.get(dataId),
    element,
    hasBinning: hasChild(getChild(element, "layoutPr"), "binning"),
    layout: getAttr(element, "layoutId"),
    nameElement: getChild(element, "tx"),
    ownerIndex: readWholeNumber(getAttr(element, "ownerIdx"))
  }
}

function toChartExCategorySeries({
  data = [],
  element,
  nameElement
}: ChartExSeries): CategoryChartSeries {
  const categories = findStringDimension(data, ["cat", "entityId"])
  // Numbers are preferred, val before size before colorVal; text under colorStr is the last
  // resort.
  const values =
    findNumericDimension(data, ["val", "size", "colorVal"]) ??
    findStringDimension(data, ["colorStr"])
  const pointFills = readPointFills(element)
  const subtotals = getChild(getChild(element, "layoutPr"), "subtotals")
  // An index that can't be read becomes an empty list, which flatMap drops.
  const totals = getChildArray(subtotals, "idx").flatMap(
    (index) => readWholeNumber(getAttr(index, "val")) ?? []
  )
  return {
    index: undefined,
    order: undefined,
    name: readChartText(nameElement),
    style: readSeriesStyle(element),
    categories: toDisplayDataSource(categories),
    values: toDisplayDataSource(values),
    ...(pointFills && { pointFills }),
    ...(totals.length > 0 && { totals: new Set(totals) })
  }
}

const findStringDimension = (dimensions: readonly Dimension[], types: readonly string[]) =>
  findDimension(dimensions, "string", types)

const findNumericDimension = (dimensions: readonly Dimension[], types: readonly string[]) =>
  findDimension(dimensions, "numeric", types)

/** The types in the order of their worth. */
function findDimension(
  dimensions: readonly Dimension[],
  kind: Dimension["kind"],
  types: readonly string[]
): ChartDataSourceXml | undefined {
  for (const type of types) {
    // The outer loop runs over the types, so where cat and entityId are both present, cat is found
    // even if entityId stands first in the file.
    const found = dimensions.find((dimension) => dimension.kind === kind && dimension.type === type)
    if (found) return found.source
  }
  return undefined
}
