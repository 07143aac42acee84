import { areEquivalentDataSources } from "./areEquivalentDataSources.ts"
import { hasFormulaReferences } from "./createSpreadsheetCharts.ts"
import {
  type CategoryChartSeries,
  type ChartDataLevel,
  type ChartDataPoint,
  type ChartDataSource,
  type ChartSeries,
  type ChartText,
  isCategorySeries,
  type SpreadsheetChart,
  type XyChartSeries
} from "./SpreadsheetChart.ts"

/** "display" is what the grid shows, "raw" what the cells hold. */
export type ChartValueType = "display" | "raw"

export type ChartFormulaResolution =
  | { readonly type: "unresolved" }
  | {
      readonly type: "resolved"
      /** Row by row. */
      readonly values: readonly string[]
      /** How many of them stand beside each other. */
      readonly columnCount?: number
      /** How the first of their cells writes its number, for a file that doesn't say. */
      readonly formatCode?: string | undefined
    }

/** Reads the cells that a formula names, seen from a sheet. */
export type ChartFormulaResolver = (question: {
  readonly formula: string
  readonly sheetName: string
  readonly valueType: ChartValueType
  /** Cells of hidden rows and columns count, too. */
  readonly withHidden?: boolean
}) => ChartFormulaResolution | Promise<ChartFormulaResolution>

/** Of the formulas of one chart. */
export interface ChartFormulaCounts {
  requested: number
  resolved: number
}

/** What the charts show with the cells as they are now. Those to which nothing has happened are the same as before. */
export async function resolveSpreadsheetChartFormulas(
  charts: readonly SpreadsheetChart[],
  resolveFormula: ChartFormulaResolver
): Promise<{ readonly charts: readonly SpreadsheetChart[] }> {
  return { charts: await Promise.all(charts.map((chart) => resolveChart(chart, resolveFormula))) }
}

async function resolveChart(
  chart: SpreadsheetChart,
  resolveFormula: ChartFormulaResolver
): Promise<SpreadsheetChart> {
  // From the file each time: what can't be resolved any more shows what the file has.
  const { fallbackDisplayModel: model, displayModel: shown, sheetName } = chart
  if (!hasFormulaReferences(model)) return chart
  const counts = { requested: 0, resolved: 0 }
  const resolve: ChartFormulaResolver = model.showsHidden
    ? (question) => resolveFormula({ ...question, withHidden: true })
    : resolveFormula
  const [title, ...series] = await Promise.all([
    resolveChartTextFormula(model.title, sheetName, resolve, counts),
    ...model.series.map(async (one) => {
      if (isCategorySeries(one)) {
        return resolveCategorySeriesFormulas(one, sheetName, resolve, counts)
      }
      const [resolved, bubbleSize] = await Promise.all([
        resolveXySeriesFormulas(one, sheetName, resolve, counts),
        resolveChartDataSourceFormula(one.bubbleSize, sheetName, "raw", resolve, counts)
      ])
      return bubbleSize ? { ...resolved, bubbleSize } : resolved
    })
  ])
  const dataState = counts.resolved === counts.requested ? "live" : "fallback"
  const isSame =
    dataState === chart.dataState &&
    isSameText(title, shown.title) &&
    series.every((one, index) => isSameSeries(one, shown.series[index]!))
  return isSame ? chart : { ...chart, dataState, displayModel: { ...model, title, series } }
}

const isSameText = (one: ChartText | undefined, other: ChartText | undefined): boolean =>
  one?.text === other?.text

const sourcesOf = (series: ChartSeries) =>
  isCategorySeries(series)
    ? [series.categories, series.dates, series.values]
    : [series.xValues, series.yValues, series.bubbleSize]

function isSameSeries(one: ChartSeries, other: ChartSeries): boolean {
  if (!isSameText(one.name, other.name)) return false
  const others = sourcesOf(other)
  return sourcesOf(one).every((source, index) => {
    const before = others[index]
    if (!source || !before) return source === before
    // A number may have become a percentage.
    const isWrittenAlike = source.levels[0]?.formatCode === before.levels[0]?.formatCode
    return isWrittenAlike && areEquivalentDataSources(source, before)
  })
}

export async function resolveCategorySeriesFormulas(
  series: CategoryChartSeries,
  sheetName: string,
  resolveFormula: ChartFormulaResolver,
  counts: ChartFormulaCounts
): Promise<CategoryChartSeries> {
  const [categories, dates, name, values] = await Promise.all([
    resolveChartDataSourceFormula(series.categories, sheetName, "display", resolveFormula, counts),
    resolveChartDataSourceFormula(series.dates, sheetName, "raw", resolveFormula, counts),
    resolveChartTextFormula(series.name, sheetName, resolveFormula, counts),
    resolveChartDataSourceFormula(series.values, sheetName, "raw", resolveFormula, counts)
  ])
  return { ...series, categories, name, values, ...(dates && { dates }) }
}

export async function resolveXySeriesFormulas(
  series: XyChartSeries,
  sheetName: string,
  resolveFormula: ChartFormulaResolver,
  counts: ChartFormulaCounts
): Promise<XyChartSeries> {
  const [name, xValues, yValues] = await Promise.all([
    resolveChartTextFormula(series.name, sheetName, resolveFormula, counts),
    resolveChartDataSourceFormula(series.xValues, sheetName, "raw", resolveFormula, counts),
    resolveChartDataSourceFormula(series.yValues, sheetName, "raw", resolveFormula, counts)
  ])
  return { ...series, name, xValues, yValues }
}

export async function resolveChartTextFormula(
  text: ChartText | undefined,
  sheetName: string,
  resolveFormula: ChartFormulaResolver,
  counts: ChartFormulaCounts
): Promise<ChartText | undefined> {
  if (text?.kind !== "formula") return text
  counts.requested++
  const { formula } = text
  const resolution = await resolveFormula({ formula, sheetName, valueType: "display" })
  if (resolution.type === "unresolved") return text
  counts.resolved++
  return { ...text, text: resolution.values[0] ?? text.text }
}

/** Categories of several levels keep what the file has: cells don't tell which of them belong to which level. */
export async function resolveChartDataSourceFormula(
  source: ChartDataSource | undefined,
  sheetName: string,
  valueType: ChartValueType,
  resolveFormula: ChartFormulaResolver,
  counts: ChartFormulaCounts
): Promise<ChartDataSource | undefined> {
  if (source?.kind !== "formula" || source.levels.length > 1) return source
  counts.requested++
  const { formula } = source
  const resolution = await resolveFormula({ formula, sheetName, valueType })
  if (resolution.type === "unresolved") return source
  counts.resolved++
  const { values, columnCount = 1 } = resolution
  // Newer charts have no results in the file, which would tell how many levels there are.
  if (valueType === "display" && source.levels.length === 0 && columnCount > 1) {
    return { ...source, levels: toLevels(values, columnCount) }
  }
  const points = toPoints(values)
  const written = source.levels[0]?.formatCode
  // Some programs write this one whatever the cells have.
  const isUsual = written === undefined || written === "General"
  const formatCode = isUsual ? (resolution.formatCode ?? written) : written
  return { ...source, levels: [{ ...source.levels[0], formatCode, points }] }
}

const toPoints = (values: readonly string[]): readonly ChartDataPoint[] =>
  values.map((value, index) => ({ index, value }))

/** Names in several columns, or in several rows of a wide range. The last of them is the inner level, which comes first. */
function toLevels(values: readonly string[], columnCount: number): readonly ChartDataLevel[] {
  const rowCount = values.length / columnCount
  const isWide = rowCount < columnCount
  const levels = Array.from({ length: Math.min(rowCount, columnCount) }, (): string[] => [])
  for (const [at, value] of values.entries()) {
    levels[isWide ? Math.floor(at / columnCount) : at % columnCount]!.push(value)
  }
  return levels.toReversed().map((level) => ({ points: toPoints(level) }))
}
