import { SAMPLE_RATE } from "#shared/records/meetings/audioChannels.ts"

/** For so long the soonest arrival counts. */
const REMEMBERED_SECONDS = 10

/**
 * Tells when sound was heard that only bears the time of its arrival. Pieces come late, and never early: of the latest
 * ones, that which came soonest tells the time of all. So a busy machine shifts nothing, while a sound card whose second
 * isn't quite one, or that loses pieces, is followed.
 */
export class SourceClock {
  #samples = 0
  /** When the stream's first sample was heard, as the soonest piece of each second would have it. */
  readonly #starts: number[] = []

  /** The time of the first of `sampleCount` samples that have just arrived. */
  date(sampleCount: number, arrivedAt: number): number {
    const first = this.#samples
    this.#samples += sampleCount
    const start = arrivedAt - toMs(this.#samples)
    const isNextSecond = Math.floor(first / SAMPLE_RATE) < Math.floor(this.#samples / SAMPLE_RATE)
    if (isNextSecond || this.#starts.length === 0) this.#starts.push(start)
    else this.#starts.push(Math.min(start, this.#starts.pop()!))
    if (this.#starts.length > REMEMBERED_SECONDS) this.#starts.shift()
    return Math.min(...this.#starts) + toMs(first)
  }
}

const toMs = (samples: number): number => (samples * 1000) / SAMPLE_RATE
