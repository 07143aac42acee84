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

interface ChartExSeries {
  /** What its `dataId` names. */
  readonly dimensions: readonly Dimension[]
  readonly element: XmlNode
  readonly hasBinning: boolean
  readonly layout: string | undefined
}

const TYPES: Readonly<Record<string, ChartDisplayType>> = {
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
  const chart = getChild(chartSpace, "chart")
  const region = getChild(getChild(chart, "plotArea"), "plotAreaRegion")
  const data = getChild(chartSpace, "chartData")
  if (region === undefined || data === undefined) return undefined
  const blocks = readChartExData(data)
  const all = getChildArray(region, "series").map((series) => readChartExSeries(series, blocks))
  const [first] = all
  if (!first?.layout || !Object.hasOwn(TYPES, first.layout)) return undefined
  // The line over a histogram adds up its bars, and has no values of its own.
  const series = all.filter(({ layout }) => layout === first.layout)
  return {
    type: first.hasBinning ? "histogram" : TYPES[first.layout]!,
    title: readChartText(getChild(chart, "title")),
    series: series.map(toChartExCategorySeries)
  }
}

/** By id. Of two blocks with one id the later wins. */
function readChartExData(chartData: XmlNode): ReadonlyMap<number, readonly Dimension[]> {
  const blocks = new Map<number, readonly Dimension[]>()
  for (const block of getChildArray(chartData, "data")) {
    const id = readWholeNumber(getAttr(block, "id"))
    if (id === undefined) continue
    const dimensions: Dimension[] = []
    forEachChild(block, (name, child) => {
      const kind = { numDim: "numeric", strDim: "string" }[localName(name)]
      if (!kind) return
      dimensions.push({
        kind: kind as Dimension["kind"],
        type: getAttr(child, "type"),
        source: readChartExDimensionSourceXml(child)
      })
    })
    blocks.set(id, dimensions)
  }
  return blocks
}

function readChartExSeries(
  element: XmlNode,
  blocks: ReadonlyMap<number, readonly Dimension[]>
): ChartExSeries {
  const dataId = readWholeNumber(getAttr(getChild(element, "dataId"), "val"))
  return {
    dimensions: (dataId !== undefined && blocks.get(dataId)) || [],
    element,
    hasBinning: hasChild(getChild(element, "layoutPr"), "binning"),
    layout: getAttr(element, "layoutId")
  }
}

function toChartExCategorySeries({ dimensions, element }: ChartExSeries): CategoryChartSeries {
  const categories = findDimension(dimensions, "string", ["cat", "entityId"])
  const values =
    findDimension(dimensions, "numeric", ["val", "size", "colorVal"]) ??
    findDimension(dimensions, "string", ["colorStr"])
  const pointFills = readPointFills(element)
  const subtotals = getChild(getChild(element, "layoutPr"), "subtotals")
  const totals = getChildArray(subtotals, "idx").flatMap(
    (index) => readWholeNumber(getAttr(index, "val")) ?? []
  )
  return {
    index: undefined,
    order: undefined,
    name: readChartText(getChild(element, "tx")),
    style: readSeriesStyle(element),
    categories: toDisplayDataSource(categories),
    values: toDisplayDataSource(values),
    ...(pointFills && { pointFills }),
    ...(totals.length > 0 && { totals: new Set(totals) })
  }
}

/** The types in the order of their worth. */
function findDimension(
  dimensions: readonly Dimension[],
  kind: Dimension["kind"],
  types: readonly string[]
): ChartDataSourceXml | undefined {
  for (const type of types) {
    const found = dimensions.find((dimension) => dimension.kind === kind && dimension.type === type)
    if (found) return found.source
  }
  return undefined
}
