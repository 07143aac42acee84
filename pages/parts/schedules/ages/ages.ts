import { formatsOf, type TimeStyle } from "./formatsOf.ts"

/** All times are in milliseconds since the epoch. How long ago something was, as coarse as people say it. */
export type AgeStep =
  | { readonly kind: "just_now" }
  | { readonly kind: "minutes" | "hours"; readonly count: number }
  | { readonly kind: "yesterday" | "this_week" }
  | { readonly kind: "older"; readonly isThisYear: boolean }

/** The words, in the page's language. */
export interface DatesCopy extends TimeStyle {
  readonly justNow: string
  readonly minutesAgo: (count: number) => string
  readonly hoursAgo: (count: number) => string
  readonly yesterday: string
  readonly onWeekday: (day: string) => string
  readonly onDate: (day: string) => string
  /** These three are for the end of a row. */
  readonly now: string
  readonly minutes: (count: number) => string
  readonly hours: (count: number) => string
}

const MINUTE_MS = 60_000
const HOUR_MS = 60 * MINUTE_MS
const DAY_MS = 24 * HOUR_MS

/** A day further back would have the same name as one of the days that come. */
const LAST_WEEKDAY_BACK = 6

/** What other clocks say is yet to come happened now. */
export function ageStepOf(at: number, now: number, style: TimeStyle): AgeStep {
  const elapsed = Math.max(0, now - at)
  if (elapsed < MINUTE_MS) return { kind: "just_now" }
  if (elapsed < HOUR_MS) return { kind: "minutes", count: Math.floor(elapsed / MINUTE_MS) }
  const daysBack = calendarDaysBack(at, now, style)
  if (elapsed < 12 * HOUR_MS || daysBack === 0) {
    return { kind: "hours", count: Math.floor(elapsed / HOUR_MS) }
  }
  if (daysBack === 1) return { kind: "yesterday" }
  if (daysBack <= LAST_WEEKDAY_BACK) return { kind: "this_week" }
  const { year } = formatsOf(style)
  return { kind: "older", isThisYear: year.format(at) === year.format(now) }
}

/** As part of a sentence. */
export function formatAgePhrase(at: number, now: number, copy: DatesCopy): string {
  const step = ageStepOf(at, now, copy)
  const { longWeekday, date, dateWithYear } = formatsOf(copy)
  switch (step.kind) {
    case "just_now":
      return copy.justNow
    case "minutes":
      return copy.minutesAgo(step.count)
    case "hours":
      return copy.hoursAgo(step.count)
    case "yesterday":
      return copy.yesterday
    case "this_week":
      return copy.onWeekday(longWeekday.format(at))
    default:
      return copy.onDate((step.isThisYear ? date : dateWithYear).format(at))
  }
}

/** For the end of a row, where there is little room. */
export function formatAge(at: number, now: number, copy: DatesCopy): string {
  const step = ageStepOf(at, now, copy)
  switch (step.kind) {
    case "just_now":
      return copy.now
    case "minutes":
      return copy.minutes(step.count)
    case "hours":
      return copy.hours(step.count)
    case "yesterday":
    case "this_week":
      return formatsOf(copy).shortWeekday.format(at)
    default:
      return formatsOf(copy).date.format(at)
  }
}

/** A moment before or after now, with its time where that still matters. */
export function formatWhen(at: number, now: number, style: TimeStyle): string {
  const { time, shortWeekday, date } = formatsOf(style)
  if (calendarDaysBack(at, now, style) === 0) return time.format(at)
  if (Math.abs(at - now) < LAST_WEEKDAY_BACK * DAY_MS) {
    return `${shortWeekday.format(at)} ${time.format(at)}`
  }
  return date.format(at)
}

/** By the clock of `style`, whatever the hours: midnight counts. */
export const calendarDaysBack = (at: number, now: number, style: TimeStyle): number =>
  (dayNumberOf(now, style) - dayNumberOf(at, style)) / DAY_MS

const dayNumberOf = (at: number, style: TimeStyle): number =>
  Date.parse(formatsOf(style).calendarDay.format(at))
