/*
 * Turns chart series into the plain lists that pies, funnels, box plots and histograms are drawn
 * from. Pies and funnels share one reading of a single category series and then drop the numbers
 * that they can't show. Box plots and histograms take bare numbers from several series. These four
 * give undefined, not an empty list, when nothing is left.
 */
import { type ChartSeries, isCategorySeries } from "../charts/SpreadsheetChart.ts"
import { readFiniteNumber, readSpreadsheetChartDataSourceValues } from "./readDataSourceValues.ts"
import { nameOfSeries } from "./seriesNames.ts"

export interface NamedValue {
  /** Among all values of the series. */
  readonly index: number
  /**
   * The category at that index, or the number counted from 1 where the categories end sooner.
   */
  readonly name: string
  readonly value: number
}

/** Nothing for a chart of several series, which has no single value for a name. */
export function createSingleSeriesNamedValues(
  series: readonly ChartSeries[]
): readonly NamedValue[] | undefined {
  const [only] = series
  if (series.length !== 1 || !only || !isCategorySeries(only)) return undefined
  const names = readSpreadsheetChartDataSourceValues(only.categories)
  const values = readSpreadsheetChartDataSourceValues(only.values)
  if (!names || !values) return undefined
  // Text that is no number drops out but is still counted: "3", "x", "5" give the indexes 0 and 2.
  return values.flatMap((text, index) => {
    const value = readFiniteNumber(text)
    return value === undefined ? [] : [{ index, name: names[index] ?? String(index + 1), value }]
  })
}

export function createSpreadsheetPieChartData(series: readonly ChartSeries[]) {
  const slices = createSingleSeriesNamedValues(series)
    ?.filter(({ value }) => value > 0)
    .map(({ index, name, value }) => ({ id: String(index), name, value }))
  return slices?.length ? slices : undefined
}

/** The steps of a funnel: a number below 0 is none. */
export function createSpreadsheetFunnelChartData(series: readonly ChartSeries[]) {
  const steps = createSingleSeriesNamedValues(series)
    ?.filter(({ value }) => value >= 0)
    .map(({ name, value }) => ({ name, value }))
  return steps?.length ? steps : undefined
}

export function createSpreadsheetBoxPlotData(series: readonly ChartSeries[]) {
  // The place counts series without numbers too, so a nameless third one stays "Series 3".
  const groups = series.flatMap((one, place) => {
    const values = readNumbers(one)
    return values.length > 0 ? [{ name: nameOfSeries(one, place), values }] : []
  })
  return groups.length > 0 ? groups : undefined
}

export function createSpreadsheetHistogramValues(
  series: readonly ChartSeries[]
): readonly number[] | undefined {
  const values = series.flatMap(readNumbers)
  return values.length > 0 ? values : undefined
}

/**
 * Gaps close up here, so a position in this list is no category index.
 */
const readNumbers = (series: ChartSeries): readonly number[] =>
  isCategorySeries(series)
    ? (readSpreadsheetChartDataSourceValues(series.values) ?? []).flatMap(
        (text) => readFiniteNumber(text) ?? []
      )
    : []
