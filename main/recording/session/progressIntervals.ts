import { RECORDING_FLOW } from "./recordingConstants.ts"
import type { RecordingHost } from "./RecordingHost.ts"

/** Tells for how long something is recorded that began at `startTime`, by the clock of `performance`. */
export const createDurationInterval = (
  { showDuration, tell }: Pick<RecordingHost, "showDuration" | "tell">,
  startTime: number
): NodeJS.Timeout =>
  setInterval(() => {
    const seconds = Math.floor((performance.now() - startTime) / 1000)
    showDuration(seconds)
    tell({ _tag: "DurationChanged", seconds })
  }, RECORDING_FLOW.DURATION_INTERVAL_MS)

/** Shows how loud both sides are. `getLastSystemChunk` gives null while nobody can hear the others. */
export const createAudioLevelsInterval = (
  { capture, showLevels }: Pick<RecordingHost, "capture" | "showLevels">,
  getLastSystemChunk: () => Uint8Array | null
): NodeJS.Timeout =>
  setInterval(
    () => showLevels(capture.getLastMicChunk(), getLastSystemChunk()),
    RECORDING_FLOW.AUDIO_LEVELS_INTERVAL_MS
  )
