import { FRAME_SAMPLES, type DesktopAudioChannel } from "#shared/records/meetings/audioChannels.ts"
import { EchoCheck } from "../echo/EchoCheck.ts"
import { monotonicNow } from "../monotonicNow.ts"
import type { AudioConsumer } from "../SoundCapture.ts"
import type { AudioSource, CaptureSources } from "../sources/CaptureSources.ts"
import { createPcmFramer } from "./createPcmFramer.ts"
import { BYTES_PER_SAMPLE } from "./samples.ts"
import { SourceClock } from "./SourceClock.ts"
import { Timeline } from "./Timeline.ts"

/** A side that is so far behind is missing. Longer than a busy machine holds sound up, or a microphone needs to open. */
const MISSING_PAD_MS = 4500
const PAD_INTERVAL_MS = 500
/** What was heard longer ago is no level to show. */
const LATEST_MS = 500
/** When the app itself stood still for so long, the machine may have slept. */
const ASLEEP_MS = 10_000
/** What was heard so long after the beginning of that, and before its end, was heard by a machine that was awake. */
const FALLING_ASLEEP_MS = 1000

type Sources = Pick<
  CaptureSources,
  | "start"
  | "stop"
  | "acceptRendererMic"
  | "acceptRendererChunk"
  | "getMicSource"
  | "getSystemSource"
  | "setMicDeviceName"
  | "restartNative"
>

export interface StreamCallbacks {
  readonly onFrame: AudioConsumer
  /** What the speakers play, as it arrives. */
  readonly onSystemChunk: (chunk: Uint8Array) => void
  readonly onSystemError: (error: Error) => void
}

/**
 * Makes two steady streams of whatever the sources deliver. All sound has a time, and both sides count from the same
 * moment, so neither falls behind the other: what is missing is silence.
 */
export class AudioStreams {
  readonly #sources: Sources
  readonly #now: () => number
  #callbacks: StreamCallbacks | null = null
  #startedAt: number | null = null
  #paddedAt = 0
  /** Until it is known whether the machine slept. */
  #standstill: { readonly since: number; readonly until: number } | null = null
  #padding: NodeJS.Timeout | undefined
  #micClock = new SourceClock()
  #systemClock = new SourceClock()
  #lastMicChunk: Uint8Array | null = null
  #lastMicAt = 0
  readonly #emit =
    (channel: DesktopAudioChannel) =>
    (frame: Uint8Array): void =>
      this.#callbacks?.onFrame(channel, frame)
  readonly #echoCancellation = new EchoCheck(FRAME_SAMPLES, this.#emit("audio_in"))
  readonly #micFramer = createPcmFramer(FRAME_SAMPLES, (frame) => {
    if (this.#isChromiumCancellingEcho()) this.#emit("audio_in")(frame)
    else this.#echoCancellation.pushMic(frame)
  })
  readonly #systemOutFramer = createPcmFramer(FRAME_SAMPLES, (frame) => {
    this.#emit("audio_out")(frame)
    if (!this.#isChromiumCancellingEcho()) this.#echoCancellation.pushSystem(frame)
  })
  readonly #micTimeline = new Timeline((pcm) => this.#micFramer.push(pcm))
  readonly #systemTimeline = new Timeline((pcm) => this.#systemOutFramer.push(pcm))

  constructor(sources: Sources, now = monotonicNow) {
    this.#sources = sources
    this.#now = now
  }

  /** Resolves to where the speakers' sound comes from, or to null when it was stopped meanwhile. */
  async start(
    callbacks: StreamCallbacks,
    micDeviceName: string | null
  ): Promise<AudioSource | null> {
    this.resetStreams()
    this.#callbacks = callbacks
    this.#paddedAt = this.#now()
    clearInterval(this.#padding)
    this.#padding = setInterval(() => this.padMissing(), PAD_INTERVAL_MS)
    return await this.#sources.start(
      {
        onMicRecord: (pcm, capturedAt) => this.#acceptMic(pcm, capturedAt),
        onSystemRecord: (pcm, capturedAt) => this.#acceptSystem(pcm, capturedAt),
        onSystemError: callbacks.onSystemError,
        onCaptureReset: () => this.resetStreams()
      },
      micDeviceName
    )
  }

  /** The last words before it are still taken, and both sides end together. */
  async stop(): Promise<void> {
    const callbacks = this.#callbacks
    clearInterval(this.#padding)
    await this.#sources.stop()
    // The next run has begun, and has forgotten this one.
    if (this.#callbacks !== callbacks) return
    const { position } = this.#micTimeline
    const length = Math.max(position, this.#systemTimeline.position)
    const end = Math.ceil(length / FRAME_SAMPLES) * FRAME_SAMPLES
    this.#systemTimeline.fillTo(end)
    this.#micTimeline.fillTo(end)
    this.#echoCancellation.finish()
    this.#callbacks = null
    this.#lastMicChunk = null
  }

  pushRendererMic(chunk: Uint8Array): void {
    if (!this.#callbacks || !this.#sources.acceptRendererMic()) return
    this.#acceptMic(chunk, this.#micClock.date(countSamples(chunk), this.#now()))
  }

  pushRendererSystem(chunk: Uint8Array): void {
    if (!this.#callbacks || !this.#sources.acceptRendererChunk(chunk)) return
    this.#acceptSystem(chunk, this.#systemClock.date(countSamples(chunk), this.#now()))
  }

  /** The recorder window has opened another microphone, or the same one again. */
  startMicStream(): void {
    this.#micClock = new SourceClock()
  }

  startSystemStream(): void {
    this.#systemClock = new SourceClock()
  }

  resetStreams(): void {
    this.#startedAt = null
    this.#standstill = null
    this.#micClock = new SourceClock()
    this.#systemClock = new SourceClock()
    this.#micFramer.reset()
    this.#systemOutFramer.reset()
    this.#echoCancellation.reset()
    this.#lastMicChunk = null
  }

  getMicSource(): AudioSource {
    return this.#sources.getMicSource()
  }

  getSystemSource(): AudioSource | null {
    return this.#sources.getSystemSource()
  }

  async setMicDeviceName(name: string | null): Promise<void> {
    await this.#sources.setMicDeviceName(name)
  }

  /** On "renderer", the recorder window has to open the speakers' sound again. */
  async restartSystem(): Promise<AudioSource> {
    return this.getMicSource() === "native" ? await this.#sources.restartNative() : "renderer"
  }

  /** For the level meter. Null while the microphone isn't heard. */
  getLastMicChunk(): Uint8Array | null {
    return this.#now() - this.#lastMicAt < LATEST_MS ? this.#lastMicChunk : null
  }

  /** A side that is missing holds nothing up. */
  padMissing(): void {
    const now = this.#now()
    const elapsedMs = now - this.#paddedAt
    this.#paddedAt = now
    if (this.#startedAt === null) return
    if (elapsedMs > ASLEEP_MS) {
      // A machine may fall asleep again before anything was heard.
      this.#standstill = { since: this.#standstill?.since ?? now - elapsedMs, until: now }
      // They go on counting where they were.
      this.#micClock = new SourceClock()
      this.#systemClock = new SourceClock()
    }
    // After this process was held up, the sound of that time is still on its way.
    if (this.#standstill || elapsedMs > 2 * PAD_INTERVAL_MS) return
    this.#systemTimeline.fillUntil(now - MISSING_PAD_MS)
    this.#micTimeline.fillUntil(now - MISSING_PAD_MS)
  }

  #acceptMic(pcm: Uint8Array, capturedAt: number): void {
    this.#lastMicChunk = pcm
    this.#lastMicAt = this.#now()
    this.#begin(capturedAt)
    this.#judgeStandstill(capturedAt)
    this.#micTimeline.write(pcm, capturedAt)
  }

  #acceptSystem(pcm: Uint8Array, capturedAt: number): void {
    this.#callbacks?.onSystemChunk(pcm)
    this.#begin(capturedAt)
    this.#judgeStandstill(capturedAt)
    this.#systemTimeline.write(pcm, capturedAt)
  }

  /** A machine that slept heard nothing, and the recording goes on as if that time had not been. */
  #judgeStandstill(capturedAt: number): void {
    const { since, until } = this.#standstill ?? {}
    if (!since || !until || capturedAt < since + FALLING_ASLEEP_MS) return
    this.#standstill = null
    if (capturedAt < until - FALLING_ASLEEP_MS) return
    this.#micTimeline.skip(until - since)
    this.#systemTimeline.skip(until - since)
  }

  /** The microphone of a page has been through that already. */
  #isChromiumCancellingEcho(): boolean {
    return this.getMicSource() === "renderer"
  }

  /** Both sides begin with the first sound of either. */
  #begin(capturedAt: number): void {
    if (this.#startedAt !== null) return
    this.#startedAt = capturedAt
    this.#micTimeline.begin(capturedAt)
    this.#systemTimeline.begin(capturedAt)
  }
}

const countSamples = (chunk: Uint8Array): number => Math.floor(chunk.length / BYTES_PER_SAMPLE)
