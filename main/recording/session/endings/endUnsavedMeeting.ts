import type { UnsavedMeeting } from "../../unsaved-meetings/index.ts"
import type { RecordingHost } from "../RecordingHost.ts"

/** A meeting is over before it had any sound. What is known of it is left to the saver. */
export function endUnsavedMeeting(
  { store, saver }: Pick<RecordingHost, "saver" | "store">,
  meetingId: string,
  changes: Partial<UnsavedMeeting>
): void {
  const endedAt = new Date().toISOString()
  void store.changeUnsavedMeeting(meetingId, ({ isCutShortByCrash: _ended, ...meeting }) => ({
    ...meeting,
    ...changes,
    endedAt,
    recordingArtifacts: []
  }))
  saver.release(meetingId)
}
