export type AudioLossSource = "microphone" | "system_audio"

export interface AudioLossTotals {
  readonly micMissingMs: number
  readonly systemMissingMs: number
}

/** For how long a side could not be heard. Pauses don't count. */
export class AudioLoss {
  /** Since when sound has come without a pause. */
  recordingSinceMs: number
  readonly #onLoss: (source: AudioLossSource, durationMs: number) => void
  readonly #totals = { microphone: 0, system_audio: 0 }
  readonly #missingSinceMs: Record<AudioLossSource, number | null> = {
    microphone: null,
    system_audio: null
  }

  constructor(nowMs: number, onLoss: (source: AudioLossSource, durationMs: number) => void) {
    this.recordingSinceMs = nowMs
    this.#onLoss = onLoss
  }

  isMissing(source: AudioLossSource): boolean {
    return this.#missingSinceMs[source] !== null
  }

  /** The first word of it counts. */
  noteMissing(source: AudioLossSource, sinceMs: number): void {
    this.#missingSinceMs[source] ??= sinceMs
  }

  noteBack(source: AudioLossSource, nowMs: number): void {
    const sinceMs = this.#missingSinceMs[source]
    if (sinceMs === null) return
    this.#missingSinceMs[source] = null
    const durationMs = Math.max(0, nowMs - Math.max(sinceMs, this.recordingSinceMs))
    this.#totals[source] += durationMs
    this.#onLoss(source, durationMs)
  }

  /** Nothing is recorded any more, for now or for good. */
  closeAudioLoss(nowMs: number): AudioLossTotals {
    this.noteBack("microphone", nowMs)
    this.noteBack("system_audio", nowMs)
    const { microphone, system_audio } = this.#totals
    return { micMissingMs: microphone, systemMissingMs: system_audio }
  }
}
