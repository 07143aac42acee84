import {
  type CategoryChartSeries,
  type ChartSeries,
  type ChartSeriesPlot,
  type ChartValueAxis,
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
  /** The day of each row, where the distances between them say something. */
  readonly days?: readonly number[] | undefined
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
  const units = readUnits(all)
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
    days: readUnevenDays(all, length),
    series: all.map(({ plot = BARS }, at) => ({
      name: names[at]!,
      plot: units[at] === "%" && plot.axis ? { ...plot, axis: axisToPercent(plot.axis) } : plot,
      unit: units[at]
    }))
  }
}

/** Parts of a hundred beside whole numbers have none: one axis measures both. */
function readUnits(series: readonly CategoryChartSeries[]): readonly (string | undefined)[] {
  const units = series.map(({ plot, values }) =>
    getValueUnit(plot?.axis?.formatCode ?? values?.levels[0]?.formatCode)
  )
  const isOnSecond = (at: number): boolean => series[at]!.plot?.isOnSecondAxis ?? false
  return units.map((unit, at) =>
    unit === "%" &&
    units.some((other, place) => isOnSecond(place) === isOnSecond(at) && other !== "%")
      ? undefined
      : unit
  )
}

/** Nothing for days in another order, and for those that lie beside each other as names do, such as months. */
function readUnevenDays(
  series: readonly CategoryChartSeries[],
  count: number
): readonly number[] | undefined {
  const dates = series.find((one) => one.dates)?.dates
  const days = (readSpreadsheetChartDataSourceValues(dates) ?? []).flatMap(
    (text) => readFiniteNumber(text) ?? []
  )
  const steps = days.slice(1).map((day, at) => day - days[at]!)
  const least = steps.reduce((shortest, step) => Math.min(shortest, step), Infinity)
  const isUneven = least > 0 && steps.some((step) => step >= 2 * least)
  return days.length === count && isUneven ? days : undefined
}

const axisToPercent = ({ min, max, step, ...axis }: ChartValueAxis): ChartValueAxis => ({
  ...axis,
  ...(min !== undefined && { min: 100 * min }),
  ...(max !== undefined && { max: 100 * max }),
  ...(step !== undefined && { step: 100 * step })
})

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
