import type { BarSeriesOption, LineSeriesOption } from "echarts/charts"
import { isFiniteNumber, type ChartRow } from "../data/ChartRow.ts"
import {
  getChartStackBounds,
  getNumericDataBounds,
  stackChartData
} from "../data/stackChartData.ts"
import { chooseTickStep, getLabelStyle } from "../labels/axisLabels.ts"
import { DAY_MS } from "../labels/chooseDateParts.ts"
import {
  isFarFromZero,
  makeAxisName,
  makeDateAxis,
  makeNameAxis,
  makeNumberAxis,
  makeSideNameAxis,
  NAMED_PLOT_GRID,
  PLOT_GRID
} from "../labels/plotAxes.ts"
import type { ChartOption } from "../renderer/chartLibrary.ts"
import type { ChartTheme } from "../renderer/chartTheme.ts"
import { createChartTooltipDom, makeTooltipOption } from "../renderer/makeTooltip.ts"
import type {
  ChartAxisNames,
  CombinedChartAxis,
  CombinedChartSeries,
  SivoCombinedChartProps
} from "./SivoCombinedChart.tsx"

interface CombinedDrawing {
  readonly theme: ChartTheme
  readonly width: number
  readonly rows: readonly ChartRow[]
  readonly names: readonly string[]
  readonly days: readonly number[] | undefined
  readonly series: readonly CombinedChartSeries[]
  readonly axisNames: ChartAxisNames
  readonly isLying: boolean
  readonly isReversed: boolean
  readonly gaps: SivoCombinedChartProps["gaps"]
  readonly locale: string
  readonly describe: (row: number, series: number) => string | undefined
}

export function makeCombinedOption(drawing: CombinedDrawing): ChartOption {
  const { theme, width, rows, names, days, series, axisNames, isLying, isReversed } = drawing
  const [first, second] = [false, true].map((isSecond) =>
    series.filter((one) => (one.isOnSecondAxis ?? false) === isSecond)
  )
  const axes = [
    { ...makeValueAxis(drawing, first!), ...makeAxisName(theme, axisNames.values) },
    // One set of lines is enough to read both by.
    ...(second!.length > 0
      ? [
          {
            ...makeValueAxis(drawing, second!),
            ...makeAxisName(theme, axisNames.secondValues),
            splitLine: { show: false }
          }
        ]
      : [])
  ]
  const nameAxis = {
    ...(isLying
      ? makeSideNameAxis(theme, names, width)
      : makeNameAxis(theme, names, width, axes.length)),
    ...(days && makeDayAxis(drawing, days)),
    ...makeAxisName(theme, axisNames.categories),
    inverse: isReversed
  }
  const shares = getShares(drawing)
  const drawn = series.map((one, at) =>
    makeSeries(drawing, one, at, shares.get(one.key) ?? rows.map((row) => row[one.key]))
  )
  const colorOf = (at: number) => theme.series[at % theme.series.length]!
  return {
    grid: Object.values(axisNames).some(Boolean) ? NAMED_PLOT_GRID : PLOT_GRID,
    xAxis: isLying ? axes : nameAxis,
    yAxis: isLying ? nameAxis : axes,
    tooltip: {
      ...makeTooltipOption(theme),
      trigger: "axis",
      axisPointer: { type: series.some(({ kind }) => kind === "bar") ? "shadow" : "line" },
      formatter: (params: readonly { readonly dataIndex: number }[]) => {
        const row = params[0]?.dataIndex ?? 0
        return createChartTooltipDom({
          title: names[row] ?? "",
          items: series.flatMap(({ key }, at) => {
            const value = drawing.describe(row, at)
            return value === undefined ? [] : [{ color: colorOf(at), label: key, value }]
          })
        })
      }
    },
    // Beside each other, bars that lie begin at the bottom as their names do; the library begins at the top.
    series:
      isLying && !isReversed && !series.some(({ stacking }) => stacking)
        ? drawn.toReversed()
        : drawn
  }
}

function makeSeries(
  { theme, rows, days, isLying, gaps }: CombinedDrawing,
  one: CombinedChartSeries,
  at: number,
  values: readonly unknown[]
): BarSeriesOption | LineSeriesOption {
  const { key, kind, stacking, isOnSecondAxis, pointColors } = one
  const { isJoined = true, hasMarks = false, isSmooth = false } = one
  const missing = kind === "line" && gaps === "zero" ? 0 : null
  const common = {
    name: key,
    color: theme.series[at % theme.series.length]!,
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

/** About as wide as a written day is. */
const DAY_WIDTH = 72

/** Names stand at their days, as far as there is room. */
function makeDayAxis({ theme, names, width }: CombinedDrawing, days: readonly number[]) {
  const leastDistance = ((days.at(-1)! - days[0]!) * DAY_WIDTH) / width
  const shown = new Map<number, string>()
  let last = Number.NEGATIVE_INFINITY
  for (const [row, day] of days.entries()) {
    if (day - last < leastDistance) continue
    shown.set(day * DAY_MS, names[row]!)
    last = day
  }
  return {
    type: "time",
    data: undefined,
    splitLine: { show: false },
    axisLabel: {
      ...getLabelStyle(theme),
      hideOverlap: true,
      customValues: Array.from(shown.keys()),
      formatter: (time: number) => shown.get(time) ?? ""
    }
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
  const days = getNumericDataBounds(
    rows,
    members.filter(({ areDays }) => areDays).map(({ key }) => key)
  )
  // No day is the first of all.
  const scale = days !== undefined || (hasOnlyLines && isFarFromZero(min, max))
  const ends = scale
    ? { min: days?.min ?? min, max }
    : { min: Math.min(0, min), max: Math.max(0, max) }
  // An axis for several units has none.
  const [unit, ...others] = new Set(members.map((one) => one.unit))
  const common = others.length === 0 ? unit : undefined
  const fixed = members.find(({ axis }) => axis)?.axis
  const range = { min: fixed?.min ?? ends.min, max: fixed?.max ?? ends.max }
  // Only numbers above 0 have a place on it.
  const isLogarithmic = fixed?.isLogarithmic === true && min > 0
  return {
    ...(days
      ? makeDateAxis(theme, { ...range, locale })
      : makeNumberAxis(theme, { ...range, locale, unit: common })),
    scale,
    inverse: fixed?.isReversed ?? false,
    ...(isLogarithmic ? { type: "log" } : fixed && { interval: chooseStep(fixed, range) }),
    ...(fixed?.min !== undefined && { min: fixed.min }),
    ...(fixed?.max !== undefined && { max: fixed.max })
  }
}

/** More labels would not fit beside any chart. */
const MAX_STEPS = 25

/** Steps of the library's own choice end anywhere before a fixed end: 60, 90, 100. */
function chooseStep(
  { min, max, step }: CombinedChartAxis,
  range: { readonly min: number; readonly max: number }
): number | undefined {
  const length = range.max - range.min
  if (!(length > 0)) return undefined
  if (step !== undefined && length / step <= MAX_STEPS) return step
  return min === undefined && max === undefined ? undefined : chooseTickStep(length)
}
