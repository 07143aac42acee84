/*
 * Turns series of x and y numbers into points to draw, and passes over series with categories. The
 * measured form starts from the plain one, then scales both coordinates by the unit their sources
 * share. Results are undefined rather than empty, so a caller gets either something to draw or
 * nothing.
 */
import {
  type ChartDataSource,
  type ChartSeries,
  isCategorySeries,
  type XyChartSeries
} from "../charts/SpreadsheetChart.ts"
import { createValueScale } from "./createValueScale.ts"
import { getValueUnit, type ValueUnit } from "./getValueUnit.ts"
import { readFiniteNumber, readSpreadsheetChartDataSourceValues } from "./readDataSourceValues.ts"
import { nameOfSeries } from "./seriesNames.ts"

export interface XyPoint {
  readonly x: number
  readonly y: number
  /** Of a bubble. */
  readonly size?: number
}

/** Pairs that have both numbers. Where x values are names or missing, points are counted, as their authors see them. */
export function createXyPoints(series: XyChartSeries): readonly XyPoint[] {
  const xNumbers = readNumbers(series.xValues)
  const hasX = xNumbers.some((x) => x !== undefined)
  const sizes = readNumbers(series.bubbleSize)
  return readNumbers(series.yValues).flatMap((y, place) => {
    // One readable x is enough to turn counting off, and pairs without an x are then dropped. With
    // x values a and b and y values 5 and 7, the points are (1, 5) and (2, 7).
    const x = hasX ? xNumbers[place] : place + 1
    const size = sizes[place]
    return x === undefined || y === undefined ? [] : [{ x, y, ...(size !== undefined && { size }) }]
  })
}

const readNumbers = (source: ChartDataSource | undefined): readonly (number | undefined)[] =>
  (readSpreadsheetChartDataSourceValues(source) ?? []).map(readFiniteNumber)

export function createSpreadsheetScatterChartData(series: readonly ChartSeries[]) {
  // The place passed on for the name counts the skipped series too.
  const groups = series.flatMap((one, place) => {
    if (isCategorySeries(one)) return []
    const points = createXyPoints(one)
    const { isJoined, isSmooth, hasMarks } = one
    return points.length > 0
      ? [{ name: nameOfSeries(one, place), points, isJoined, isSmooth, hasMarks }]
      : []
  })
  return groups.length > 0 ? groups : undefined
}

/** The same as the cells write it, with what its axes measure. */
export function createMeasuredScatterChartData(series: readonly ChartSeries[]) {
  const data = createSpreadsheetScatterChartData(series)
  const all = series.filter((one): one is XyChartSeries => !isCategorySeries(one))
  const [first] = all
  if (!data || !first) return undefined
  const xUnit = readCommonUnit(all.map(({ xValues }) => xValues))
  const yUnit = readCommonUnit(all.map(({ yValues }) => yValues))
  const scaleX = createValueScale(xUnit, first)
  const scaleY = createValueScale(yUnit, first)
  // The size of a bubble passes through unscaled.
  const scalePoint = ({ x, y, ...more }: XyPoint): XyPoint => ({
    x: scaleX(x),
    y: scaleY(y),
    ...more
  })
  return {
    data: data.map((one) => Object.assign({}, one, { points: one.points.map(scalePoint) })),
    xUnit,
    yUnit
  }
}

/** An axis for several units has none. */
function readCommonUnit(sources: readonly (ChartDataSource | undefined)[]): ValueUnit | undefined {
  const [unit, ...others] = sources.map((source) => getValueUnit(source?.levels[0]?.formatCode))
  // Only sign and day are compared. A source without a unit beside one with a sign leaves the axis
  // without a unit.
  const isCommon = others.every(
    (other) => other?.sign === unit?.sign && other?.isDay === unit?.isDay
  )
  return isCommon ? unit : undefined
}
