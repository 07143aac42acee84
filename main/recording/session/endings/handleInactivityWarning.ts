/*
 * Handles one stretch of silence in a recording. It first changes the recording's own state, then
 * reports to the log, the diagnostics and the tracking, and last emits the event that can bring up
 * the question. Where the warning is switched off only that event is left out, so the count and
 * the reports go on.
 */
import { getLogger } from "../../../base/telemetry/index.ts"
import type { ActiveRecording } from "../ActiveRecording.ts"
import type { RecordingHost } from "../RecordingHost.ts"
import { isNoAudioWarningEnabled } from "./InactivityTimers.ts"

const log = getLogger("recording")

/** Nobody has said anything for a while: the user is asked, and the recording listens for who goes on. */
export function handleInactivityWarning(
  { diagnostics, track, events }: Pick<RecordingHost, "diagnostics" | "events" | "track">,
  recording: ActiveRecording,
  recordingDurationMs: number
): void {
  const { meetingId, inactivity } = recording
  recording.inactivityWarningCount += 1
  recording.isAwaitingTranscriptAfterInactivity = true
  // Read after the increment, so the first warning of a recording is number 1.
  const occurrence = recording.inactivityWarningCount
  const hasTranscript = inactivity.hasSpeech
  const isSuppressed = !isNoAudioWarningEnabled()
  const details = { occurrence, hasTranscript, isSuppressed }
  log.warn("Nothing transcribed for a while", details)
  diagnostics.recordMeetingDiagnosticsEvent({
    meetingId,
    name: "recording.inactivity_detected",
    level: "warn",
    details
  })
  track("meeting.inactivity.detected", {
    meeting_id: meetingId,
    occurrence,
    recording_duration_ms: recordingDurationMs,
    has_transcript: hasTranscript,
    is_suppressed: isSuppressed
  })
  // Must stay below the reports, which carry `isSuppressed` and would otherwise miss the silent
  // cases.
  if (isSuppressed) return
  events.emit("inactivity-detected", { occurrence, hasTranscript, ...inactivity.windows })
}
