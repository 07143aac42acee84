/*
 * Brings a stopped recording to its final record. The sound files and the live stream are finished
 * side by side; then transcript, status and file details go into the stored meeting in one change,
 * the saver gets the meeting, and the diagnostics are closed. The status depends on why the
 * recording stopped and on how the stream ended, and it is also what the caller gets back.
 */
import type { RecordingStatus } from "#shared/records/meetings/recordedMeeting.ts"
import type { LiveStreamEnd } from "../../live-transcription/index.ts"
import type { RecordingArtifactSession, UnsavedMeeting } from "../../unsaved-meetings/index.ts"
import type { ActiveRecording } from "../ActiveRecording.ts"
import type { RecordingHost } from "../RecordingHost.ts"

/** How a recording was stopped. */
export interface RecordingStop {
  /**
   * Only `max_duration_reached` sets the final status by itself. With other values, null among
   * them, the end of the live stream decides.
   */
  readonly reason: string | null
  readonly durationMs: number
  readonly stoppedAtMs: number
  readonly micMissingMs: number
  readonly systemMissingMs: number
}

type FinishedFiles = Awaited<ReturnType<RecordingArtifactSession["finalize"]>>

/** Waits for the last words and the sound files of a recording that has stopped, and leaves all of it to the saver. */
export async function finishRecording(
  { diagnostics, store, saver }: Pick<RecordingHost, "diagnostics" | "saver" | "store">,
  recording: ActiveRecording,
  { onLastWords, ...stop }: RecordingStop & { readonly onLastWords: () => void }
): Promise<RecordingStatus> {
  const { meetingId, recordingArtifactSession } = recording
  // Started but not awaited yet, so that the encoder works while the stream delivers its last
  // words. Without an artifact session this is undefined, and the list of files is empty below.
  const finishing = recordingArtifactSession?.finalize()
  const end = await endLiveStream(recording)
  // Called as soon as the stream has ended, so the caller needn't wait for the sound files to hear
  // of it.
  onLastWords()
  const files = (await finishing) ?? []
  const status = toRecordingStatus(stop.reason, end)
  await store.changeUnsavedMeeting(meetingId, ({ isCutShortByCrash: _ended, ...meeting }) => ({
    // Its title may have been typed since the stop.
    ...recordFinalizedRecordingArtifacts(meeting, files),
    transcript: [...end.transcript],
    status
  }))
  // Comes after the awaited change, so that the transcript, the status and the file details are in
  // the record before the saver takes it over.
  saver.release(meetingId)
  finishDiagnosticsFromSegments(diagnostics, { meetingId, status, stop, end })
  return status
}

/**
 * Gives an empty transcript with the reason `live_stream_down` where the recording has no stream,
 * so that the steps after it need no case of their own.
 */
async function endLiveStream({ liveStream }: ActiveRecording): Promise<LiveStreamEnd> {
  const noStream = {
    transcript: [],
    isRateLimited: false,
    reason: "live_stream_down",
    diagnostics: null
  } as const
  return (await liveStream?.end()) ?? noStream
}

function toRecordingStatus(reason: string | null, { isRateLimited }: LiveStreamEnd) {
  // Checked first: a recording that ran to its maximum length keeps that status even if its stream
  // was rate limited.
  if (reason === "max_duration_reached") return reason
  return isRateLimited ? "rate_limited" : "success"
}

/** A file that the encoder has not finished stays named: the saver takes what there is of it. */
const recordFinalizedRecordingArtifacts = (
  meeting: UnsavedMeeting,
  files: FinishedFiles
): UnsavedMeeting => ({
  ...meeting,
  recordingArtifacts: meeting.recordingArtifacts.map((artifact) => {
    const file = files.find(({ channel }) => channel === artifact.channel)
    if (!file) return artifact
    const { endedAtSeconds, sizeBytes } = file
    return { ...artifact, finalized: { endedAtSeconds, sizeBytes } }
  })
})

/**
 * Closes the diagnostics with figures from the stop and from the stream. Without stream
 * diagnostics the summary is empty, and the gaps and the finalization time are reported as null,
 * not as zero.
 */
function finishDiagnosticsFromSegments(
  diagnostics: RecordingHost["diagnostics"],
  {
    meetingId,
    status,
    stop: { durationMs, stoppedAtMs, micMissingMs, systemMissingMs },
    end
  }: {
    readonly meetingId: string
    readonly status: RecordingStatus
    readonly stop: RecordingStop
    readonly end: LiveStreamEnd
  }
): void {
  const { segmentSummary = {}, finalizationDurationMs = null } = end.diagnostics ?? {}
  // The summary can hold values of other kinds under a name, so whatever isn't a number counts as
  // unknown.
  const readGap = (name: string): number | null => {
    const gap = segmentSummary[name]
    return typeof gap === "number" ? gap : null
  }
  // Whole seconds, rounded down: 61,999 ms are reported as 61.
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
    micMissingMs,
    systemMissingMs
  })
}
