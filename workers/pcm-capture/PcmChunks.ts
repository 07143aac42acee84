/** Turns samples from -1 to 1 into chunks of 16 bits each. Samples that fill no chunk wait for more. */
export class PcmChunks {
  readonly #post: (chunk: ArrayBuffer) => void
  #chunk: Int16Array<ArrayBuffer>
  #written = 0

  /** What is posted is given away. */
  constructor(chunkFrames: number, post: (chunk: ArrayBuffer) => void) {
    this.#chunk = new Int16Array(chunkFrames)
    this.#post = post
  }

  add(samples: Float32Array): void {
    for (const sample of samples) {
      const limited = Math.max(-1, Math.min(1, sample))
      this.#chunk[this.#written] = limited * (limited < 0 ? 0x8000 : 0x7fff)
      this.#written += 1
      if (this.#written < this.#chunk.length) continue
      const { buffer, length } = this.#chunk
      this.#post(buffer)
      this.#chunk = new Int16Array(length)
      this.#written = 0
    }
  }
}
