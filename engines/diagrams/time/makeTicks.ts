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
  ...[1, 2, 5, 10, 20, 50, 100].map((count) => ({ unit: "year", count }) as const)
]
const mostTicks = 400

/** The shortest step that gives at most so many ticks. */
export function chooseTickStep(start: Date, end: Date, most: number): TickStep {
  const length = end.getTime() - start.getTime()
  const enough = ({ unit, count }: TickStep) => length / (TIME_UNITS[unit].ms * count) <= most
  return steps.find(enough) ?? steps.at(-1)!
}

/** The times between two others at which the step's units begin. */
export function makeTicks(start: Date, end: Date, step: TickStep): readonly Date[] {
  const { floor, offset, field, ms } = TIME_UNITS[step.unit]
  const tick = new Date(start)
  floor(tick)
  if (step.firstDay !== undefined) offset(tick, -((tick.getDay() + 7 - step.firstDay) % 7))
  else if (step.unit === "year") offset(tick, -(tick.getFullYear() % step.count))
  else if (field) offset(tick, -(field(tick) % step.count))
  const ticks: Date[] = []
  if ((end.getTime() - start.getTime()) / (ms * step.count) > mostTicks) return ticks
  for (;;) {
    if (tick > end) break
    if (tick >= start) ticks.push(new Date(tick))
    const before = tick.getTime()
    offset(tick, step.count)
    // Two days a step would leave one day where a month ends.
    if (step.unit === "day" && step.count < 7 && step.count > 1 && tick.getDate() < step.count) {
      tick.setDate(1)
    }
    if (tick.getTime() <= before) break
  }
  return ticks
}
