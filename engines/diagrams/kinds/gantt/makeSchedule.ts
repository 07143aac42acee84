/*
 * Gives each written task its start and end as dates. References to other tasks become indices
 * first, and sorting by them lets a single loop fill `spans`, so that a task finds the spans it
 * refers to already there. The helpers below are closures over those spans and the rules. Days off
 * push back a start that follows another task and stretch a length, but leave written dates alone.
 */
import { errorAt, type SourceLine } from "../../source/SourceLines.ts"
import { makeDateReader } from "../../time/readDate.ts"
import { readTimeUnit } from "../../time/readTimeUnit.ts"
import { TIME_UNITS, type TimeUnitName } from "../../time/timeUnits.ts"
import type { Task } from "./parseGantt.ts"
import { readDaysOff, toDay, type DaysOffRules } from "./readDaysOff.ts"
import { sortByNeeds } from "./sortByNeeds.ts"

export interface WrittenTask {
  readonly line: SourceLine
  readonly section: number
  readonly label: string
  readonly flags: ReadonlySet<string>
  readonly id: string | undefined
  /** A date or `after a b`; without it the task follows the one before. */
  readonly start: string | undefined
  /** A date, a length such as "3d", or `until a`. */
  readonly end: string
}

export interface ScheduleRules extends DaysOffRules {
  readonly dateFormat: string
  readonly includesEnd: boolean
}

/**
 * Matches "3d", "1.5 h" or "2 weeks"; a sign or a second part such as "1d 4h" does not match.
 */
const duration = /^(\d+(?:\.\d+)?)\s*([a-z]+)$/i

/**
 * The end is exclusive: a task over the whole of one day ends at midnight of the next.
 */
interface Span {
  readonly start: Date
  readonly end: Date
}

/** Finds out when each task runs. Tasks may name others that come later in the source. */
export function makeSchedule(
  written: readonly WrittenTask[],
  rules: ScheduleRules
): { readonly tasks: readonly Task[]; readonly isOff: (day: Date) => boolean } {
  const readDate = makeDateReader(rules.dateFormat)
  const daysOff = readDaysOff(rules, readDate)
  // An empty id is not entered, and of two tasks with the same id the later one wins.
  const byId = new Map(
    written.flatMap((task, index) => (task.id ? [[task.id, index] as const] : []))
  )
  // Undefined means that the text names no tasks and is to be read as a date or length. Unknown
  // ids throw here, before any task is placed.
  const needs = written.map((task, index) => ({
    before: findBefore(task, index),
    until: findOthers("until", task.end, task)
  }))
  /** The first day from each on that is not off. */
  const nextDays = new Map<number, number>()
  const spans: Span[] = []
  const order = sortByNeeds(needs.map(({ before = [], until = [] }) => [...before, ...until]))
  for (const index of order) {
    const task = written[index]!
    const { before, until } = needs[index]!
    const start = before ? nextDayOn(latest(before)) : readStart(task)
    const end = until ? earliest(until) : findEnd(task, start)
    // Offsets past the range of Date give an invalid date, whose time is NaN.
    if (Number.isNaN(end.getTime())) throw errorAt(task.line, "No calendar goes so far.")
    spans[index] = { start, end }
  }
  // Tasks in a circle, and those that wait for them, are not in `order` and so have no span.
  const tasks = written.map(({ label, section, flags, line }, index): Task => {
    const span = spans[index]
    if (!span) throw errorAt(line, "This task waits for one that is never known.")
    return {
      label,
      section,
      ...span,
      isDone: flags.has("done"),
      isActive: flags.has("active"),
      isCritical: flags.has("crit"),
      isMilestone: flags.has("milestone"),
      isVertical: flags.has("vert")
    }
  })
  return { tasks, isOff: (day) => daysOff.isOff(toDay(day)) }

  /** Without a start of its own a task follows the one before. */
  function findBefore(task: WrittenTask, index: number): readonly number[] | undefined {
    // A start that is not `after` with ids gives undefined, and `readStart` then takes it for a
    // date.
    if (task.start) return findOthers("after", task.start, task)
    return index > 0 ? [index - 1] : undefined
  }

  /** The tasks whose ids stand behind a word. */
  function findOthers(
    word: string,
    text: string,
    { line }: WrittenTask
  ): readonly number[] | undefined {
    const [first, ...ids] = text.split(/\s+/)
    // A lone "after" or "until" names nobody. The lists returned are thus never empty, which the
    // reductions without a first value below rely on.
    if (first !== word || ids.length === 0) return undefined
    return ids.map((id) => {
      const index = byId.get(id)
      if (index === undefined) throw errorAt(line, `No task has the id "${id}".`)
      return index
    })
  }

  function latest(others: readonly number[]): Date {
    return others.map((index) => spans[index]!.end).reduce((a, b) => (b > a ? b : a))
  }

  function earliest(others: readonly number[]): Date {
    return others.map((index) => spans[index]!.start).reduce((a, b) => (b < a ? b : a))
  }

  function readStart({ start, line }: WrittenTask): Date {
    // Only the first task can get here without a start, as later ones follow their neighbour.
    if (!start) return startOfToday()
    const date = readDate(start)
    if (!date) throw errorAt(line, `"${start}" is no date of the form ${rules.dateFormat}.`)
    return date
  }

  function findEnd({ end, line }: WrittenTask, start: Date): Date {
    const date = readDate(end)
    if (date) {
      // An inclusive end covers its whole day: 2024-01-05 becomes midnight at the start of
      // 2024-01-06.
      if (rules.includesEnd) TIME_UNITS.day.offset(date, 1)
      return date
    }
    const [, count, word = ""] = duration.exec(end) ?? []
    const unit = readTimeUnit(word)
    if (!unit) throw errorAt(line, `"${end}" is neither a date nor a length such as 3d.`)
    return addTime(start, Number(count) * unit[1], unit[0])
  }

  /** What follows another task does not begin on a day off. */
  function nextDayOn(time: Date): Date {
    const day = toDay(time)
    // Remembering the result per day spares tasks that follow on the same day the walk over a long
    // stretch of days off.
    let next = nextDays.get(day) ?? day
    while (daysOff.isOff(next)) next++
    nextDays.set(day, next)
    const start = new Date(time)
    // On a working day the time of day is kept. Otherwise the start moves to midnight: with
    // weekends off, Saturday 00:00 becomes Monday 00:00.
    if (next > day) {
      TIME_UNITS.day.floor(start)
      TIME_UNITS.day.offset(start, next - day)
    }
    return start
  }

  /** Days off do not count. */
  function addTime(start: Date, count: number, unit: TimeUnitName): Date {
    const end = new Date(start)
    // Whole units go by the calendar and the fraction by milliseconds, so 1.5d is one day and then
    // twelve hours.
    const whole = Math.floor(count)
    TIME_UNITS[unit].offset(end, whole)
    end.setTime(end.getTime() + (count - whole) * TIME_UNITS[unit].ms)
    // Stops for a length of zero and for an invalid end too, since comparing with NaN is false.
    if (!(end > start)) return end
    const first = toDay(start)
    // Taking off a millisecond keeps an end at midnight from touching the day it opens. Three days
    // from Friday 2024-01-05 reach Monday 00:00, so Friday to Sunday are counted and two are off.
    // Up to Wednesday there are still two, and the end becomes Wednesday 00:00.
    const last = toDay(new Date(end.getTime() - 1)) + 1
    let off = 0
    // The days that come in place of those off may be off too.
    for (let more = daysOff.count(first, last); more > off;) {
      off = more
      more = daysOff.count(first, last + off)
    }
    TIME_UNITS.day.offset(end, off)
    return end
  }
}

function startOfToday(): Date {
  const today = new Date()
  TIME_UNITS.day.floor(today)
  return today
}
