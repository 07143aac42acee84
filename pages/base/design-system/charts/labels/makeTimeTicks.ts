import { chooseDateParts, DAY_MS, makeDateFormat, type DateStep } from "./chooseDateParts.ts"

const leastDistanceMs = { time: 0, day: DAY_MS, month: 28 * DAY_MS, year: 365 * DAY_MS }

export interface TimeTicks {
  /** In milliseconds. Closer to each other, ticks would have the same label. */
  readonly minInterval: number
  readonly format: (time: number) => string
}

/** How a time axis is labelled. `hasDays` says that its rows are days, which are the same everywhere. */
export function makeTimeTicks(spanMs: number, hasDays: boolean, locale: string): TimeTicks {
  const step = chooseStep(spanMs, hasDays)
  const parts = chooseDateParts(step === "time" ? 0 : spanMs, step)
  const format = makeDateFormat(locale, parts, hasDays)
  const day = makeDateFormat(locale, chooseDateParts(0, "day"), hasDays)
  return {
    minInterval: leastDistanceMs[step],
    // Among hours, midnight is where the next day begins.
    format: (time) => (step === "time" && isMidnight(time) ? day : format).format(time)
  }
}

function chooseStep(spanMs: number, hasDays: boolean): DateStep {
  if (spanMs < 2 * DAY_MS && !hasDays) return "time"
  if (spanMs < 300 * DAY_MS) return "day"
  return spanMs < 2200 * DAY_MS ? "month" : "year"
}

function isMidnight(time: number): boolean {
  const date = new Date(time)
  return date.getHours() === 0 && date.getMinutes() === 0
}
