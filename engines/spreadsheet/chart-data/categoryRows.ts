import {
  type CategoryChartSeries,
  type ChartSeries,
  type ChartSeriesPlot,
  isCategorySeries
} from "../charts/SpreadsheetChart.ts"
import { getValueUnit } from "./getValueUnit.ts"
import { readFiniteNumber, readSpreadsheetChartDataSourceValues } from "./readDataSourceValues.ts"
import {
  createUniqueSeriesNames,
  nameOfSeries,
  SPREADSHEET_CHART_CATEGORY_KEY
} from "./seriesNames.ts"

/** The name of a category, and what each series has there under its own name. */
export type CategoryRow = Readonly<Record<string, string | number>>

export interface CategoryRows {
  readonly rows: readonly CategoryRow[]
  /** In their order. Each name is a key of the rows. */
  readonly series: readonly CategoryRowSeries[]
}

export interface CategoryRowSeries {
  readonly name: string
  readonly plot: ChartSeriesPlot
  /** Of its values. Those in percent are a hundred times as large as in their cells. */
  readonly unit?: string | undefined
}

const BARS: ChartSeriesPlot = { kind: "bar" }

/** Of series that share their categories. Nothing when none has a number. */
export function createSpreadsheetCategoryRows(
  series: readonly ChartSeries[]
): CategoryRows | undefined {
  const all = series.filter(isCategorySeries)
  const names = createUniqueSeriesNames(all.map(nameOfSeries))
  const units = all.map(({ values: source }) => getValueUnit(source?.levels[0]?.formatCode))
  const values = all.map((one, at) =>
    units[at] === "%" ? readNumbers(one).map(toPercent) : readNumbers(one)
  )
  const length = values.reduce((longest, { length: own }) => Math.max(longest, own), 0)
  if (!values.some((numbers) => numbers.some((value) => value !== undefined))) return undefined
  const categories = readCategories(all)
  const rows = Array.from({ length }, (_, place) => {
    const entries = names.flatMap((name, at): readonly [string, number][] => {
      const value = values[at]![place]
      return value === undefined ? [] : [[name, value]]
    })
    const category = categories[place] ?? String(place + 1)
    return Object.fromEntries<string | number>([
      [SPREADSHEET_CHART_CATEGORY_KEY, category],
      ...entries
    ])
  })
  return {
    rows,
    series: all.map(({ plot = BARS }, at) => ({ name: names[at]!, plot, unit: units[at] }))
  }
}

/** 0.07 is 7 %, and not 7.000000000000001 %. */
const toPercent = (value: number | undefined): number | undefined =>
  value === undefined ? undefined : Number((100 * value).toPrecision(14))

const readNumbers = ({ values }: CategoryChartSeries): readonly (number | undefined)[] =>
  (readSpreadsheetChartDataSourceValues(values) ?? []).map(readFiniteNumber)

/** The axis has the names of the first series that brings any. */
const readCategories = (series: readonly CategoryChartSeries[]): readonly string[] =>
  series
    .map(({ categories }) => readSpreadsheetChartDataSourceValues(categories))
    .find((names) => names !== undefined) ?? []

export interface StockPeriod {
  readonly name: string
  readonly open?: number
  readonly high?: number
  readonly low?: number
  readonly close?: number
  readonly volume?: number
}

const PRICES = ["open", "high", "low", "close"] as const

/** Prices have no names but their order: the last one is the closing price, and an opening price may be missing. */
export function createSpreadsheetStockData(
  series: readonly ChartSeries[]
): readonly StockPeriod[] | undefined {
  const all = series.filter(isCategorySeries)
  const prices = all.filter(({ plot }) => !plot).slice(0, PRICES.length)
  const members = [
    ...prices.map(
      (one, at) => [PRICES[at + PRICES.length - prices.length]!, readNumbers(one)] as const
    ),
    ...all.filter(({ plot }) => plot).map((one) => ["volume", readNumbers(one)] as const)
  ]
  const categories = readCategories(all)
  const length = members.reduce((longest, [, { length: own }]) => Math.max(longest, own), 0)
  const periods = Array.from({ length }, (_, place): StockPeriod => ({
    name: categories[place] ?? String(place + 1),
    ...Object.fromEntries(
      members.flatMap(([member, values]) =>
        values[place] === undefined ? [] : [[member, values[place]]]
      )
    )
  }))
  return periods.some(({ close }) => close !== undefined) ? periods : undefined
}

export interface WaterfallRow {
  readonly name: string
  readonly value: number | undefined
  /** It shows what all before it come to. */
  readonly isTotal: boolean
}

export function createSpreadsheetWaterfallData(
  series: readonly ChartSeries[]
): readonly WaterfallRow[] | undefined {
  const [only] = series
  if (!only || !isCategorySeries(only)) return undefined
  const categories = readCategories([only])
  const values = readNumbers(only)
  // A total needs no value of its own.
  const length = Math.max(values.length, categories.length)
  const rows = Array.from({ length }, (_, place) => ({
    name: categories[place] ?? String(place + 1),
    value: values[place],
    isTotal: only.totals?.has(place) ?? false
  }))
  return rows.some(({ value }) => value !== undefined) ? rows : undefined
}
