import {
  DESKTOP_AUDIO_CHANNELS,
  FRAME_DURATION_MS,
  type DesktopAudioChannel
} from "#shared/records/meetings/audioChannels.ts"
import { trackUnsafe } from "../../base/telemetry/index.ts"

const DELTA_LATENCY_FLUSH_INTERVAL_MS = 60_000
const DELTA_LATENCY_SUMMARY_EVENT = "meeting.transcription.delta_latency"

/** How long words take from the mouth to the transcript, told once a minute. */
export class DeltaLatencies {
  /** In milliseconds, since the last summary. */
  readonly #deltaLatencyBuffers: Record<DesktopAudioChannel, number[]> = {
    audio_in: [],
    audio_out: []
  }
  /** The chunk that was sent last, and when. Chunks leave at the pace at which they are heard. */
  readonly #lastSent = new Map<DesktopAudioChannel, { sequenceNumber: number; atMs: number }>()
  #timer: NodeJS.Timeout | undefined

  start(): void {
    this.stop()
    this.#timer = setInterval(
      () => this.#flushDeltaLatencySummary(),
      DELTA_LATENCY_FLUSH_INTERVAL_MS
    )
  }

  stop(): void {
    clearInterval(this.#timer)
  }

  noteSent(channel: DesktopAudioChannel, sequenceNumber: number): void {
    this.#lastSent.set(channel, { sequenceNumber, atMs: performance.now() })
  }

  /** Words that end so many seconds after the beginning have arrived. */
  noteHeard(channel: DesktopAudioChannel, endSeconds: number): void {
    const lastSent = this.#lastSent.get(channel)
    if (!lastSent) return
    const soundEndMs = (lastSent.sequenceNumber + 1) * FRAME_DURATION_MS
    const latencyMs = performance.now() - lastSent.atMs + soundEndMs - endSeconds * 1000
    this.#deltaLatencyBuffers[channel].push(Math.max(0, latencyMs))
  }

  #flushDeltaLatencySummary(): void {
    for (const channel of DESKTOP_AUDIO_CHANNELS) {
      const latencies = this.#deltaLatencyBuffers[channel].toSorted((a, b) => a - b)
      this.#deltaLatencyBuffers[channel] = []
      if (latencies.length === 0) continue
      const percentile = (share: number) =>
        latencies[Math.ceil(share * latencies.length) - 1]! / 1000
      trackUnsafe(DELTA_LATENCY_SUMMARY_EVENT, {
        channel,
        count: latencies.length,
        p50_seconds: percentile(0.5),
        p95_seconds: percentile(0.95),
        max_seconds: percentile(1),
        window_seconds: DELTA_LATENCY_FLUSH_INTERVAL_MS / 1000
      })
    }
  }
}
