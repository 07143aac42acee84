import type { MeetingSaveState } from "#shared/desktop/recording/rpc.ts"
import type { MeetingDetails, MeetingSummary } from "#shared/records/meetings/meetingDetails.ts"
import { isUnderWay, type DesktopRecording } from "../recording/useDesktopRecordingControls.ts"
import { createOptimisticMeeting } from "./createOptimisticMeeting.ts"

/** A meeting that this computer records at the moment, as long as the service doesn't tell of it. */
export function toRecordedMeeting(id: string, recording: DesktopRecording): MeetingDetails | null {
  if (recording.meetingId !== id) return null
  const { title, calendarEventTitle, seconds } = recording
  return {
    ...createOptimisticMeeting({ id, title, calendarEventTitle }).meetingDetails,
    status: isUnderWay(recording) ? "recording" : "processing",
    startedAt: new Date(Date.now() - seconds * 1000)
  }
}

/** A meeting that has ended, and that this computer still has to bring to the service. */
export const toUnsavedMeeting = ({
  meetingId,
  title,
  startedAt
}: MeetingSaveState): MeetingDetails => ({
  ...createOptimisticMeeting({ id: meetingId, title, calendarEventTitle: null }).meetingDetails,
  startedAt: new Date(startedAt)
})

/**
 * The service may not have heard yet how somebody has called a meeting that this computer records, or
 * hasn't saved.
 */
export function withLocalTitle<Meeting extends Pick<MeetingSummary, "id" | "userTitle">>(
  meeting: Meeting,
  { meetingId, title, saveStates }: Pick<DesktopRecording, "meetingId" | "title" | "saveStates">
): Meeting {
  const { id } = meeting
  const userTitle =
    (id === meetingId && title) || meeting.userTitle || saveStates.get(id)?.title || null
  return userTitle === meeting.userTitle ? meeting : { ...meeting, userTitle }
}
