import type { LiveStreamState, PillState, RecorderState } from "#shared/desktop/recording/states.ts"

const endings: ReadonlySet<RecorderState> = new Set(["success", "max_duration_reached"])

/** What the small window shows of a recording. A side that was never heard matters more than how it ended. */
export const toPillState = (state: RecorderState, isAudioMissing = false): PillState =>
  isAudioMissing && endings.has(state) ? "audio_missing" : state

/** Null where the recording has ended. */
export function toRecordingPillState({ status }: LiveStreamState): PillState | null {
  switch (status) {
    // The first connection takes a moment, and the recording runs.
    case "connecting":
    case "connected":
      return "recording"
    case "reconnecting":
      return "reconnecting"
    case "unavailable":
      return "live_transcript_unavailable"
    case "ended":
    default:
      return null
  }
}

/** Why a chunk of sound was not sent. Null when it was. */
export function getLiveStreamDropReason(
  state: LiveStreamState | null
): "live_stream_connecting" | "live_stream_down" | null {
  if (state?.status === "connected") return null
  const isFirst =
    state?.status === "connecting" ||
    (state?.status === "unavailable" && state.outageStartedAtMs === null)
  return isFirst ? "live_stream_connecting" : "live_stream_down"
}
