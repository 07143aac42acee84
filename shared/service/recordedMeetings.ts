/*
 * Checks what goes in and out of the calls about recorded meetings, and hands each call to a set
 * of handlers. An input passes its zod schema first, then the handler gets the id or the checked
 * request, and its result passes the output schema where the procedure declares one. Many of the
 * handlers' types are inferred from those schemas, so both change together. The procedures come
 * back as a plain record, which has yet to be put into a router.
 */
import { z } from "zod"
import { calendarPromptSnapshotSchema } from "../records/meetings/calendarEvent.ts"
import {
  meetingCategories,
  meetingDetailsSchema,
  meetingSummarySchema
} from "../records/meetings/meetingDetails.ts"
import { privateContextSchema, type ChatPrivateContext } from "./chat.ts"
import { procedure } from "./procedures.ts"

/**
 * Serves as input, as the base of larger requests and as the answer of sendMeetingBot. Zod drops
 * unknown keys, so nothing but the id gets out through it.
 */
const ofMeeting = z.object({ id: z.string() })
/**
 * The key may be missing, but a key that is there with undefined is refused. A missing one reaches
 * the handler as undefined.
 */
const cursor = z.string().exactOptional()

const meetingPage = z.object({
  items: z.array(meetingSummarySchema),
  nextCursor: z.string().exactOptional()
})

/** All that was recorded of one event of the calendar, or of its series. */
const eventGroup = z.object({
  id: z.string(),
  latestMeeting: meetingSummarySchema,
  recordingCount: z.int().positive(),
  isRecurring: z.boolean(),
  participants: z.array(
    z.object({ name: z.string().nullable(), profilePicUrl: z.string().nullable() })
  ),
  additionalParticipantCount: z.int().nonnegative()
})
const groupPage = z.object({
  items: z.array(eventGroup),
  nextCursor: z.string().exactOptional()
})

/**
 * An event without a recording can be missing from the record, and the shape leaves room for one
 * meeting per event.
 */
const recordedMeetings = z.object({
  recordedMeetingByCalendarEventId: z.record(z.string(), ofMeeting)
})

const meetingsRequest = z.object({ cursor, groupId: z.string().exactOptional() })
const categoryRequest = ofMeeting.extend({ category: z.enum(meetingCategories) })
/**
 * The name has to be sent: leaving it out is refused, and an empty string passes but is not the
 * same as null.
 */
const speakerRequest = ofMeeting.extend({
  speakerKey: z.string(),
  /** Null takes the name back. */
  name: z.string().nullable()
})
const summaryAnswer = z.object({ status: z.enum(["started", "already_running"]) })
/**
 * The fields are checked apart, so a null chatId together with a true canOpen passes.
 */
const meetingChat = z.object({ chatId: z.string().nullable(), canOpen: z.boolean() })
const attachRequest = ofMeeting.extend({ calendarEvent: calendarPromptSnapshotSchema })

export type MeetingPage = z.infer<typeof meetingPage>
export type RecordedMeetings = z.infer<typeof recordedMeetings>
export type CalendarEventGroup = z.infer<typeof eventGroup>
export type CalendarEventGroupPage = z.infer<typeof groupPage>

/**
 * The return types have no place for a failure, so a handler that can't do its work has to throw,
 * unless its type allows null.
 */
export interface RecordedMeetingHandlers {
  readonly getMeeting: (id: string) => z.infer<typeof meetingDetailsSchema>
  readonly privateContext: (id: string) => ChatPrivateContext | null
  readonly listMeetings: (request: z.output<typeof meetingsRequest>) => MeetingPage
  readonly listCalendarEventGroups: (cursor: string | undefined) => CalendarEventGroupPage
  readonly hasCalendarEventGroups: () => boolean
  /**
   * The schema sets no limit on the ids: an empty list and duplicates both get here.
   */
  readonly getRecordedMeetingsForCalendarEvents: (
    calendarEventIds: readonly string[]
  ) => RecordedMeetings
  /**
   * The procedure wraps the count as importedCount. It must be whole and not negative: 0 passes,
   * while -1 would fail the output check after the import has run.
   */
  readonly importGranolaMeetings: () => number
  /**
   * The link has the form of a URL by now, but z.url() does not bind it to one scheme or host.
   */
  readonly sendMeetingBot: (meetingLink: string) => { id: string }
  readonly renameMeeting: (id: string, title: string) => void
  readonly deleteMeeting: (id: string) => void
  readonly setMeetingCategory: (
    request: z.output<typeof categoryRequest>
  ) => Pick<z.infer<typeof meetingSummarySchema>, "summaryStatus">
  /**
   * Stands behind both retryMeetingSummary and regenerateMeetingSummary, and can't tell which was
   * called.
   */
  readonly makeSummary: (id: string) => z.infer<typeof summaryAnswer>
  /**
   * attachCalendarEvent passes the event, detachCalendarEvent passes null.
   */
  readonly setCalendarEvent: (
    id: string,
    calendarEvent: z.output<typeof attachRequest>["calendarEvent"] | null
  ) => void
  readonly renameSpeaker: (request: z.output<typeof speakerRequest>) => void
  readonly getMeetingChat: (id: string) => z.infer<typeof meetingChat>
}

/** What people read of their meetings afterwards, and what they change there. */
export const recordedMeetingProcedures = (handlers: RecordedMeetingHandlers) => ({
  getMeeting: procedure
    .input(ofMeeting)
    .output(meetingDetailsSchema)
    .query(({ input }) => handlers.getMeeting(input.id)),
  /** Null when the user has no such meeting anywhere. */
  privateContext: procedure
    .input(ofMeeting)
    .output(privateContextSchema.nullable())
    .query(({ input }) => handlers.privateContext(input.id)),
  /** The latest first. */
  listMeetings: procedure
    .input(meetingsRequest)
    .output(meetingPage)
    .query(({ input }) => handlers.listMeetings(input)),
  listCalendarEventGroups: procedure
    .input(z.object({ cursor }))
    .output(groupPage)
    .query(({ input }) => handlers.listCalendarEventGroups(input.cursor)),
  hasCalendarEventGroups: procedure
    .output(z.boolean())
    .query(() => handlers.hasCalendarEventGroups()),
  getRecordedMeetingsForCalendarEvents: procedure
    .input(z.object({ calendarEventIds: z.array(z.string()) }))
    .output(recordedMeetings)
    .query(({ input }) => handlers.getRecordedMeetingsForCalendarEvents(input.calendarEventIds)),
  /** Takes over what the user has kept with another service for notes. */
  importGranolaMeetings: procedure
    .output(z.object({ importedCount: z.int().nonnegative() }))
    .mutation(() => ({ importedCount: handlers.importGranolaMeetings() })),
  /** Sends somebody of the service's into a call, who records it there. */
  sendMeetingBot: procedure
    .input(z.object({ meetingLink: z.url() }))
    .output(ofMeeting)
    .mutation(({ input }) => handlers.sendMeetingBot(input.meetingLink)),
  renameMeeting: procedure
    .input(ofMeeting.extend({ title: z.string() }))
    .mutation(({ input }) => handlers.renameMeeting(input.id, input.title)),
  deleteMeeting: procedure
    .input(ofMeeting)
    .mutation(({ input }) => handlers.deleteMeeting(input.id)),
  /** Another category may bring another summary. */
  setMeetingCategory: procedure
    .input(categoryRequest)
    .output(meetingSummarySchema.pick({ summaryStatus: true }))
    .mutation(({ input }) => handlers.setMeetingCategory(input)),
  retryMeetingSummary: procedure
    .input(ofMeeting)
    .output(summaryAnswer)
    .mutation(({ input }) => handlers.makeSummary(input.id)),
  regenerateMeetingSummary: procedure
    .input(ofMeeting)
    .output(summaryAnswer)
    .mutation(({ input }) => handlers.makeSummary(input.id)),
  detachCalendarEvent: procedure
    .input(ofMeeting)
    .mutation(({ input }) => handlers.setCalendarEvent(input.id, null)),
  attachCalendarEvent: procedure
    .input(attachRequest)
    .mutation(({ input }) => handlers.setCalendarEvent(input.id, input.calendarEvent)),
  renameSpeaker: procedure
    .input(speakerRequest)
    .mutation(({ input }) => handlers.renameSpeaker(input)),
  /** The chat about a meeting, once there is one. */
  getMeetingChat: procedure
    .input(ofMeeting)
    .output(meetingChat)
    .query(({ input }) => handlers.getMeetingChat(input.id))
})
