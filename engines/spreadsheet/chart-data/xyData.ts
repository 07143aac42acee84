import {
  type ChartDataSource,
  type ChartSeries,
  isCategorySeries,
  type XyChartSeries
} from "../charts/SpreadsheetChart.ts"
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
    const x = hasX ? xNumbers[place] : place + 1
    const size = sizes[place]
    return x === undefined || y === undefined ? [] : [{ x, y, ...(size !== undefined && { size }) }]
  })
}

const readNumbers = (source: ChartDataSource | undefined): readonly (number | undefined)[] =>
  (readSpreadsheetChartDataSourceValues(source) ?? []).map(readFiniteNumber)

export function createSpreadsheetScatterChartData(series: readonly ChartSeries[]) {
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
