import { hasDeclined, type CalendarEvent } from "#shared/records/meetings/calendarEvent.ts"
import { getCalendarEventBuckets } from "#shared/records/meetings/calendarEventRules.ts"
import {
  findMeetingProvider,
  type MeetingProvider
} from "#shared/records/meetings/meetingProviders.ts"

/** A program in which calls are held. */
export interface CallingApp {
  /** Whose calls it can hold. */
  readonly providers: readonly MeetingProvider[]
}

export const isEventOfApp = (
  { meetingUrl }: Pick<CalendarEvent, "meetingUrl">,
  { providers }: CallingApp
): boolean => {
  const provider = findMeetingProvider(meetingUrl)
  return provider !== null && providers.includes(provider)
}

/** What a call can be that begins now, the earliest first. */
export function listCandidateCalendarEvents({
  events,
  now,
  meetingApp
}: {
  readonly events: readonly CalendarEvent[]
  readonly now: Date
  readonly meetingApp: CallingApp
}): readonly CalendarEvent[] {
  const { ongoing, immediatelyStarting } = getCalendarEventBuckets({
    events: events.filter((event) => !hasDeclined(event) && isEventOfApp(event, meetingApp)),
    now
  })
  return [...new Set([...ongoing, ...immediatelyStarting])]
}

/** To which event a recording belongs that begins now. Null for none. */
export function selectCandidateCalendarEvent({
  events,
  now,
  meetingApp,
  recordedCalendarEventIds
}: {
  readonly events: readonly CalendarEvent[]
  readonly now: Date
  readonly meetingApp: CallingApp | null
  readonly recordedCalendarEventIds: ReadonlySet<string>
}): CalendarEvent | null {
  const accepted = events.filter((event) => !hasDeclined(event))
  const ofApp = meetingApp ? accepted.filter((event) => isEventOfApp(event, meetingApp)) : []
  for (const pool of [ofApp, accepted]) {
    const unrecorded = pool.filter((event) => !recordedCalendarEventIds.has(event.calendarEventId))
    const found =
      getCalendarEventBuckets({ events: unrecorded, now }).candidate ??
      getCalendarEventBuckets({ events: pool, now }).candidate
    if (found) return found
  }
  return null
}
