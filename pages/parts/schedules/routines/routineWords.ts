/*
 * Joins a bot's schedules and triggers into one ordered list and puts each of them into words. The
 * kind that toRoutines gives an entry tells the later functions which fields of its summary to
 * read. The words come from the copy objects passed in, and days and times from the shared formats
 * under ages. The current time is a parameter throughout, so the same input gives the same text.
 */
import { toOneLine } from "#shared/helpers/values/toOneLine.ts"
import type { BotSchedule, BotTrigger } from "#shared/records/bots/BotState.ts"
import { calendarDaysBack, formatAgePhrase, formatWhen, type DatesCopy } from "../ages/ages.ts"
import { formatsOf, type TimeStyle } from "../ages/formatsOf.ts"

/** What wakes a bot by itself. */
export type Routine =
  | { readonly kind: "schedule"; readonly summary: BotSchedule }
  | { readonly kind: "trigger"; readonly summary: BotTrigger }

/**
 * Both "at" and "age" hold finished text, not timestamps.
 */
export type RoutineWhen =
  | { readonly kind: "paused" }
  | { readonly kind: "next"; readonly at: string }
  | { readonly kind: "fired"; readonly age: string }

export type RoutineFilter = "all" | Routine["kind"]

/** What comes next stands first; paused ones stand last. */
export function toRoutines(
  schedules: readonly BotSchedule[],
  triggers: readonly BotTrigger[]
): readonly Routine[] {
  // A schedule without a next run counts as Infinity and sinks to the end. Two of them subtract to
  // NaN, which "|| 0" turns into a tie, so they keep the order they came in.
  const next = schedules.toSorted(
    (one, other) => (one.nextRunAt ?? Infinity) - (other.nextRunAt ?? Infinity) || 0
  )
  // The other way round: the latest firing comes first, and triggers that have not fired come
  // last.
  const fired = triggers.toSorted(
    (one, other) => (other.lastFiredAt ?? -Infinity) - (one.lastFiredAt ?? -Infinity) || 0
  )
  const all: readonly Routine[] = [
    ...next.map((summary) => ({ kind: "schedule" as const, summary })),
    ...fired.map((summary) => ({ kind: "trigger" as const, summary }))
  ]
  // Filtering twice keeps the order within each half, so paused schedules still stand before
  // paused triggers.
  return [
    ...all.filter(({ summary }) => !summary.paused),
    ...all.filter(({ summary }) => summary.paused)
  ]
}

/**
 * The counts cover the whole list whatever the filter is; only "shown" follows it.
 */
export function toRoutineFilter(routines: readonly Routine[], filter: RoutineFilter) {
  const schedule = routines.filter(({ kind }) => kind === "schedule")
  const trigger = routines.filter(({ kind }) => kind === "trigger")
  return {
    counts: { all: routines.length, schedule: schedule.length, trigger: trigger.length },
    shown: { all: routines, schedule, trigger }[filter]
  }
}

/** What a routine does, as far as its title doesn't say it already. */
export function routineDescription({ kind, summary }: Routine): string | null {
  const { name, title, does } = summary
  // A named schedule has no description. A named trigger keeps its whole text, as the title is cut
  // off only where there is no name.
  if (kind === "schedule" && name) return null
  const rest =
    !name && does.startsWith(title) ? does.slice(title.length).replace(/^[\s:.]+/, "") : does
  const line = toOneLine(rest)
  // The check for an empty line must come before line[0] is read. A text that differs from the
  // title only in case or closing full stops adds nothing, so it is dropped too.
  if (line === "" || isSameLine(line, title)) return null
  return line[0]!.toLocaleUpperCase() + line.slice(1)
}

const isSameLine = (line: string, title: string): boolean =>
  withoutStop(line) === withoutStop(title)

const withoutStop = (text: string): string =>
  text
    .trim()
    .replace(/[.\s]+$/, "")
    .toLowerCase()

/**
 * Null means that there is no moment to tell. The pause is checked first, so a paused schedule
 * doesn't show a next run that it may still carry.
 */
export function routineWhen(routine: Routine, now: number, copy: DatesCopy): RoutineWhen | null {
  if (routine.summary.paused) return { kind: "paused" }
  if (routine.kind === "schedule") {
    const { nextRunAt } = routine.summary
    return nextRunAt === null ? null : { kind: "next", at: formatWhen(nextRunAt, now, copy) }
  }
  const { lastFiredAt } = routine.summary
  return lastFiredAt == null
    ? null
    : { kind: "fired", age: formatAgePhrase(lastFiredAt, now, copy) }
}

/** Whose clock a routine goes by. */
export interface ZoneCopy {
  readonly utc: string
  /** `offset` has its sign. */
  readonly utcOffset: (offset: string) => string
  readonly cityTime: (city: string) => string
  readonly byClock: (rule: string, clock: string) => string
}

const UTC_ZONES: ReadonlySet<string> = new Set([
  "UTC",
  "Etc/UTC",
  "Etc/GMT",
  "GMT",
  "Etc/Universal",
  "Etc/Zulu",
  "Universal",
  "Zulu",
  "Etc/UCT",
  "UCT",
  "Etc/Greenwich",
  "Etc/GMT0",
  "Etc/GMT+0",
  "Etc/GMT-0"
])

export function zonePlace(timeZone: string, copy: ZoneCopy): string {
  // The set has to be asked before the pattern: "Etc/GMT+0" would match that as well and come out
  // as an offset of zero with a minus sign.
  if (UTC_ZONES.has(timeZone)) return copy.utc
  const offset = /^Etc\/GMT([+-])(\d{1,2})$/.exec(timeZone)
  // These names have their signs the other way round.
  if (offset) return copy.utcOffset(`${offset[1] === "+" ? "\u2212" : "+"}${offset[2]}`)
  const city = timeZone.split("/").at(-1)!
  // Only names with a slash are taken for cities: "America/New_York" gives "New York", while a
  // name without one is shown unchanged.
  return timeZone.includes("/") ? copy.cityTime(city.replaceAll("_", "\u00a0")) : timeZone
}

export interface MomentCopy extends Pick<TimeStyle, "locale"> {
  readonly todayAt: (time: string) => string
  readonly tomorrowAt: (time: string) => string
  readonly yesterdayAt: (time: string) => string
  readonly onAt: (date: string, time: string) => string
}

/** A moment by the routine's own clock. */
export function formatMoment(at: number, now: number, timeZone: string, copy: MomentCopy): string {
  // The clock time and the count of days share this style. With different zones, a moment near
  // midnight could be called "today" beside the time of another day.
  const style = { locale: copy.locale, timeZone }
  const { time, year, weekdayAndDate, weekdayAndDateWithYear } = formatsOf(style)
  const clock = time.format(at)
  switch (calendarDaysBack(at, now, style)) {
    case 0:
      return copy.todayAt(clock)
    case -1:
      return copy.tomorrowAt(clock)
    case 1:
      return copy.yesterdayAt(clock)
    default: {
      const isThisYear = year.format(at) === year.format(now)
      const date = (isThisYear ? weekdayAndDate : weekdayAndDateWithYear).format(at)
      // Only the first comma goes, the one after the weekday in English: "Tue, Mar 2, 2027"
      // becomes "Tue Mar 2, 2027".
      return copy.onAt(date.replace(",", ""), clock)
    }
  }
}

/** Begins the names of sources that somebody has made for themselves. */
const CUSTOM_SOURCE_PREFIX = "custom:"

export interface EventCopy {
  /** By the source, a blank and the event's type. */
  readonly known: Readonly<Record<string, string>>
  readonly other: (event: string, app: string) => string
}

export function triggerEventText(source: string, eventType: string, copy: EventCopy): string {
  const name = `${source} ${eventType}`
  // Known events have a whole sentence under a key such as "github check_run.failed".
  if (Object.hasOwn(copy.known, name)) return copy.known[name]!
  const app = source.startsWith(CUSTOM_SOURCE_PREFIX)
    ? source.slice(CUSTOM_SOURCE_PREFIX.length)
    : source
  // A run of dots, underscores or hyphens becomes one blank, so "check_run.failed" would read
  // "check run failed".
  return copy.other(eventType.replaceAll(/[._-]+/g, " "), app)
}
