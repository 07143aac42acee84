import { z } from "zod"
import { calendarPromptSnapshotSchema } from "#shared/records/meetings/calendarEvent.ts"
import {
  recordingStatuses,
  transcriptSegmentSchema
} from "#shared/records/meetings/recordedMeeting.ts"
import type { MeetingFinish } from "#shared/service/meetingNotes.ts"
import { buildRecordingArtifacts, recordingArtifactSchema } from "../artifacts/recordingArtifact.ts"

/** Whose meeting it is, and where they recorded it. */
export const meetingOwnerSchema = z.object({
  /** Null for a meeting of an early version, until its user is known. */
  userId: z.string().nullable(),
  organizationId: z.string().nullable(),
  workspaceId: z.string().nullable()
})
export type MeetingOwner = z.infer<typeof meetingOwnerSchema>

/** What is kept of a meeting until the service has it. */
export const unsavedMeetingSchema = z.object({
  id: z.string(),
  owner: meetingOwnerSchema,
  title: z.string().nullable(),
  /** Whether the service may find a title by itself. */
  generateTitle: z.boolean(),
  startedAt: z.string(),
  /** Once the recording is over. */
  endedAt: z.string().optional(),
  stoppedAt: z.string().optional(),
  status: z.enum(recordingStatuses),
  checkpointedAt: z.string(),
  transcript: z.array(transcriptSegmentSchema),
  recordingArtifacts: z.array(recordingArtifactSchema),
  /** As long as the service has not heard of it. */
  pendingStart: z.object({ calendarEvent: calendarPromptSnapshotSchema.nullable() }).optional(),
  /** That of the start, should the service forget it. */
  calendarEvent: calendarPromptSnapshotSchema.nullable().optional(),
  isCutShortByCrash: z.boolean().optional()
})
export type UnsavedMeeting = z.infer<typeof unsavedMeetingSchema>

/** What the service is told when everything else is there. */
export function buildFinishMeetingParams(meeting: UnsavedMeeting): MeetingFinish {
  const { id, title, startedAt, transcript, status, generateTitle, recordingArtifacts } = meeting
  const sent = buildRecordingArtifacts(recordingArtifacts)
  const recorded = recordingArtifacts.filter(({ finalized, isLeftOut }) => finalized || isLeftOut)
  return {
    id,
    title,
    startedAt,
    endedAt: meeting.endedAt ?? findLastSign(meeting),
    transcript,
    status,
    generateTitle,
    ...(sent.length > 0 && { recordingArtifacts: [...sent] }),
    ...(sent.length < recorded.length && { hasMissingRecordingArtifacts: true })
  }
}

/** When a recording was cut short by a crash: its sound may go on behind its last words. */
function findLastSign({ startedAt, checkpointedAt, recordingArtifacts }: UnsavedMeeting): string {
  const lengths = recordingArtifacts.map(({ finalized }) => finalized?.endedAtSeconds ?? 0)
  const soundEnd = Date.parse(startedAt) + 1000 * Math.max(0, ...lengths)
  return new Date(Math.max(soundEnd, Date.parse(checkpointedAt))).toISOString()
}
