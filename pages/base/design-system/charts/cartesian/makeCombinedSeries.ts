import type { BarSeriesOption, LineSeriesOption } from "echarts/charts"
import { isFiniteNumber } from "../data/ChartRow.ts"
import { stackChartData } from "../data/stackChartData.ts"
import { DAY_MS } from "../labels/chooseDateParts.ts"
import { seriesColorAt } from "../renderer/chartTheme.ts"
import type { CombinedDrawing } from "./CombinedDrawing.ts"
import type { CombinedChartSeries } from "./SivoCombinedChart.tsx"

type DrawnSeries = BarSeriesOption | LineSeriesOption

export function makeCombinedSeries(drawing: CombinedDrawing): DrawnSeries[] {
  const { rows, series, isLying, isReversed } = drawing
  const shares = getShares(drawing)
  const drawn = series.map((one, at) =>
    makeSeries(drawing, one, at, shares.get(one.key) ?? rows.map((row) => row[one.key]))
  )
  // Beside each other, bars that lie begin at the bottom as their names do; the library begins at the top.
  return isLying && !isReversed && !series.some(({ stacking }) => stacking)
    ? drawn.toReversed()
    : drawn
}

function makeSeries(
  { theme, rows, days, isLying, gaps }: CombinedDrawing,
  one: CombinedChartSeries,
  at: number,
  values: readonly unknown[]
): DrawnSeries {
  const { key, kind, stacking, isOnSecondAxis, pointColors } = one
  const { isJoined = true, hasMarks = false, isSmooth = false } = one
  const missing = kind === "line" && gaps === "zero" ? 0 : null
  const common = {
    name: key,
    color: seriesColorAt(theme, at),
    ...(isOnSecondAxis && { [isLying ? "xAxisIndex" : "yAxisIndex"]: 1 }),
    // Bars below 0 hang from it. Lines go on from the one below, wherever that is.
    ...(stacking && {
      stack: stackOf(one),
      stackStrategy: kind === "bar" ? ("samesign" as const) : ("all" as const)
    }),
    data: rows.map((_, place) => {
      const value = values[place]
      const number = isFiniteNumber(value) ? value : missing
      const color = pointColors?.get(place)
      const point = days ? placeOnDay(days[place]!, number, isLying) : number
      return color ? { value: point, itemStyle: { color } } : point
    }),
    emphasis: { disabled: true }
  }
  if (kind === "bar") {
    const itemStyle = one.outline ? { borderColor: one.outline, borderWidth: 1 } : {}
    return { ...common, type: "bar", barMaxWidth: 64, barGap: "4%", itemStyle }
  }
  // Without a dot, nothing would be seen of a line with one point.
  const showSymbol = hasMarks || (isJoined && rows.length === 1)
  return {
    ...common,
    type: "line",
    lineStyle: { width: isJoined ? 2 : 0 },
    symbol: "circle",
    symbolSize: 6,
    showSymbol,
    smooth: isSmooth,
    connectNulls: gaps === "joined",
    ...(kind === "area" && { areaStyle: { opacity: 0.6 } })
  }
}

const placeOnDay = (day: number, value: number | null, isLying: boolean) => {
  const time = day * DAY_MS
  // The library takes a missing number for a gap.
  const number = value ?? Number.NaN
  return isLying ? [number, time] : [time, number]
}

const stackOf = ({ kind, isOnSecondAxis }: CombinedChartSeries): string =>
  `${kind}${isOnSecondAxis ? " 2" : ""}`

/** Of series whose stacks are all equally high, by their keys. */
function getShares({
  rows,
  series
}: CombinedDrawing): ReadonlyMap<string, readonly (number | undefined)[]> {
  const stacks = Map.groupBy(
    series.filter(({ stacking }) => stacking === "percentage"),
    stackOf
  )
  return new Map(
    Array.from(stacks.values()).flatMap((members) => {
      const keys = members.map(({ key }) => key)
      const segments = stackChartData(rows, keys, "percentage")
      return keys.map((key, at) => [key, segments[at]!.map(({ value }) => value)] as const)
    })
  )
}
