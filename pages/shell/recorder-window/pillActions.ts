import type { RecorderAction } from "#shared/desktop/recording/recorderAPI.ts"
import type { PillState } from "#shared/desktop/recording/states.ts"
import type { PillView } from "./PillStore.ts"

const whileRecording: readonly RecorderAction[] = ["pause", "stop"]
const atTheEnd: readonly RecorderAction[] = ["close"]

/** The buttons of each state, in their order. Questions have their own. */
export const pillActions: Readonly<Partial<Record<PillState, readonly RecorderAction[]>>> = {
  recording: whileRecording,
  reconnecting: whileRecording,
  live_transcript_unavailable: whileRecording,
  paused: ["resume", "stop"],
  success: atTheEnd,
  audio_missing: atTheEnd,
  max_duration_reached: atTheEnd,
  rate_limited: atTheEnd,
  error: atTheEnd
}

/** Whether there is a meeting that a click on the ground can open. */
export const isSurfaceClickable = (state: PillState | null): boolean =>
  state !== null && (pillActions[state]?.includes("stop") ?? false)

/** Whether the app listens at this moment. */
export const isListening = (state: PillState | null): boolean =>
  state !== null && (pillActions[state]?.includes("pause") ?? false)

/** People have to know from the start when only they are heard. */
export const getStateName = (
  state: Exclude<PillState, "prompt">,
  { systemLevels }: Pick<PillView, "systemLevels">
) => (state === "recording" && systemLevels === null ? "recording_alone" : state)

/** Whether the time of the recording says something. */
export const hasDuration = isSurfaceClickable
