/*
 * Makes example meetings, save states and appointments, and answers the procedures of the meetings
 * list from them. The builders date their results from the current day or hour, so the examples
 * don't age. `answerMeetings` holds its meetings in a variable that renaming and deleting replace,
 * and later reads of the list page through what is left.
 */
import type { MeetingSaveState } from "#shared/desktop/recording/rpc.ts"
import type { CalendarEvent } from "#shared/records/meetings/calendarEvent.ts"
import type { MeetingSummary } from "#shared/records/meetings/meetingDetails.ts"
import type { CalendarEventGroup } from "#shared/service/recordedMeetings.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"

const HOUR_MS = 3_600_000

/** Yesterday, or so many days before it. */
const daysAgo = (days: number, hours = 9): Date => {
  const date = new Date()
  // `setDate` carries over the start of a month: one day before the 1st is the last day of the
  // month before.
  date.setDate(date.getDate() - days)
  date.setHours(hours, 30, 0, 0)
  return date
}

/**
 * Starts at 9:30 local time, yesterday by default, and ends at 10:00. The given fields are spread
 * last and nothing is derived from them: another `startedAt` leaves `scheduledAt` and `endedAt`
 * where `days` put them.
 */
export function aMeeting({
  days = 1,
  ...fields
}: Partial<MeetingSummary> & { readonly days?: number } = {}): MeetingSummary {
  const startedAt = daysAgo(days)
  return {
    id: "spring",
    url: null,
    userTitle: null,
    calendarEventTitle: "The spring catalogue",
    generatedTitle: null,
    status: "completed",
    type: "audio-in-out",
    provider: null,
    scheduledAt: startedAt,
    startedAt,
    endedAt: new Date(startedAt.getTime() + HOUR_MS / 2),
    summaryStatus: "completed",
    postProcessingStep: null,
    category: null,
    ...fields
  }
}

/**
 * A recording from half past midnight today that waits to be saved. Its id differs from that of
 * `aMeeting`, so by default the two are separate rows in a list.
 */
export const aSaveState = (fields: Partial<MeetingSaveState> = {}): MeetingSaveState => ({
  meetingId: "harbour",
  title: "Harbour market",
  isKnownToService: false,
  startedAt: daysAgo(0, 0).toISOString(),
  status: "waiting",
  nextRetryAt: null,
  failureReason: "offline",
  attemptCount: 3,
  ...fields
})

/** So many hours from now, for one hour. */
export const anAppointment = (
  inHours: number,
  fields: Partial<CalendarEvent> = {}
): CalendarEvent => ({
  calendarEventId: `in ${inHours}`,
  recurringEventId: null,
  provider: "google",
  title: "Morning round",
  description: null,
  location: null,
  startTime: new Date(Date.now() + inHours * HOUR_MS).toISOString(),
  endTime: new Date(Date.now() + (inHours + 1) * HOUR_MS).toISOString(),
  meetingUrl: null,
  selfEmail: "nora@tidewater.test",
  selfResponseStatus: "accepted",
  participants: ["Nora", "Idris", "Amina", "Tomás", "Wen"].map((firstName) => ({
    firstName,
    lastName: null,
    email: null,
    profilePicUrl: null,
    isResource: false,
    responseStatus: "accepted"
  })),
  ...fields
})

/**
 * All fields may be left out. Without any, there is one completed meeting, no calendar, and
 * recording on this computer is enabled.
 */
interface MeetingsService {
  readonly meetings?: readonly MeetingSummary[]
  readonly groups?: readonly CalendarEventGroup[]
  readonly events?: readonly CalendarEvent[]
  /** Ids of meetings, by those of their events. */
  readonly recorded?: Readonly<Record<string, { readonly id: string }>>
  /**
   * Becomes the `desktopRecordingEnabled` setting.
   */
  readonly recordsHere?: boolean
  readonly flags?: Readonly<Record<string, boolean>>
  /**
   * How many meetings one page holds. A small number makes a short list come in several pages.
   */
  readonly pageLength?: number
  /** Lists are still on their way, or fail. */
  readonly read?: () => Promise<void>
  /** Before each change, by the name of its procedure. What it rejects is refused. */
  readonly onChange?: (procedure: string, input: unknown) => Promise<void> | void
}

/** A service with meetings. Gives the calls, in their order. */
export function answerMeetings({
  meetings: first = [aMeeting()],
  groups = [],
  events = [],
  recorded = {},
  recordsHere = true,
  flags = { constant_yapping: true },
  pageLength = 50,
  read = async () => {},
  onChange = () => {}
}: MeetingsService = {}): readonly string[] {
  // Replaced by a new array at each rename or deletion, so the array that was passed in is never
  // changed.
  let meetings = first
  const on = { value: true }
  return answerService({
    "user.session": () =>
      aSession({ organization: { id: "tidewater", name: "Tidewater", featureFlags: flags } }),
    "settings.get": () => ({
      chatTabEnabled: on,
      codeTabEnabled: on,
      workTabEnabled: on,
      desktopRecordingEnabled: { value: recordsHere }
    }),
    "meetingNotes.listMeetings": async ({ cursor = "0" }: { cursor?: string }) => {
      // Waits before it looks at the meetings, so a slow read gives the list as it is when the
      // wait ends.
      await read()
      // The cursor is the index of the next meeting, as text. With 120 meetings and pages of 50,
      // the cursors are "50" and "100", and the third page has 20 items and no cursor.
      const end = Number(cursor) + pageLength
      const items = meetings.slice(Number(cursor), end)
      // Strictly less: 100 meetings make exactly two pages of 50, with no empty third one.
      return end < meetings.length ? { items, nextCursor: String(end) } : { items }
    },
    "meetingNotes.hasCalendarEventGroups": () => groups.length > 0,
    "meetingNotes.listCalendarEventGroups": () => ({ items: groups }),
    "meetingNotes.listCalendarEvents": () => ({ events }),
    "meetingNotes.getRecordedMeetingsForCalendarEvents": () => ({
      recordedMeetingByCalendarEventId: { ...recorded }
    }),
    "meetingNotes.renameMeeting": async (input: { id: string; title: string }) => {
      // Comes before the change, here and in the deletion below, so a rejection leaves the list
      // untouched.
      await onChange("renameMeeting", input)
      meetings = meetings.map((meeting) =>
        meeting.id === input.id ? { ...meeting, userTitle: input.title } : meeting
      )
    },
    "meetingNotes.deleteMeeting": async (input: { id: string }) => {
      await onChange("deleteMeeting", input)
      // An id that isn't in the list removes nothing and is still answered without an error.
      meetings = meetings.filter(({ id }) => id !== input.id)
    },
    "meetingNotes.sendMeetingBot": async (input: { meetingLink: string }) => {
      // The answer names a meeting "bot", but none is added to the list.
      await onChange("sendMeetingBot", input)
      return { id: "bot" }
    }
  })
}
