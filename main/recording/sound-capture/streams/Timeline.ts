import { BYTES_PER_SAMPLE, SAMPLES_PER_MS, toBytes, toSamples } from "./samples.ts"

/** What is further off its place than this was lost, or comes twice. */
const MAX_DRIFT_SAMPLES = 100 * SAMPLES_PER_MS
/** Where a stream stands is known better with each of its first pieces, and then for good. */
const SETTLING_PIECES = 20
const MAX_DRIFT_WHILE_SETTLING = 2 * SAMPLES_PER_MS
/** A clock that runs slow or fast is followed by a sample here and there, which nobody hears: this part of it a piece. */
const CORRECTED_SHARE = 1 / 1024

/** One side of a recording, without gaps: each piece of sound stands at the time at which it was heard. */
export class Timeline {
  readonly #emit: (pcm: Uint8Array) => void
  #startedAt = 0
  #position = 0
  /** Pieces that have followed one on the other. */
  #pieces = 0
  /** What is due of the next correction. */
  #owed = 0

  constructor(emit: (pcm: Uint8Array) => void) {
    this.#emit = emit
  }

  /** Samples so far. */
  get position(): number {
    return this.#position
  }

  begin(startedAt: number): void {
    this.#startedAt = startedAt
    this.#position = 0
    this.#pieces = 0
  }

  write(pcm: Uint8Array, capturedAt: number): void {
    const drift = this.#positionAt(capturedAt) - this.#position
    this.#pieces += 1
    if (Math.abs(drift) <= this.#getMaxDrift()) {
      this.#owed += drift * CORRECTED_SHARE
      const correction = Math.trunc(this.#owed)
      this.#owed -= correction
      this.#push(stretch(pcm, correction))
      return
    }
    this.fillTo(this.#position + drift)
    this.#push(drift < 0 ? pcm.subarray(-drift * BYTES_PER_SAMPLE) : pcm)
  }

  /** Silence, for as long as nothing was heard. */
  fillUntil(time: number): void {
    const position = this.#positionAt(time)
    if (position <= this.#position) return
    this.#pieces = 0
    this.fillTo(position)
  }

  fillTo(position: number): void {
    const missing = position - this.#position
    if (missing <= 0) return
    this.#push(new Uint8Array(missing * BYTES_PER_SAMPLE))
  }

  /** Nobody listened for a while, as if it had not been. */
  skip(ms: number): void {
    this.#startedAt += ms
  }

  #getMaxDrift(): number {
    if (this.#pieces === 1) return 0
    return this.#pieces <= SETTLING_PIECES ? MAX_DRIFT_WHILE_SETTLING : MAX_DRIFT_SAMPLES
  }

  #positionAt(time: number): number {
    return Math.round((time - this.#startedAt) * SAMPLES_PER_MS)
  }

  #push(pcm: Uint8Array): void {
    if (pcm.length === 0) return
    this.#position += Math.floor(pcm.length / BYTES_PER_SAMPLE)
    this.#emit(pcm)
  }
}

/** The same sound, a few samples longer or shorter. */
function stretch(pcm: Uint8Array, difference: number): Uint8Array {
  const samples = toSamples(pcm)
  const length = samples.length + difference
  if (difference === 0 || samples.length < 2 || length < 2) return pcm
  const step = (samples.length - 1) / (length - 1)
  const stretched = new Int16Array(length)
  for (let index = 0; index < length; index++) {
    const place = Math.min(index * step, samples.length - 1)
    const before = Math.floor(place)
    const sample = samples[before]!
    const next = samples[before + 1] ?? sample
    stretched[index] = Math.round(sample + (next - sample) * (place - before))
  }
  return toBytes(stretched)
}
