/*
 * Turns calendar events and the current time into what the agenda shows: the window to ask for,
 * the events by day, which can be recorded now, and their hours as text. Each function gets the
 * time or the events passed in and keeps nothing between calls. Times arrive as text and go
 * through parseEventTime, whose null stands for a time that can't be read, so each function
 * decides what to do without one.
 */
import type { CalendarEvent } from "#shared/records/meetings/calendarEvent.ts"
import {
  getCalendarEventBuckets,
  parseEventTime
} from "#shared/records/meetings/calendarEventRules.ts"

const AGENDA_WINDOW_DAYS = 7

type Times = Pick<CalendarEvent, "startTime" | "endTime">

export interface AgendaWindow {
  /** Another one each hour, so that what is over leaves the agenda. */
  readonly bucketKey: string
  readonly startDate: string
  readonly endDate: string
}

/** From this hour on. */
export function computeWindow(now: Date): AgendaWindow {
  // Rounded down, so 10:05 and 10:50 give the same window and the same key.
  const start = startOfHour(now)
  const end = new Date(start)
  // setDate carries over into the next month: 28 January plus 7 becomes 4 February.
  end.setDate(end.getDate() + AGENDA_WINDOW_DAYS)
  end.setHours(23, 59, 59, 999)
  return {
    bucketKey: getWindowBucketKey(now),
    startDate: start.toISOString(),
    endDate: end.toISOString()
  }
}

/** Names the hour. */
const getWindowBucketKey = (now: Date): string => startOfHour(now).toISOString()

function startOfHour(now: Date): Date {
  // A copy, as setMinutes would change the caller's date.
  const start = new Date(now)
  start.setMinutes(0, 0, 0)
  return start
}

export function hasEventEnded({
  event,
  now
}: {
  readonly event: Times
  readonly now: Date
}): boolean {
  const end = parseEventTime(event.endTime)
  // An event that ends exactly now is over, while one without an end that starts exactly now is
  // not. With neither time it never counts as ended.
  if (end !== null) return end <= now.getTime()
  const start = parseEventTime(event.startTime)
  return start !== null && start < now.getTime()
}

export interface AgendaDay<Event> {
  /** Such as "2027-01-31". */
  readonly key: string
  readonly date: Date
  readonly events: readonly Event[]
}

/** By the user's own days, the next one first. */
export function groupCalendarEventsByDay<Event extends Pick<Times, "startTime">>(
  events: readonly Event[]
): readonly AgendaDay<Event>[] {
  // setHours returns a number, so events of one day share a key; Date objects would each form a
  // group of their own.
  const days = Map.groupBy(events, ({ startTime }) => {
    const start = parseEventTime(startTime)
    return start === null ? null : new Date(start).setHours(0, 0, 0, 0)
  })
  return [...days]
    .flatMap(([midnight, found]) =>
      midnight === null ? [] : [{ ...toDay(new Date(midnight)), events: found }]
    )
    .toSorted((one, other) => one.date.getTime() - other.date.getTime())
}

function toDay(date: Date): Pick<AgendaDay<never>, "key" | "date"> {
  const parts = [date.getFullYear(), date.getMonth() + 1, date.getDate()]
  return { key: parts.map((part) => String(part).padStart(2, "0")).join("-"), date }
}

export interface StartNow {
  readonly timing: "now" | "starting_soon"
  /** What somebody means who records now. */
  readonly isPrimary: boolean
}

/** Events that can be recorded at this moment, by their id. */
export function getStartNowEvents(options: {
  readonly events: readonly (Times & Pick<CalendarEvent, "calendarEventId">)[]
  readonly now: Date
}): ReadonlyMap<string, StartNow> {
  // The events are compared by identity below, which relies on the buckets holding the same
  // objects.
  const { immediatelyStarting, ongoing, upcoming, candidate } = getCalendarEventBuckets(options)
  return new Map(
    [...immediatelyStarting, ...ongoing].map((event) => [
      event.calendarEventId,
      {
        timing: upcoming.includes(event) ? "starting_soon" : "now",
        isPrimary: event === candidate
      }
    ])
  )
}

/** Null where nobody knows when it begins. */
export function formatEventTimeRange({
  event,
  formatTime
}: {
  readonly event: Times
  readonly formatTime: (time: Date) => string
}): string | null {
  const start = parseEventTime(event.startTime)
  if (start === null) return null
  const end = parseEventTime(event.endTime)
  const times = end === null ? [start] : [start, end]
  return times.map((time) => formatTime(new Date(time))).join(" - ")
}
