import { spawn, type ChildProcess } from "node:child_process"
import type { AudioRecord } from "#shared/desktop/recording/audioHelper.ts"
import { FRAME_DURATION_MS, SAMPLE_RATE } from "#shared/records/meetings/audioChannels.ts"
import { monotonicNow } from "../monotonicNow.ts"
import { BYTES_PER_SAMPLE, SAMPLES_PER_MS } from "../streams/samples.ts"
import { SourceClock } from "../streams/SourceClock.ts"
import { env } from "./pactl.ts"

/** Twice in each frame, so that the first one is there soon. */
const LATENCY_MS = FRAME_DURATION_MS / 2

/** One side of the meeting, as the sound server's own recorder hears it. */
export class ListenedSource {
  readonly stream: AudioRecord["stream"]
  readonly #onSound: () => void
  readonly #onEnd: () => void
  #child: ChildProcess | null = null
  #clock = new SourceClock()
  #pieces: { readonly pcm: Buffer; readonly capturedAt: number }[] = []
  #rest: Buffer = Buffer.alloc(0)
  /** While it isn't known what is heard, all that was heard from this moment on waits here. */
  heldSince: number | null = null
  #isMuted = false

  constructor(
    stream: AudioRecord["stream"],
    { onSound, onEnd }: { readonly onSound: () => void; readonly onEnd: () => void }
  ) {
    this.stream = stream
    this.#onSound = onSound
    this.#onEnd = onEnd
  }

  get processId(): number | null {
    return this.#child?.pid ?? null
  }

  /** What has not been taken yet. */
  get waitingMs(): number {
    const bytes = this.#pieces.reduce((sum, { pcm }) => sum + pcm.length, 0)
    return bytes / BYTES_PER_SAMPLE / SAMPLES_PER_MS
  }

  open(sourceName: string): void {
    this.close()
    this.#isMuted = false
    this.#clock = new SourceClock()
    this.#rest = Buffer.alloc(0)
    const format = ["--raw", "--format=s16le", `--rate=${SAMPLE_RATE}`, "--channels=1"]
    const child = spawn(
      "parec",
      [...format, `--latency-msec=${LATENCY_MS}`, `--device=${sourceName}`],
      // In a group of its own, the keys that end a program in a terminal don't reach it.
      { env, detached: true, stdio: ["ignore", "pipe", "ignore"] }
    )
    this.#child = child
    child.stdout.on("data", (piece: Buffer) => this.#hear(child, piece))
    child.on("error", () => this.#end(child))
    child.on("close", () => this.#end(child))
  }

  /** All that was heard since the last time. */
  take(): AudioRecord | null {
    const { heldSince } = this
    // A piece may be dated before the one that it follows: the clock learns from each.
    const held = this.#pieces.findIndex(
      ({ capturedAt }) => heldSince !== null && capturedAt >= heldSince
    )
    const known = this.#pieces.splice(0, held === -1 ? this.#pieces.length : held)
    const [first] = known
    if (!first) return null
    const pcm = Buffer.concat(known.map((piece) => piece.pcm))
    return { stream: this.stream, capturedAt: first.capturedAt, pcm }
  }

  /** It hears what it shouldn't, and has done so for a moment. */
  set isMuted(isMuted: boolean) {
    this.#isMuted = isMuted
    if (isMuted) this.#pieces = []
  }

  close(): void {
    const child = this.#child
    this.#child = null
    child?.kill()
  }

  #hear(child: ChildProcess, piece: Buffer): void {
    if (this.#child !== child) return
    const bytes = this.#rest.length > 0 ? Buffer.concat([this.#rest, piece]) : piece
    const length = bytes.length - (bytes.length % BYTES_PER_SAMPLE)
    this.#rest = bytes.subarray(length)
    if (length === 0 || this.#isMuted) return
    const capturedAt = this.#clock.date(length / BYTES_PER_SAMPLE, monotonicNow())
    this.#pieces.push({ pcm: bytes.subarray(0, length), capturedAt })
    this.#onSound()
  }

  #end(child: ChildProcess): void {
    if (this.#child !== child) return
    this.#child = null
    this.#onEnd()
  }
}
