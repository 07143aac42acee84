import {
  type CategoryChartSeries,
  type ChartSeries,
  type ChartSeriesPlot,
  type ChartValueAxis,
  isCategorySeries,
  type XyChartSeries
} from "../charts/SpreadsheetChart.ts"
import { createValueScale } from "./createValueScale.ts"
import { getValueUnit, type ValueUnit } from "./getValueUnit.ts"
import { readFiniteNumber, readSpreadsheetChartDataSourceValues } from "./readDataSourceValues.ts"
import {
  createUniqueSeriesNames,
  nameOfSeries,
  SPREADSHEET_CHART_CATEGORY_KEY
} from "./seriesNames.ts"
import { createXyPoints } from "./xyData.ts"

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
  /** Of its values, which are larger than in their cells where those are written so: 0.5 is 50 %, or 12 h. */
  readonly unit?: string | undefined
  /** Its values are days since 1970. */
  readonly areDays?: true | undefined
}

const BARS: ChartSeriesPlot = { kind: "bar" }

/** Of series that share their categories. Nothing when none has a number. */
export function createSpreadsheetCategoryRows(
  series: readonly ChartSeries[]
): CategoryRows | undefined {
  const count = countCategories(series)
  const all = series.map((one) => (isCategorySeries(one) ? one : placeOnCategories(one, count)))
  const names = createUniqueSeriesNames(all.map(nameOfSeries))
  const units = readUnits(all)
  const scales = all.map((one, at) => createValueScale(units[at], one))
  const values = all.map((one, at) =>
    readNumbers(one).map((value) => (value === undefined ? undefined : scales[at]!(value)))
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
    series: all.map((one, at) => {
      const { plot = BARS } = one
      // What stands upon days is measured by them, too.
      const days = all.findIndex((other, place) => units[place]?.isDay && areOnOneAxis(one, other))
      const scale = scales[days] ?? scales[at]!
      const axis = plot.axis && scaleAxis(plot.axis, scale)
      return {
        name: names[at]!,
        plot: axis ? Object.assign({}, plot, { axis }) : plot,
        unit: units[at]?.sign,
        areDays: units[at]?.isDay
      }
    })
  }
}

const countCategories = (series: readonly ChartSeries[]): number =>
  series.filter(isCategorySeries).reduce((most, one) => Math.max(most, readNumbers(one).length), 0)

/** Points over bars: to them, the first category is 1. What lies between two of them has no place here. */
function placeOnCategories(series: XyChartSeries, count: number): CategoryChartSeries {
  const { isJoined, isSmooth, hasMarks, isOnSecondAxis, yValues, ...base } = series
  const points = createXyPoints(series)
    .filter(({ x }) => Number.isInteger(x) && x >= 1 && x <= count)
    .map(({ x, y }) => ({ index: x - 1, value: String(y) }))
  const formatCode = yValues?.levels[0]?.formatCode
  return {
    ...base,
    categories: undefined,
    values: { kind: "literal", levels: [{ formatCode, points }] },
    plot: {
      kind: "line",
      ...(isOnSecondAxis && { isOnSecondAxis }),
      ...(!isJoined && { isJoined }),
      ...(isSmooth && { isSmooth }),
      ...(hasMarks && { hasMarks })
    }
  }
}

const areOnOneAxis = (one: CategoryChartSeries, other: CategoryChartSeries): boolean =>
  one.plot?.isOnSecondAxis === other.plot?.isOnSecondAxis

/** Percentages beside whole numbers have none: one axis measures both as their cells have them. */
function readUnits(series: readonly CategoryChartSeries[]): readonly (ValueUnit | undefined)[] {
  const units = series.map(({ plot, values }) => {
    const own = getValueUnit(values?.levels[0]?.formatCode)
    const ofAxis = plot?.axis?.formatCode
    if (ofAxis === undefined || own?.isDay) return own
    // Upon the day when a task begins stands its length, which is no day itself.
    const unit = getValueUnit(ofAxis)
    return unit?.isDay ? undefined : unit
  })
  return units.map((unit, at) => {
    const isShared = units.some(
      (other, place) => other?.sign !== unit?.sign && areOnOneAxis(series[place]!, series[at]!)
    )
    return unit?.factor && isShared ? undefined : unit
  })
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

const scaleAxis = (
  { min, max, step, ...axis }: ChartValueAxis,
  scale: (value: number) => number
): ChartValueAxis => ({
  ...axis,
  ...(min !== undefined && { min: scale(min) }),
  ...(max !== undefined && { max: scale(max) }),
  ...(step !== undefined && { step: scale(step) - scale(0) })
})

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
