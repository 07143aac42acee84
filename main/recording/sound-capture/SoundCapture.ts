import type { DesktopAudioChannel } from "#shared/records/meetings/audioChannels.ts"

/** How a recording hears of its sources. None of it ends the recording. */
export interface CaptureCallbacks {
  readonly onMicLost: (error: Error) => void
  readonly onMicBack: () => void
  readonly onSystemError: (error: Error) => void
  /** What the speakers play, with the time of its arrival by the clock of `performance`. */
  readonly onDataChunk: (chunk: Uint8Array, timestamp: number) => void
}

/** Takes the frames of both sides: each `FRAME_DURATION_MS` long, one after the other without a gap. */
export type AudioConsumer = (channel: DesktopAudioChannel, frame: Uint8Array) => void

export interface CaptureResult {
  /** Whether the others are heard, and not the microphone alone. */
  readonly systemAudioAvailable: boolean
  readonly lastDataTimestamp: number
}

/** Both sides of a meeting, wherever their sound comes from. */
export interface SoundCapture {
  /** Begins, or goes on after a pause. Null when there is no microphone. */
  readonly resumeCapture: (
    callbacks: CaptureCallbacks,
    onAudioChunk: AudioConsumer
  ) => Promise<CaptureResult | null>
  /** After the others' sound was lost. */
  readonly restartCapture: () => Promise<CaptureResult | null>
  readonly stopCapture: () => Promise<void>
  /** For the level meter. */
  readonly getLastMicChunk: () => Uint8Array | null
}
