import { getLogger } from "../../base/telemetry/index.ts"
import type { ActiveRecording } from "./ActiveRecording.ts"
import { toStoredOwner } from "./describeMeeting.ts"
import type { RecordingHost } from "./RecordingHost.ts"

const log = getLogger("recording")

/** Puts a meeting on the disk that begins now. From here on a crash can't take it. */
export function createUnsavedMeeting(host: RecordingHost, recording: ActiveRecording): void {
  const { meetingId, recordingSessionId, startedAtMs, calendarEvent } = recording
  host.diagnostics.startMeetingDiagnostics({ meetingId, recordingSessionId, startedAtMs })
  startRecordingArtifactCapture(host, recording)
  host.saver.hold(meetingId)
  const startedAt = new Date(startedAtMs).toISOString()
  // Its sound is named before there is any: the next start deletes what no meeting names.
  host.store.saveUnsavedMeeting({
    id: meetingId,
    owner: toStoredOwner(recording),
    title: null,
    generateTitle: true,
    startedAt,
    checkpointedAt: startedAt,
    status: "success",
    transcript: [],
    recordingArtifacts: [...(recording.recordingArtifactSession?.artifacts ?? [])],
    pendingStart: { calendarEvent },
    isCutShortByCrash: true
  })
}

function startRecordingArtifactCapture(
  { createRecordingArtifactSession }: RecordingHost,
  recording: ActiveRecording
): void {
  try {
    recording.recordingArtifactSession = createRecordingArtifactSession(
      recording.recordingSessionId
    )
  } catch (error) {
    log.warn("Failed to start recording artifact capture", { error })
  }
}
