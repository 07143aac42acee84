import type { MeetingSaveState } from "#shared/desktop/recording/rpc.ts"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import type { DesktopRecordingControls } from "./useDesktopRecordingControls.ts"

/** Tries once more to bring a meeting to the service. Its save state tells what becomes of it. */
export function saveAgain(
  { meetingId, failureReason, attemptCount }: MeetingSaveState,
  { retryMeetingSave }: Pick<DesktopRecordingControls, "retryMeetingSave">
): void {
  track(TrackingEventName.MEETING_SAVE_RETRIED, {
    meeting_id: meetingId,
    failure_reason: failureReason,
    attempt_count: attemptCount
  })
  retryMeetingSave(meetingId).catch(() => {})
}
