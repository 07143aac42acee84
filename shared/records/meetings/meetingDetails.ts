import { z } from "zod"
import { calendarPromptSnapshotSchema } from "./calendarEvent.ts"

const meetingStatuses = [
  "scheduled",
  "joining",
  "recording",
  "processing",
  "completed",
  "failed",
  "cancelled",
  "rate_limited",
  "max_duration_reached",
  "error"
] as const
export type MeetingStatus = (typeof meetingStatuses)[number]

/** Other versions of the service may tell of others, or of none. */
export const isMeetingStatus = (status: unknown): status is MeetingStatus =>
  (meetingStatuses as readonly unknown[]).includes(status)

/** What a meeting was about: the service writes its summary accordingly. */
export const meetingCategories = [
  "other",
  "one_on_one",
  "team",
  "customer",
  "interview",
  "planning"
] as const
export type MeetingCategory = (typeof meetingCategories)[number]

/** A meeting as lists show it. */
export const meetingSummarySchema = z.object({
  id: z.string(),
  url: z.string().nullable(),
  userTitle: z.string().nullable(),
  calendarEventTitle: z.string().nullable(),
  generatedTitle: z.string().nullable(),
  status: z.enum(meetingStatuses),
  /** "audio-in-out" when this app has recorded both sides. */
  type: z.string(),
  provider: z.string().nullable(),
  scheduledAt: z.date().nullable(),
  startedAt: z.date().nullable(),
  endedAt: z.date().nullable(),
  summaryStatus: z.enum(["pending", "completed", "failed"]).nullable(),
  /** The service's work after a recording. */
  postProcessingStep: z.enum(["transcribing", "summarizing", "failed"]).nullable(),
  category: z.enum(meetingCategories).nullable()
})
export type MeetingSummary = z.infer<typeof meetingSummarySchema>

/** What somebody said without a pause. Its times are seconds from the meeting's beginning. */
const transcriptEntrySchema = z.object({
  /** Who speaks: one of the two channels, or one of the speakers that the service tells apart. */
  speakerId: z.string(),
  /** The name that the user gave this speaker. */
  speakerName: z.string().nullable(),
  content: z.string(),
  startTime: z.number().nonnegative(),
  endTime: z.number().nonnegative()
})
export type TranscriptEntry = z.infer<typeof transcriptEntrySchema>

/** A passage of the transcript that the summary rests on. A link to `citation:KEY` names it. */
const summaryCitationSchema = z.object({
  key: z.int().nonnegative(),
  startTime: z.number().nonnegative(),
  endTime: z.number().nonnegative(),
  excerpt: z.string()
})
export type SummaryCitation = z.infer<typeof summaryCitationSchema>

export const meetingDetailsSchema = meetingSummarySchema.extend({
  calendarEvent: calendarPromptSnapshotSchema.nullable(),
  durationSeconds: z.number().nullable(),
  transcript: z.array(transcriptEntrySchema).nullable(),
  /** What the user calls them, by their key in the transcript. */
  speakerNames: z.record(z.string(), z.string()),
  /** Markdown, with links to its citations. */
  summary: z.string().nullable(),
  summaryCitations: z.array(summaryCitationSchema),
  isTranscriptPossiblyIncomplete: z.boolean(),
  note: z.string().nullable()
})
export type MeetingDetails = z.infer<typeof meetingDetailsSchema>
