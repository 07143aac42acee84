import { decodePcm } from "./decodePcm.ts"
import type { AudioOutput, OpenAudioOutput } from "./openWorkletOutput.ts"

/** So much sound must be there before it begins. */
const START_AFTER_SEC = 0.4
/** Less than that ahead, at normal speed, and the sound is about to stop. */
export const STALL_MARGIN_SEC = 0.15
/** Reports of the output come in steps. */
const END_TOLERANCE_SEC = 0.05

export interface StreamingAudioPlayerOptions {
  /** Samples a second of the input. */
  readonly sampleRate: number
  readonly speed?: number
  readonly openOutput: OpenAudioOutput
  /** How far playback is, in seconds of the input. */
  readonly onPositionUpdate?: (inputTime: number) => void
  /** More sound has to come before playback can go on. */
  readonly onStalling?: () => void
  /** Enough has come. Playback goes on. */
  readonly onReady?: () => void
  /** Everything was played. */
  readonly onEnded?: () => void
  readonly onError?: (error: unknown) => void
}

export interface StreamingAudioPlayer {
  /** Takes the next bytes of the input: one channel, 16 bits a sample. They may end within a sample. */
  readonly append: (bytes: Uint8Array) => void
  /** Nothing more comes. Gives the duration of all that came, in seconds. */
  readonly finish: () => number
  readonly setPaused: (isPaused: boolean) => void
  readonly setSpeed: (speed: number) => void
  /** Silences it for good. */
  readonly stop: () => void
}

type Phase = "buffering" | "playing" | "draining" | "stopped"

/** Plays sound that is still arriving. */
export function createStreamingAudioPlayer({
  sampleRate,
  speed = 1,
  openOutput,
  ...owner
}: StreamingAudioPlayerOptions): StreamingAudioPlayer {
  let phase: Phase = "buffering"
  let paused = false
  let stalling = false
  let currentSpeed = speed
  /** The first byte of a sample whose second one has not come yet. */
  let remainder: Uint8Array = new Uint8Array(0)
  let allAudio = new Float32Array(0)
  let totalSamples = 0
  /** How many the output has. */
  let flushedSamples = 0
  let starting: Promise<void> | undefined
  let output: AudioOutput | undefined

  const isStopped = () => phase === "stopped"

  function teardown(isAtEnd = false): void {
    phase = "stopped"
    output?.close(isAtEnd)
    allAudio = new Float32Array(0)
  }

  function fail(error: unknown): void {
    if (isStopped()) return
    teardown()
    owner.onError?.(error instanceof Error ? error : new Error(String(error)))
  }

  function appendToAllAudio(samples: Float32Array): void {
    const needed = totalSamples + samples.length
    if (needed > allAudio.length) {
      const grown = new Float32Array(Math.max(needed, 2 * allAudio.length, sampleRate))
      grown.set(allAudio.subarray(0, totalSamples))
      allAudio = grown
    }
    allAudio.set(samples, totalSamples)
    totalSamples = needed
  }

  function flushToWorklet(): void {
    if (flushedSamples === totalSamples || !output) return
    output.play(allAudio.slice(flushedSamples, totalSamples))
    flushedSamples = totalSamples
  }

  function start(): Promise<void> {
    output = openOutput({ sampleRate, onInputTimeUpdate, onError: fail })
    output.setSpeed(currentSpeed)
    if (paused) output.setPaused(true)
    return output.start()
  }

  async function enterWhenStarted(next: "playing" | "draining"): Promise<void> {
    try {
      await (starting ??= start())
      if (isStopped()) return
      flushToWorklet()
      phase = next
    } catch (error) {
      fail(error)
    }
  }

  function onInputTimeUpdate(inputTime: number): void {
    if (isStopped()) return
    owner.onPositionUpdate?.(inputTime)
    const flushedEndTimeSec = flushedSamples / sampleRate
    if (flushedEndTimeSec === 0) return
    if (phase === "draining" && inputTime >= flushedEndTimeSec - END_TOLERANCE_SEC) {
      teardown(true)
      owner.onEnded?.()
    }
    if (phase !== "playing" || paused) return
    const isClose = inputTime >= flushedEndTimeSec - STALL_MARGIN_SEC * currentSpeed
    if (isClose === stalling) return
    stalling = isClose
    if (isClose) owner.onStalling?.()
    else owner.onReady?.()
  }

  return {
    append(bytes) {
      if (isStopped() || phase === "draining") return
      const decoded = decodePcm(remainder, bytes)
      remainder = decoded.remainder
      appendToAllAudio(decoded.samples)
      if (phase === "playing") flushToWorklet()
      if (starting || totalSamples < START_AFTER_SEC * sampleRate) return
      void enterWhenStarted("playing")
    },

    finish() {
      const duration = totalSamples / sampleRate
      if (isStopped() || phase === "draining") return duration
      remainder = new Uint8Array(0)
      if (totalSamples === 0) {
        fail(new Error("No audio data received"))
        return 0
      }
      if (phase === "buffering") {
        void enterWhenStarted("draining")
        flushToWorklet()
      } else {
        flushToWorklet()
        phase = "draining"
      }
      return duration
    },

    setPaused(isPaused) {
      paused = isPaused
      output?.setPaused(isPaused)
    },

    setSpeed(speed) {
      currentSpeed = speed
      output?.setSpeed(speed)
    },

    stop() {
      if (!isStopped()) teardown()
    }
  }
}
