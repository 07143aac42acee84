import type { RecordingStatus } from "#shared/records/meetings/recordedMeeting.ts"
import type { MeetingDiagnostics } from "../../diagnostics/index.ts"
import type { LiveStreamEnd } from "../../live-transcription/index.ts"
import type { UnsavedMeetings, UnsavedMeetingSaver } from "../../unsaved-meetings/index.ts"
import type { ActiveRecording } from "../ActiveRecording.ts"

/** How a recording was stopped. */
export interface RecordingStop {
  readonly reason: string | null
  readonly durationMs: number
  readonly stoppedAtMs: number
  readonly micMissingMs: number
  readonly systemMissingMs: number
}

interface FinishHost {
  readonly diagnostics: MeetingDiagnostics
  readonly store: UnsavedMeetings
  readonly saver: Pick<UnsavedMeetingSaver, "release">
}

const noStream: LiveStreamEnd = {
  transcript: [],
  isRateLimited: false,
  reason: "live_stream_down",
  diagnostics: null
}

/** Waits for the last words and the sound files of a recording that has stopped, and leaves all of it to the saver. */
export async function finishRecording(
  { diagnostics, store, saver }: FinishHost,
  recording: ActiveRecording,
  {
    reason,
    durationMs,
    stoppedAtMs,
    onLastWords,
    ...losses
  }: RecordingStop & { readonly onLastWords: () => void }
): Promise<RecordingStatus> {
  const { meetingId, liveStream, artifactSession } = recording
  const files = artifactSession?.finalize()
  const end = (await liveStream?.end()) ?? noStream
  onLastWords()
  const finalized = (await files) ?? []
  const status = toRecordingStatus(reason, end)
  await store.changeUnsavedMeeting(meetingId, ({ isCutShortByCrash: _ended, ...meeting }) => ({
    // Its title may have been typed since the stop.
    ...meeting,
    transcript: [...end.transcript],
    status,
    recordingArtifacts: meeting.recordingArtifacts.map((artifact) => {
      const file = finalized.find(({ channel }) => channel === artifact.channel)
      if (!file) return artifact
      const { endedAtSeconds, sizeBytes } = file
      return { ...artifact, finalized: { endedAtSeconds, sizeBytes } }
    })
  }))
  saver.release(meetingId)
  const { segmentSummary = {}, finalizationDurationMs = null } = end.diagnostics ?? {}
  const readGap = (name: string): number | null => {
    const gap = segmentSummary[name]
    return typeof gap === "number" ? gap : null
  }
  diagnostics.finishMeetingDiagnostics({
    meetingId,
    finalStatus: status,
    endedAtMs: stoppedAtMs,
    durationSeconds: Math.floor(durationMs / 1000),
    finalizationReason: end.reason,
    finalizationDurationMs,
    tailGapSeconds: readGap("tail_gap_seconds"),
    audioInTailGapSeconds: readGap("me_tail_gap_seconds"),
    audioOutTailGapSeconds: readGap("others_tail_gap_seconds"),
    transcriptSegments: end.transcript.length,
    transcriptChars: end.transcript.reduce((sum, { text }) => sum + text.length, 0),
    ...losses
  })
  return status
}

function toRecordingStatus(reason: string | null, { isRateLimited }: LiveStreamEnd) {
  if (reason === "max_duration_reached") return reason
  return isRateLimited ? "rate_limited" : "success"
}
