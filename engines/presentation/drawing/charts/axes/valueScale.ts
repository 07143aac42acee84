import type { ChartValueAxis } from "../../../reading/charts/ChartModel.ts"
import type { RendererChart } from "../../model/RendererChart.ts"
import type { BarStack } from "../series/barStacks.ts"
import { autoZeroValueDomain, computeNiceTicks, ticksBetween, type ValueDomain } from "./ticks.ts"

/** A value axis as it is drawn. */
export interface ValueScale {
  readonly axis: ChartValueAxis
  readonly ticks: readonly number[]
  /**
   * The values at the two ends: the greater one comes first on a reversed axis. Of a logarithmic axis ends
   * and ticks are exponents.
   */
  readonly start: number
  readonly end: number
}

/** A share of the range. */
const HEADROOM = 0.05
/** However large the chart is. */
const MOST_STEPS = 5
const MOST_EXPONENTS = 12
/** The largest numbers there are have no room between them. */
const LARGEST = 1e300

export function createValueScale(
  values: readonly number[],
  axis: ChartValueAxis,
  isPercent: boolean,
  tickCount: number = MOST_STEPS
): ValueScale {
  if (axis.logBase !== undefined) return createLogScale(values, axis, axis.logBase)
  const { min: ownMin, max: ownMax, majorUnit } = axis
  const domain = autoDomain(values.map(withinReach), isPercent)
  const low = ownMin ?? domain.min
  const high = ownMax ?? domain.max
  const [from, to] = low < high ? [low, high] : [low, low + (Math.abs(low) || 1)]
  const ticks =
    ownTicks(from, to, majorUnit, ownMin) ??
    computeNiceTicks(from, to, Math.min(MOST_STEPS, Math.max(2, tickCount)))
  const min = ownMin ?? ticks[0] ?? from
  const max = ownMax ?? ticks.at(-1) ?? to
  return { axis, ticks, ...endsOf(axis, min, max) }
}

function endsOf({ reversed }: ChartValueAxis, min: number, max: number) {
  return reversed ? { start: max, end: min } : { start: min, end: max }
}

/** Begins at 1, or below where there are smaller values. */
function createLogScale(
  values: readonly number[],
  axis: ChartValueAxis,
  logBase: number
): ValueScale {
  const exponentOf = (value: number) => Math.log(value) / Math.log(logBase)
  let min = 0
  let max = 1
  for (const value of values) {
    if (value <= 0) continue
    min = Math.min(min, Math.floor(exponentOf(value)))
    max = Math.max(max, Math.ceil(exponentOf(value)))
  }
  if (axis.min !== undefined && axis.min > 0) min = exponentOf(axis.min)
  if (axis.max !== undefined && axis.max > 0) max = exponentOf(axis.max)
  if (!(max > min)) max = min + 1
  const step = Math.max(1, Math.ceil((max - min) / MOST_EXPONENTS))
  const ticks = ticksBetween(Math.ceil(min / step), Math.floor(max / step), step)
  return { axis, ticks, ...endsOf(axis, min, max) }
}

/** With some room around the values, as far as they don't end at zero. */
function autoDomain(values: readonly number[], isPercent: boolean): ValueDomain {
  const known = autoZeroValueDomain(values)
  const isSingle = known.min === known.max
  const min = isSingle ? Math.min(0, known.min) : known.min
  const max = isSingle ? Math.max(0, known.max) : known.max
  const range = max - min
  if (range === 0) return { min: 0, max: 1 }
  if (isPercent) return { min, max }
  return {
    min: min > 0 ? Math.max(0, min - range / 2) : min < 0 ? min - range * HEADROOM : 0,
    max: max > 0 ? max + range * HEADROOM : max < 0 ? Math.min(0, max + range / 2) : 0
  }
}

const withinReach = (value: number): number => Math.min(LARGEST, Math.max(-LARGEST, value))

/** Counted from the axis's own minimum, when it has one. Nothing for a step that gives too many. */
function ownTicks(
  from: number,
  to: number,
  majorUnit: number | undefined,
  ownMin: number | undefined
): readonly number[] | undefined {
  if (majorUnit === undefined) return undefined
  const first = ownMin === undefined ? Math.floor(from / majorUnit) : 0
  const last = Math.ceil((ownMin === undefined ? to : to - ownMin) / majorUnit)
  const ticks = ticksBetween(first, last, majorUnit)
  if (ticks.length < 2) return undefined
  return ownMin === undefined ? ticks : ticks.map((tick) => Number((tick + ownMin).toPrecision(12)))
}

/** The place of a value between the ends, from 0 to 1; outside of them when the file cuts the axis. */
export function scaleRatio(value: number, scale: ValueScale): number {
  const { logBase } = scale.axis
  if (logBase === undefined) return tickRatio(value, scale)
  const lowest = Math.min(scale.start, scale.end)
  return tickRatio(value > 0 ? Math.log(value) / Math.log(logBase) : lowest, scale)
}

export function tickRatio(tick: number, { start, end }: ValueScale): number {
  const ratio = (withinReach(tick) - start) / (end - start)
  return Number.isFinite(ratio) ? Math.min(10, Math.max(-9, ratio)) : 0
}

export function clampedRatio(value: number, min: number, max: number): number {
  const ratio = (value - min) / (max - min)
  return Number.isFinite(ratio) ? Math.min(1, Math.max(0, ratio)) : 0
}

/** What stacked bars are drawn on. */
export function stackedValueScale(chart: RendererChart, stacks: readonly BarStack[]): ValueDomain {
  const [axis = { id: "" }] = chart.valueAxes ?? []
  const isPercent = chart.barLayout?.grouping === "percentStacked"
  const { start, end } = createValueScale(stackedValues(stacks), axis, isPercent)
  return { min: Math.min(start, end), max: Math.max(start, end) }
}

export function stackedValues(stacks: readonly BarStack[]): readonly number[] {
  return stacks.flatMap(({ bars }) => bars.flatMap((bar) => (bar ? [bar.start, bar.end] : [])))
}
