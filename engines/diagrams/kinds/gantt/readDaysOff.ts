/*
 * Decides which days are off and counts them over long ranges without visiting each. Two word
 * lists are read into weekdays and dates, then reduced to a weekly pattern and a sorted list of
 * the dates that depart from it. `count` joins the two, while `isOff` asks the sets directly.
 * Callers convert dates with `toDay` first.
 */
import type { DateReader } from "../../time/readDate.ts"
import { TIME_UNITS } from "../../time/timeUnits.ts"

/**
 * Sunday is 0, as in `Date.getDay`; other code relies on these positions.
 */
export const weekdays = "sunday monday tuesday wednesday thursday friday saturday".split(" ")

export interface DaysOffRules {
  readonly excludes: string
  readonly includes: string
  /** The first day of a weekend. */
  readonly weekend: string
}

/** Days are counted from 1970 on, in local time. */
export interface DaysOff {
  readonly isOff: (day: number) => boolean
  /** How many are off, from the first day up to, not including, the second. */
  readonly count: (from: number, to: number) => number
}

/**
 * Puts the local calendar date at midnight UTC, where days all have the same length, so a change
 * of the clocks cannot shift the number. 2024-01-01 gives 19723.
 */
export function toDay(date: Date): number {
  const day = new Date(0)
  day.setUTCFullYear(date.getFullYear(), date.getMonth(), date.getDate())
  return day.getTime() / TIME_UNITS.day.ms
}

/**
 * Day 0 was a Thursday, index 4. Adding 7 keeps days before 1970 from giving a negative index.
 */
const weekdayOf = (day: number): number => (((day + 4) % 7) + 7) % 7

/** Reads lists such as "weekends, 2024-12-24". */
export function readDaysOff(rules: DaysOffRules, readDate: DateReader): DaysOff {
  const [excluded, included] = [rules.excludes, rules.includes].map((list) => {
    return readDays(list, rules.weekend, readDate)
  }) as [Days, Days]
  // Inclusion wins in any form: an included weekday also frees a date that is excluded by itself.
  const isOff = (day: number): boolean =>
    (excluded.weekdays.has(weekdayOf(day)) || excluded.dates.has(day)) &&
    !included.weekdays.has(weekdayOf(day)) &&
    !included.dates.has(day)
  const week = weekdays.map((_, day) => {
    return excluded.weekdays.has(day) && !included.weekdays.has(day)
  })
  // With every day off no task would ever end.
  if (week.every(Boolean)) return { isOff: () => false, count: () => 0 }

  // Days that differ from their weekday, with the sum of the differences up to and with each.
  const others: { readonly day: number; readonly sum: number }[] = []
  // Must be ascending for the binary search below.
  for (const day of [...new Set([...excluded.dates, ...included.dates])].toSorted(
    (a, b) => a - b
  )) {
    // With weekends off, an included Saturday gives -1 and an excluded Monday 1. A date that
    // agrees with its weekday gives 0 and is dropped.
    const difference = Number(isOff(day)) - Number(week[weekdayOf(day)])
    if (difference !== 0) others.push({ day, sum: (others.at(-1)?.sum ?? 0) + difference })
  }
  const sumBefore = (day: number): number => {
    let [low, high] = [0, others.length]
    while (low < high) {
      const middle = (low + high) >> 1
      if (others[middle]!.day < day) low = middle + 1
      else high = middle
    }
    // `low` is the first entry not before the day, so the one ahead of it holds the sum; with none
    // there it is 0.
    return others[low - 1]?.sum ?? 0
  }
  const perWeek = week.filter(Boolean).length
  return {
    isOff,
    count: (from, to) => {
      // Ten days from Friday 2024-01-05 with weekends off: one week gives 2, and the loop over the
      // three left, Friday to Sunday, gives 2 more.
      const weeks = Math.max(0, Math.floor((to - from) / 7))
      let count = weeks * perWeek + sumBefore(to) - sumBefore(from)
      for (let day = from + weeks * 7; day < to; day++) if (week[weekdayOf(day)]) count++
      return count
    }
  }
}

interface Days {
  readonly weekdays: ReadonlySet<number>
  readonly dates: ReadonlySet<number>
}

function readDays(list: string, weekend: string, readDate: DateReader): Days {
  const days = new Set<number>()
  const dates = new Set<number>()
  for (const word of list.toLowerCase().split(/[\s,]+/)) {
    const date = readDate(word)
    if (date) dates.add(toDay(date))
    else if (weekdays.includes(word)) days.add(weekdays.indexOf(word))
    else if (word === "weekends") {
      // An unknown name falls back to Sunday. The remainder wraps Saturday, 6, on to Sunday, 0.
      const first = Math.max(0, weekdays.indexOf(weekend))
      days.add(first).add((first + 1) % 7)
    }
  }
  return { weekdays: days, dates }
}
