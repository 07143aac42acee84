/** The last of a long stream of bytes. Positions count from its very first byte. */
export class LastBytes {
  readonly #size: number
  /** Grows until it has its size: most programs say little. */
  #ring = Buffer.allocUnsafe(4_096)
  #end = 0

  constructor(size: number) {
    this.#size = size
  }

  /** Of the first byte that is still there. */
  get start(): number {
    return Math.max(0, this.#end - this.#size)
  }

  get end(): number {
    return this.#end
  }

  write(bytes: Buffer): void {
    this.#grow(this.#end + bytes.length)
    const { length: size } = this.#ring
    const from = Math.max(0, bytes.length - size)
    const at = (this.#end + from) % size
    const copied = bytes.copy(this.#ring, at, from)
    bytes.copy(this.#ring, 0, from + copied)
    this.#end += bytes.length
  }

  /** Both positions must lie between `start` and `end`. */
  slice(from: number, to: number): Buffer {
    const { length: size } = this.#ring
    const at = from % size
    const first = this.#ring.subarray(at, Math.min(size, at + to - from))
    return Buffer.concat([first, this.#ring.subarray(0, to - from - first.length)])
  }

  #grow(needed: number): void {
    const { length } = this.#ring
    if (needed <= length || length === this.#size) return
    this.#ring = Buffer.concat([this.#ring], Math.min(Math.max(needed, length * 2), this.#size))
  }
}
