import type { CalendarEvent } from "./calendarEvent.ts"

const MINUTE_MS = 60_000

/** Longer events are days of a fair or a holiday, and no meetings. */
export const MAX_MEETING_DURATION_MS = 8 * 60 * MINUTE_MS
/** Who records now means what begins now, though another meeting is still under way. */
const IMMINENT_START_WINDOW_MS = 5 * MINUTE_MS
const IMMEDIATELY_STARTING_WINDOW_MS = 15 * MINUTE_MS

const DATE_ONLY_PATTERN = /^(\d{4})-(\d{2})-(\d{2})$/

/** In milliseconds since 1970. A day alone is its midnight here. */
export function parseEventTime(time: string | null | undefined): number | null {
  if (!time) return null
  const [, year, month, day] = DATE_ONLY_PATTERN.exec(time) ?? []
  const parsed =
    day === undefined
      ? Date.parse(time)
      : new Date(Number(year), Number(month) - 1, Number(day)).getTime()
  return Number.isNaN(parsed) ? null : parsed
}

/** Whether it stands on a day, and at no time of it. */
export const isAllDayEvent = ({ startTime }: Pick<CalendarEvent, "startTime">): boolean =>
  DATE_ONLY_PATTERN.test(startTime)

export function isMeetingRelevantCalendarEvent({
  startTime,
  endTime
}: Pick<CalendarEvent, "startTime" | "endTime">): boolean {
  const start = parseEventTime(startTime)
  if (start === null || isAllDayEvent({ startTime })) return false
  const end = parseEventTime(endTime)
  return end === null || end - start <= MAX_MEETING_DURATION_MS
}

interface EventTiming<Event> {
  readonly event: Event
  readonly startMs: number
  /** Null where the event names none. */
  readonly endMs: number | null
}

export interface CalendarEventBuckets<Event> {
  readonly immediatelyStarting: readonly Event[]
  readonly ongoing: readonly Event[]
  readonly upcoming: readonly Event[]
  /** What somebody means who records now. */
  readonly candidate: Event | null
}

/** Meetings that are not over yet, the earliest first. One can be in several lists. */
export function getCalendarEventBuckets<
  Event extends Pick<CalendarEvent, "startTime" | "endTime">
>({
  events,
  now
}: {
  readonly events: readonly Event[]
  readonly now: Date
}): CalendarEventBuckets<Event> {
  const nowMs = now.getTime()
  const timings = events
    .flatMap((event) => {
      const startMs = parseEventTime(event.startTime)
      if (startMs === null || !isMeetingRelevantCalendarEvent(event)) return []
      return [{ event, startMs, endMs: parseEventTime(event.endTime) }]
    })
    .filter((timing) => nowMs < findEnd(timing))
    .toSorted((a, b) => a.startMs - b.startMs)
  const pick = (belongs: (timing: EventTiming<Event>) => boolean) =>
    timings.filter(belongs).map(({ event }) => event)
  return {
    immediatelyStarting: pick(({ startMs }) =>
      isNear(startMs, nowMs, IMMEDIATELY_STARTING_WINDOW_MS)
    ),
    ongoing: pick(({ startMs }) => startMs <= nowMs),
    upcoming: pick(({ startMs }) => startMs > nowMs),
    candidate: selectCandidate(timings, nowMs)
  }
}

/** An event without a readable end would be under way for ever. */
const findEnd = ({ startMs, endMs }: EventTiming<unknown>): number =>
  endMs ?? startMs + MAX_MEETING_DURATION_MS

const isNear = (startMs: number, nowMs: number, windowMs: number): boolean =>
  Math.abs(startMs - nowMs) <= windowMs

/** Of events that are not over, by their start. */
function selectCandidate<Event>(
  timings: readonly EventTiming<Event>[],
  nowMs: number
): Event | null {
  const findNearest = (windowMs: number) =>
    timings
      .filter(({ startMs }) => isNear(startMs, nowMs, windowMs))
      .toSorted((a, b) => Math.abs(a.startMs - nowMs) - Math.abs(b.startMs - nowMs))[0]
  const found =
    findNearest(IMMINENT_START_WINDOW_MS) ??
    timings.findLast(({ startMs }) => startMs <= nowMs) ??
    findNearest(IMMEDIATELY_STARTING_WINDOW_MS)
  return found?.event ?? null
}
