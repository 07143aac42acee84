import { formatsOf, type TimeStyle } from "../ages/formatsOf.ts"
import {
  cronValues,
  DAY_OF_MONTH,
  DAY_OF_WEEK,
  HOUR,
  MINUTE,
  MONTH,
  type CronLine
} from "./cron.ts"

/** How a rule reads, in the page's language. */
export interface RuleCopy extends TimeStyle {
  /** `unit` is "h" or "m". */
  readonly every: (count: number, unit: "h" | "m") => string
  readonly daily: string
  readonly weekdays: string
  readonly weekly: (days: string) => string
  /** `months` is 1 for every month. */
  readonly monthly: (months: number, days: string) => string
  readonly ordinal: (day: number) => string
  readonly at: (days: string, times: string) => string
}

/** "steps" comes again and again, "clock" on some days at some times. */
export interface CronWords {
  readonly kind: "steps" | "clock"
  readonly text: string
}

const MONDAY_FIRST = [1, 2, 3, 4, 5, 6, 0] as const
/** With more of them nobody sees the rule any more. */
const MAX_DAYS_OF_MONTH = 5
const MAX_TIMES_A_DAY = 6

/** A rule in plain words. Null for one that has none. */
export function cronWords(line: CronLine, copy: RuleCopy): CronWords | null {
  const months = monthStepOf(line.month)
  const minutes = cronValues(line.minute, MINUTE)
  const hours = cronValues(line.hour, HOUR)
  if (months === null || !minutes || !hours) return null
  if (months === 1 && line.dayOfMonth === "*" && line.dayOfWeek === "*") {
    const hourStep = evenStepOf(hours, 24)
    if (hours.length > 2 && hourStep !== null && minutes.length === 1) {
      return { kind: "steps", text: copy.every(hourStep, "h") }
    }
    const minuteStep = evenStepOf(minutes, 60)
    if (hours.length === 24 && minuteStep !== null) {
      return { kind: "steps", text: copy.every(minuteStep, "m") }
    }
  }
  const days = cronDaysWords(line.dayOfMonth, line.dayOfWeek, months, copy)
  if (days === null || hours.length * minutes.length > MAX_TIMES_A_DAY) return null
  const times = hours.flatMap((hour) => minutes.map((minute) => clockTime(hour, minute)))
  return { kind: "clock", text: copy.at(days, listOf(times, copy)) }
}

/** `months` is the step of the rule's months: 1 for every month. */
export function cronDaysWords(
  dayOfMonth: string,
  dayOfWeek: string,
  months: number,
  copy: RuleCopy
): string | null {
  if (dayOfMonth !== "*") {
    const days = dayOfWeek === "*" ? cronValues(dayOfMonth, DAY_OF_MONTH) : null
    if (!days || days.length > MAX_DAYS_OF_MONTH) return null
    return copy.monthly(months, listOf(days.map(copy.ordinal), copy))
  }
  if (months !== 1) return null
  if (dayOfWeek === "*") return copy.daily
  const values = cronValues(dayOfWeek, DAY_OF_WEEK)
  if (!values) return null
  const named = new Set(values.map((day) => day % 7))
  const days = MONDAY_FIRST.filter((day) => named.has(day))
  if (days.length === 7) return copy.daily
  if (days.length === 5 && !named.has(0) && !named.has(6)) return copy.weekdays
  const { longWeekday, shortWeekday } = formatsOf({ ...copy, timeZone: "UTC" })
  const names = days.map((day) =>
    // The first Sunday of that year is its seventh day.
    (days.length === 1 ? longWeekday : shortWeekday).format(Date.UTC(2024, 0, 7 + day))
  )
  return copy.weekly(listOf(names, copy))
}

/** Only steps that begin in January have words. */
function monthStepOf(field: string): number | null {
  const months = cronValues(field, MONTH)
  return months && months[0] === 1 ? evenStepOf(months, 12) : null
}

/** How far values stand apart all around the clock; null when that differs. */
function evenStepOf(values: readonly number[], around: number): number | null {
  const step = around / values.length
  return values.every((value, place) => value === values[0]! + place * step) ? step : null
}

const clockTime = (hour: number, minute: number): string =>
  `${hour}:${`${minute}`.padStart(2, "0")}`

const listOf = (names: readonly string[], { locale }: TimeStyle): string =>
  new Intl.ListFormat(locale, { type: "conjunction" }).format(names)
