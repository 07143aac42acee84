import { limits } from "../limits.ts"
import { TIME_UNITS, type TimeUnitName } from "./timeUnits.ts"

export interface TickStep {
  readonly unit: TimeUnitName
  readonly count: number
  /** For steps of weeks: the day on which they begin, from Sunday on. */
  readonly firstDay?: number
}

const steps: readonly TickStep[] = [
  ...[1, 5, 20, 100, 500].map((count) => ({ unit: "millisecond", count }) as const),
  ...[1, 5, 15, 30].map((count) => ({ unit: "second", count }) as const),
  ...[1, 5, 15, 30].map((count) => ({ unit: "minute", count }) as const),
  ...[1, 3, 6, 12].map((count) => ({ unit: "hour", count }) as const),
  ...[1, 2].map((count) => ({ unit: "day", count }) as const),
  { unit: "day", count: 7, firstDay: 1 },
  ...[1, 3, 6].map((count) => ({ unit: "month", count }) as const),
  ...[1, 2, 5, 10, 20, 50, 100, 500, 1000, 10_000, 100_000].map(
    (count) => ({ unit: "year", count }) as const
  )
]

/** The wanted step, where that makes no flood of ticks, or the shortest one that gives at most so many. */
export function chooseTickStep(
  start: Date,
  end: Date,
  most: number,
  wanted: TickStep | undefined
): TickStep {
  const countTicks = ({ unit, count }: TickStep) =>
    (end.getTime() - start.getTime()) / (TIME_UNITS[unit].ms * count)
  if (wanted && countTicks(wanted) <= limits.ticks) return wanted
  return steps.find((step) => countTicks(step) <= most) ?? steps.at(-1)!
}

/** The times between two others at which the step's units begin. */
export function makeTicks(start: Date, end: Date, step: TickStep): readonly Date[] {
  const { floor, offset, field } = TIME_UNITS[step.unit]
  let tick = new Date(start)
  floor(tick)
  if (step.firstDay !== undefined) offset(tick, -((tick.getDay() + 7 - step.firstDay) % 7))
  else if (step.unit === "year") offset(tick, -(tick.getFullYear() % step.count))
  else if (field) offset(tick, -(field(tick) % step.count))
  const ticks: Date[] = []
  // A step beyond all calendars ends here too.
  while (tick <= end) {
    if (tick >= start) ticks.push(tick)
    tick = new Date(tick)
    offset(tick, step.count)
    // Two days a step would leave one day where a month ends.
    if (step.unit === "day" && step.count < 7 && step.count > 1 && tick.getDate() < step.count) {
      tick.setDate(1)
    }
  }
  return ticks
}
