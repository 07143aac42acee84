/*
 * Builds calendar events: a fixed set of appointments for a given day, and single events in which
 * the caller names only what matters. calendarOfDay places each appointment relative to the
 * midnight it is given and passes it through anEvent, where the caller's fields come last and
 * override the defaults.
 */
import type { CalendarEvent } from "#shared/records/meetings/calendarEvent.ts"

/** What stands in the calendar of a day that begins then. */
export type CalendarOfDay = (midnight: Date) => readonly CalendarEvent[]

const MINUTE_MS = 60_000

/** The same every day, as calendars are. */
const appointments = [
  {
    title: "Morning round",
    startMinutes: 9 * 60 + 30,
    lengthMinutes: 15,
    meetingUrl: "https://meet.google.com/abc-defg-hij"
  },
  { title: "Lunch at the harbour", startMinutes: 12 * 60, lengthMinutes: 60, meetingUrl: null },
  {
    title: "Market stalls: who brings what",
    startMinutes: 15 * 60,
    lengthMinutes: 45,
    meetingUrl: "https://studio.zoom.us/j/5550123"
  }
]

export const calendarOfDay: CalendarOfDay = (midnight) =>
  appointments.map(({ title, startMinutes, lengthMinutes, meetingUrl }) => {
    // Minutes count from midnight: 9 * 60 + 30 is 570, which puts the morning round at 9:30. The
    // id also contains that midnight, so asking twice for one day gives the same ids.
    const start = midnight.getTime() + startMinutes * MINUTE_MS
    return anEvent({
      calendarEventId: `${title} ${midnight.toISOString()}`,
      title,
      startTime: new Date(start).toISOString(),
      endTime: new Date(start + lengthMinutes * MINUTE_MS).toISOString(),
      meetingUrl
    })
  })

/** An invitation with two guests, of which only the rest matters. */
export const anEvent = (
  event: Pick<CalendarEvent, "calendarEventId" | "title" | "startTime"> & Partial<CalendarEvent>
): CalendarEvent => ({
  recurringEventId: null,
  provider: "google",
  description: null,
  location: null,
  endTime: null,
  meetingUrl: null,
  selfEmail: "nora@studio.example",
  selfResponseStatus: "accepted",
  participants: [
    aGuest("Nora", "nora@studio.example"),
    aGuest("Idris", "idris@harbour-school.example")
  ],
  ...event
})

/**
 * Defined after anEvent, which is fine as long as nobody calls anEvent while this module loads.
 */
const aGuest = (firstName: string, email: string): CalendarEvent["participants"][number] => ({
  firstName,
  lastName: null,
  email,
  profilePicUrl: null,
  isResource: false,
  responseStatus: "accepted"
})
