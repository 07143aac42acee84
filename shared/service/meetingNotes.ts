import { z } from "zod"
import { DESKTOP_AUDIO_CHANNELS } from "../records/meetings/audioChannels.ts"
import {
  calendarEventSchema,
  calendarPromptSnapshotSchema
} from "../records/meetings/calendarEvent.ts"
import {
  recordingArtifactSchema,
  recordingStatuses,
  transcriptSegmentSchema
} from "../records/meetings/recordedMeeting.ts"
import { procedure, router } from "./procedures.ts"
import { recordedMeetingProcedures, type RecordedMeetingHandlers } from "./recordedMeetings.ts"

const time = z.iso.datetime()

const startRequest = z.object({
  /** Chosen by the app: it records whether the service answers or not. */
  id: z.uuid(),
  startedAt: time,
  calendarEvent: calendarPromptSnapshotSchema.nullable()
})

/** Where the service has filed the meeting. Older services don't say. */
const startAnswer = z.object({
  id: z.string(),
  userId: z.string().optional(),
  organizationId: z.string().optional(),
  workspaceId: z.string().optional()
})

const finishRequest = z.object({
  id: z.uuid(),
  title: z.string().nullable(),
  startedAt: time,
  endedAt: time,
  transcript: z.array(transcriptSegmentSchema),
  status: z.enum(recordingStatuses),
  /** Whether the service may find a title by itself. */
  generateTitle: z.boolean(),
  recordingArtifacts: z.array(recordingArtifactSchema).exactOptional(),
  /** There was more sound than what is sent. */
  hasMissingRecordingArtifacts: z.literal(true).exactOptional()
})

const finishAnswer = z.object({
  id: z.string(),
  /** Whether the sound may help to make the service better, and whether the organization allows it at all. */
  hasRecordingTrainingConsent: z.boolean().optional(),
  isRecordingTrainingSharingAllowed: z.boolean().optional()
})

const uploadRequest = z.object({
  meetingId: z.uuid(),
  artifactSegmentIndex: z.literal(0),
  artifacts: z.array(
    z.object({
      channel: z.enum(DESKTOP_AUDIO_CHANNELS),
      format: z.string(),
      sizeBytes: z.int().positive()
    })
  )
})

const uploadTarget = z.object({
  artifactId: z.string(),
  channel: z.enum(DESKTOP_AUDIO_CHANNELS),
  /** Takes the file by PUT, with these headers, for a while. */
  uploadUrl: z.string(),
  headers: z.record(z.string(), z.string()),
  storageUrl: z.string()
})

const calendarRequest = z.object({ startDate: time, endDate: time })
const calendarAnswer = z.object({ events: z.array(calendarEventSchema) })

const clipRequest = z.object({
  audioUrl: z.string(),
  recordingId: z.string(),
  diarize: z.boolean()
})
const clipAnswer = z.object({
  transcript: z.string(),
  segments: z
    .array(
      z.object({
        text: z.string(),
        start: z.number(),
        end: z.number(),
        speaker_id: z.string()
      })
    )
    .optional()
})

export type MeetingStart = z.output<typeof startRequest>
export type MeetingStartAnswer = z.infer<typeof startAnswer>
export type MeetingFinish = z.output<typeof finishRequest>
export type MeetingFinishAnswer = z.infer<typeof finishAnswer>
export type RecordingArtifactUploads = z.output<typeof uploadRequest>
export type RecordingArtifactUploadTarget = z.infer<typeof uploadTarget>
export type CalendarSpan = z.output<typeof calendarRequest>
export type AudioClipTranscript = z.infer<typeof clipAnswer>

export interface MeetingNotesHandlers extends RecordedMeetingHandlers {
  readonly startMeeting: (start: MeetingStart) => MeetingStartAnswer
  readonly finishMeeting: (finish: MeetingFinish) => MeetingFinishAnswer
  readonly setMeetingRecordingConsent: (consent: {
    readonly meetingId: string
    readonly hasConsent: boolean
  }) => { readonly hasRecordingTrainingConsent: boolean }
  readonly createRecordingArtifactUploadUrlsForMeeting: (
    uploads: RecordingArtifactUploads
  ) => RecordingArtifactUploadTarget[]
  readonly classifyClosingWords: (transcript: string) => boolean
  readonly listCalendarEvents: (span: CalendarSpan) => z.input<typeof calendarAnswer>["events"]
  readonly transcribeAudio: (clip: z.output<typeof clipRequest>) => AudioClipTranscript
}

/** Meetings that this app records, for the open workspace. */
export const meetingNotesRouter = (handlers: MeetingNotesHandlers) =>
  router({
    ...recordedMeetingProcedures(handlers),
    /** A conflict when it has been started before. */
    startMeeting: procedure
      .input(startRequest)
      .output(startAnswer)
      .mutation(({ input }) => handlers.startMeeting(input)),
    /** Not found before its start has arrived, and a conflict when it has been finished before. */
    finishMeeting: procedure
      .input(finishRequest)
      .output(finishAnswer)
      .mutation(({ input }) => handlers.finishMeeting(input)),
    setMeetingRecordingConsent: procedure
      .input(z.object({ meetingId: z.uuid(), hasConsent: z.boolean() }))
      .output(z.object({ hasRecordingTrainingConsent: z.boolean() }))
      .mutation(({ input }) => handlers.setMeetingRecordingConsent(input)),
    /** One place for each file, in their order. Refuses as `finishMeeting` does. */
    createRecordingArtifactUploadUrlsForMeeting: procedure
      .input(uploadRequest)
      .output(z.object({ uploadTargets: z.array(uploadTarget) }))
      .mutation(({ input }) => ({
        uploadTargets: handlers.createRecordingArtifactUploadUrlsForMeeting(input)
      })),
    /** Whether people said goodbye with these words. */
    classifyClosingWords: procedure
      .input(z.object({ transcript: z.string().max(2000) }))
      .output(z.object({ ended: z.boolean() }))
      .mutation(({ input }) => ({ ended: handlers.classifyClosingWords(input.transcript) })),
    listCalendarEvents: procedure
      .input(calendarRequest)
      .output(calendarAnswer)
      .query(({ input }) => ({ events: handlers.listCalendarEvents(input) })),
    /** Of a clip at a signed address. */
    transcribeAudio: procedure
      .input(clipRequest)
      .output(clipAnswer)
      .mutation(({ input }) => handlers.transcribeAudio(input))
  })
