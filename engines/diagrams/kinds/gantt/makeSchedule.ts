import { errorAt, type SourceLine } from "../../source/SourceLines.ts"
import { makeDateReader, type DateReader } from "../../time/readDate.ts"
import { TIME_UNITS, type TimeUnitName } from "../../time/timeUnits.ts"
import type { Task } from "./parseGantt.ts"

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

export interface ScheduleRules {
  readonly dateFormat: string
  readonly excludes: string
  readonly includes: string
  readonly includesEnd: boolean
  readonly weekend: string
}

const duration = /^(\d+(?:\.\d+)?)(ms|[smhdwMy])$/
const units: Readonly<Record<string, readonly [TimeUnitName, number]>> = {
  ms: ["millisecond", 1],
  s: ["second", 1],
  m: ["minute", 1],
  h: ["hour", 1],
  d: ["day", 1],
  w: ["day", 7],
  M: ["month", 1],
  y: ["year", 1]
}
const weekdays = "sunday monday tuesday wednesday thursday friday saturday".split(" ")
const mostDays = 20_000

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
  const isOff = readDaysOff(rules, readDate)
  const byId = new Map(
    written.flatMap((task, index) => (task.id ? [[task.id, index] as const] : []))
  )
  const spans: (Span | undefined)[] = []
  let left = written.map((_, index) => index)
  while (left.length > 0) {
    const waiting = left.filter((index) => {
      const span = findSpan(index)
      if (span) spans[index] = span
      return !span
    })
    if (waiting.length === left.length) {
      throw errorAt(written[waiting[0]!]!.line, "This task waits for one that is never known.")
    }
    left = waiting
  }
  const tasks = written.map(({ label, section, flags }, index): Task => ({
    label,
    section,
    ...spans[index]!,
    isDone: flags.has("done"),
    isActive: flags.has("active"),
    isCritical: flags.has("crit"),
    isMilestone: flags.has("milestone"),
    isVertical: flags.has("vert")
  }))
  return { tasks, isOff }

  /** Nothing while it depends on a task whose time is not known yet. */
  function findSpan(index: number): Span | undefined {
    const task = written[index]!
    const start = findStart(task, index)
    if (!start) return undefined
    const until = /^until\s+(.+)$/.exec(task.end)?.[1]
    if (until) {
      const others = findOthers(until, task)
      if (!others) return undefined
      return { start, end: new Date(Math.min(...others.map((span) => span.start.getTime()))) }
    }
    const end = readDate(task.end)
    if (end) {
      if (rules.includesEnd) TIME_UNITS.day.offset(end, 1)
      return { start, end }
    }
    const [, count, unit] = duration.exec(task.end) ?? []
    if (!unit) throw errorAt(task.line, `"${task.end}" is neither a date nor a length such as 3d.`)
    return { start, end: addDuration(start, Number(count), unit) }
  }

  function findStart(task: WrittenTask, index: number): Date | undefined {
    if (task.start === undefined) {
      if (index === 0) return startOfToday()
      return nextDayOn(spans[index - 1]?.end)
    }
    const after = /^after\s+(.+)$/.exec(task.start)?.[1]
    if (after) {
      const others = findOthers(after, task)
      return others && nextDayOn(new Date(Math.max(...others.map((span) => span.end.getTime()))))
    }
    const date = readDate(task.start)
    if (!date)
      throw errorAt(task.line, `"${task.start}" is no date of the form ${rules.dateFormat}.`)
    return date
  }

  /** What follows another task does not begin on a day off. */
  function nextDayOn(time: Date | undefined): Date | undefined {
    if (!time) return undefined
    const start = new Date(time)
    for (let passed = 0; isOff(start) && passed < mostDays; passed++) {
      TIME_UNITS.day.floor(start)
      TIME_UNITS.day.offset(start, 1)
    }
    return start
  }

  function findOthers(ids: string, task: WrittenTask): readonly Span[] | undefined {
    const others = ids.split(/\s+/).map((id) => {
      const index = byId.get(id)
      if (index === undefined) throw errorAt(task.line, `No task has the id "${id}".`)
      return spans[index]
    })
    return others.every((span) => span !== undefined) ? others : undefined
  }

  /** Days off do not count. */
  function addDuration(start: Date, count: number, unit: string): Date {
    const [name, factor] = units[unit]!
    const end = new Date(start)
    const whole = Math.floor(count)
    TIME_UNITS[name].offset(end, whole * factor)
    end.setTime(end.getTime() + (count - whole) * factor * TIME_UNITS[name].ms)
    const day = new Date(start)
    TIME_UNITS.day.floor(day)
    for (let passed = 0; passed < mostDays; passed++) {
      if (day >= end) break
      if (isOff(day)) TIME_UNITS.day.offset(end, 1)
      TIME_UNITS.day.offset(day, 1)
    }
    return end
  }
}

function startOfToday(): Date {
  const today = new Date()
  TIME_UNITS.day.floor(today)
  return today
}

function readDaysOff(rules: ScheduleRules, readDate: DateReader): (day: Date) => boolean {
  const read = (list: string) => {
    const words = list
      .toLowerCase()
      .split(/[\s,]+/)
      .filter(Boolean)
    const dates = new Set(words.flatMap((word) => readDate(word)?.toDateString() ?? []))
    const days = new Set(
      words.flatMap((word) => (weekdays.includes(word) ? weekdays.indexOf(word) : []))
    )
    if (words.includes("weekends")) {
      const first = weekdays.indexOf(rules.weekend)
      days.add(first).add((first + 1) % 7)
    }
    return (day: Date) =>
      days.has(day.getDay()) || (dates.size > 0 && dates.has(day.toDateString()))
  }
  const [isExcluded, isIncluded] = [read(rules.excludes), read(rules.includes)]
  const hasAllOff = Array.from({ length: 7 }, (_, day) => new Date(2001, 0, day)).every(isExcluded)
  // With every day off no task would ever end.
  return hasAllOff ? () => false : (day) => isExcluded(day) && !isIncluded(day)
}
