/** Samples that wait, in the pieces in which they came. */
export class SampleQueue {
  readonly #pieces: Float32Array[] = []
  /** In the first piece. */
  #offset = 0
  #length = 0

  get length(): number {
    return this.#length
  }

  add(samples: Float32Array): void {
    this.#pieces.push(samples)
    this.#length += samples.length
  }

  /** Copies the next samples without taking them, and says how many there were. */
  peek(target: Float32Array): number {
    let copied = 0
    let offset = this.#offset
    for (const piece of this.#pieces) {
      if (copied === target.length) break
      const part = piece.subarray(offset, offset + target.length - copied)
      target.set(part, copied)
      copied += part.length
      offset = 0
    }
    return copied
  }

  skip(count: number): void {
    this.#length -= Math.min(count, this.#length)
    this.#offset += count
    while (this.#pieces[0] && this.#offset >= this.#pieces[0].length) {
      this.#offset -= this.#pieces.shift()!.length
    }
    if (this.#pieces.length === 0) this.#offset = 0
  }
}
