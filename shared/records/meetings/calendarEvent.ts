import { z } from "zod"

const participantSchema = z.object({
  firstName: z.string().nullable(),
  lastName: z.string().nullable(),
  email: z.string().nullable(),
  profilePicUrl: z.string().nullable(),
  /** Such as a room. Null where the calendar doesn't say. */
  isResource: z.boolean().nullable(),
  /** In the calendar's own words, such as "accepted". */
  responseStatus: z.string().nullable()
})

/** What is kept of an event with a meeting that was recorded for it. */
export const calendarPromptSnapshotSchema = z.object({
  calendarEventId: z.string(),
  recurringEventId: z.string().nullable(),
  /** Whose calendar, such as "google". */
  provider: z.string(),
  title: z.string().nullable(),
  description: z.string().nullable(),
  location: z.string().nullable(),
  /** A time by ISO 8601, or a day alone. */
  startTime: z.string(),
  endTime: z.string().nullable(),
  meetingUrl: z.string().nullable(),
  /** By which the user was invited. */
  selfEmail: z.string().nullable(),
  participants: z.array(participantSchema)
})
export type CalendarPromptSnapshot = z.infer<typeof calendarPromptSnapshotSchema>

export const calendarEventSchema = calendarPromptSnapshotSchema.extend({
  // Older services don't send it.
  selfEmail: z.string().nullish(),
  /** The user's own answer. */
  selfResponseStatus: z.string().nullable()
})
export type CalendarEvent = z.infer<typeof calendarEventSchema>

export const hasDeclined = ({ selfResponseStatus }: CalendarEvent): boolean =>
  selfResponseStatus === "declined"

/** As an event travels with a prompt, and with the start of a recording. */
export function toCalendarPromptSnapshot({
  selfResponseStatus: _answer,
  ...event
}: CalendarEvent): CalendarPromptSnapshot {
  return {
    ...event,
    meetingUrl: event.meetingUrl || null,
    selfEmail: event.selfEmail ?? null
  }
}
