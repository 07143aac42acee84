import { SampleQueue } from "./SampleQueue.ts"

// In samples of speech at 24,000 a second: 10, 30 and 5 ms.
const OVERLAP = 240
const FRAME = 720
const SEARCH = 120
const HOP = FRAME - OVERLAP

/**
 * Plays speech faster or slower in its own pitch:
 *
 *     input   |--frame--|   skipped   |--frame--|
 *     output  |--frame-\/-frame--|
 *
 * It takes short frames of the input at a distance that depends on the speed, and lays them over each
 * other where their waves fit best.
 */
export class SpeechPlayback {
  speed = 1
  readonly #queue = new SampleQueue()
  readonly #window = new Float32Array(FRAME + 2 * SEARCH)
  /** The end of the last frame, which the next one is laid over. */
  readonly #tail = new Float32Array(OVERLAP)
  #hasTail = false
  readonly #made = new Float32Array(HOP)
  #madeStart = HOP
  #fraction = 0
  #played = 0

  /** Of the input, in samples. */
  get played(): number {
    return this.#played
  }

  add(samples: Float32Array): void {
    this.#queue.add(samples)
  }

  /** Fills the output, with silence where nothing is left to play. */
  read(output: Float32Array): void {
    let written = 0
    while (written < output.length) {
      const rest = output.subarray(written)
      const made = this.#made.subarray(this.#madeStart, this.#madeStart + rest.length)
      rest.set(made)
      this.#madeStart += made.length
      written += made.length
      if (made.length > 0) continue
      if (this.speed !== 1 && this.#queue.length >= this.#window.length) this.#makeFrame()
      else if (this.#hasTail) this.#leaveFrames()
      else {
        const copied = this.#queue.peek(rest)
        this.#skip(copied)
        rest.fill(0, copied)
        return
      }
    }
  }

  #makeFrame(): void {
    this.#queue.peek(this.#window)
    const start = this.#hasTail ? this.#findFit() : 0
    const frame = this.#window.subarray(start, start + FRAME)
    this.#made.set(frame.subarray(0, HOP))
    if (this.#hasTail) this.#fade(frame)
    this.#tail.set(frame.subarray(HOP))
    this.#hasTail = true
    this.#madeStart = 0
    const distance = HOP * this.speed + this.#fraction
    this.#fraction = distance % 1
    this.#skip(Math.floor(distance))
  }

  /** The rest, and speech at its own speed, is played as it is. */
  #leaveFrames(): void {
    const next = new Float32Array(OVERLAP)
    this.#skip(this.#queue.peek(next))
    this.#madeStart = HOP - OVERLAP
    this.#made.set(next, this.#madeStart)
    this.#fade(next, this.#madeStart)
    this.#hasTail = false
  }

  /** From the last frame into the next one. */
  #fade(next: Float32Array, at = 0): void {
    for (let index = 0; index < OVERLAP; index++) {
      const share = index / OVERLAP
      this.#made[at + index] = this.#tail[index]! * (1 - share) + next[index]! * share
    }
  }

  /** Where the window goes on most like the last frame. */
  #findFit(): number {
    let best = 0
    let bestFit = -Infinity
    for (let start = 0; start < 2 * SEARCH; start += 2) {
      let product = 0
      let energy = 1e-9
      for (let index = 0; index < OVERLAP; index += 2) {
        const sample = this.#window[start + index]!
        product += sample * this.#tail[index]!
        energy += sample * sample
      }
      const fit = product / Math.sqrt(energy)
      if (fit > bestFit) {
        bestFit = fit
        best = start
      }
    }
    return best
  }

  #skip(count: number): void {
    this.#played += Math.min(count, this.#queue.length)
    this.#queue.skip(count)
  }
}
