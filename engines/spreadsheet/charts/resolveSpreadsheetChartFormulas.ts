import { areEquivalentDataSources } from "./areEquivalentDataSources.ts"
import { hasFormulaReferences } from "./createSpreadsheetCharts.ts"
import {
  type CategoryChartSeries,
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
      readonly values: readonly string[]
      /** How the first of their cells writes its number, for a file that doesn't say. */
      readonly formatCode?: string | undefined
    }

/** Reads the cells that a formula names, seen from a sheet. */
export type ChartFormulaResolver = (question: {
  readonly formula: string
  readonly sheetName: string
  readonly valueType: ChartValueType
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
  const [title, ...series] = await Promise.all([
    resolveChartTextFormula(model.title, sheetName, resolveFormula, counts),
    ...model.series.map((one) =>
      isCategorySeries(one)
        ? resolveCategorySeriesFormulas(one, sheetName, resolveFormula, counts)
        : resolveXySeriesFormulas(one, sheetName, resolveFormula, counts)
    )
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
  return sourcesOf(one).every((source, index) =>
    source ? areEquivalentDataSources(source, others[index]) : !others[index]
  )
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
  const points = resolution.values.map((value, index) => ({ index, value }))
  const written = source.levels[0]?.formatCode
  // Some programs write this one whatever the cells have.
  const isUsual = written === undefined || written === "General"
  const formatCode = isUsual ? (resolution.formatCode ?? written) : written
  return { ...source, levels: [{ ...source.levels[0], formatCode, points }] }
}
