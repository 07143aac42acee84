import type { BarSeriesOption, LineSeriesOption } from "echarts/charts"
import { isFiniteNumber, type ChartRow } from "../data/ChartRow.ts"
import {
  getChartStackBounds,
  getNumericDataBounds,
  stackChartData
} from "../data/stackChartData.ts"
import { isFarFromZero, makeNameAxis, makeNumberAxis, PLOT_GRID } from "../labels/plotAxes.ts"
import type { ChartOption } from "../renderer/chartLibrary.ts"
import type { ChartTheme } from "../renderer/chartTheme.ts"
import { makeTooltipOption, renderTooltip } from "../renderer/makeTooltip.ts"
import type { CombinedChartSeries } from "./SivoCombinedChart.tsx"

interface CombinedDrawing {
  readonly theme: ChartTheme
  readonly rows: readonly ChartRow[]
  readonly names: readonly string[]
  readonly series: readonly CombinedChartSeries[]
  readonly isLying: boolean
  readonly locale: string
  readonly describe: (row: number, series: number) => string | undefined
}

export function makeCombinedOption(drawing: CombinedDrawing): ChartOption {
  const { theme, rows, names, series, isLying } = drawing
  const [first, second] = [false, true].map((isSecond) =>
    series.filter((one) => (one.isOnSecondAxis ?? false) === isSecond)
  )
  const axes = [first!, ...(second!.length > 0 ? [second!] : [])].map((members) =>
    makeValueAxis(drawing, members)
  )
  const nameAxis = makeNameAxis(theme, names)
  const shares = getShares(drawing)
  const drawn = series.map((one, at) =>
    makeSeries(drawing, one, at, shares.get(one.key) ?? rows.map((row) => row[one.key]))
  )
  const colorOf = (at: number) => theme.series[at % theme.series.length]!
  return {
    grid: PLOT_GRID,
    xAxis: isLying ? axes : nameAxis,
    yAxis: isLying ? nameAxis : axes,
    tooltip: {
      ...makeTooltipOption(theme),
      trigger: "axis",
      axisPointer: { type: series.some(({ kind }) => kind === "bar") ? "shadow" : "line" },
      formatter: (params: readonly { readonly dataIndex: number }[]) => {
        const row = params[0]?.dataIndex ?? 0
        return renderTooltip({
          title: names[row] ?? "",
          lines: series.flatMap(({ key }, at) => {
            const value = drawing.describe(row, at)
            return value === undefined ? [] : [{ color: colorOf(at), name: key, value }]
          })
        })
      }
    },
    // Beside each other, bars that lie begin at the bottom as their names do; the library begins at the top.
    series: isLying && !series.some(({ stacking }) => stacking) ? drawn.toReversed() : drawn
  }
}

function makeSeries(
  { theme, rows, isLying }: CombinedDrawing,
  one: CombinedChartSeries,
  at: number,
  values: readonly unknown[]
): BarSeriesOption | LineSeriesOption {
  const { key, kind, stacking, isOnSecondAxis, hasMarks = false, pointColors } = one
  const common = {
    name: key,
    color: theme.series[at % theme.series.length]!,
    ...(isOnSecondAxis && { [isLying ? "xAxisIndex" : "yAxisIndex"]: 1 }),
    ...(stacking && { stack: stackOf(one), stackStrategy: "samesign" as const }),
    data: rows.map((_, place) => {
      const value = values[place]
      const number = isFiniteNumber(value) ? value : null
      const color = pointColors?.get(place)
      return color ? { value: number, itemStyle: { color } } : number
    }),
    emphasis: { disabled: true }
  }
  if (kind === "bar") return { ...common, type: "bar", barMaxWidth: 64, barGap: "4%" }
  // Without a dot, nothing would be seen of a line with one point.
  const showSymbol = hasMarks || rows.length === 1
  return {
    ...common,
    type: "line",
    lineStyle: { width: 2 },
    symbol: "circle",
    symbolSize: 6,
    showSymbol,
    ...(kind === "area" && { areaStyle: { opacity: 0.6 } })
  }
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

function makeValueAxis(
  { theme, rows, locale }: CombinedDrawing,
  members: readonly CombinedChartSeries[]
) {
  const keys = members.map(({ key }) => key)
  if (members.every(({ stacking }) => stacking === "percentage")) {
    const segments = stackChartData(rows, keys, "percentage")
    const min = (getChartStackBounds(segments)?.min ?? 0) < 0 ? -100 : 0
    return {
      ...makeNumberAxis(theme, { min, max: 100, locale, unit: "%" }),
      min,
      max: 100,
      interval: 25
    }
  }
  const isStacked = members.some(({ stacking }) => stacking)
  const bounds = isStacked
    ? getChartStackBounds(stackChartData(rows, keys, "stacked"))
    : getNumericDataBounds(rows, keys)
  const { min, max } = bounds ?? { min: 0, max: 1 }
  const hasOnlyLines = !isStacked && members.every(({ kind }) => kind === "line")
  const scale = hasOnlyLines && isFarFromZero(min, max)
  const ends = scale ? { min, max } : { min: Math.min(0, min), max: Math.max(0, max) }
  // An axis for several units has none.
  const [unit, ...others] = new Set(members.map((one) => one.unit))
  const common = others.length === 0 ? unit : undefined
  return { ...makeNumberAxis(theme, { ...ends, locale, unit: common }), scale }
}
