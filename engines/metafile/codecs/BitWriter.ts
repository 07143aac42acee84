/** Writes bits, most significant first, with the zero that JPEG wants after each byte of ones. */
export class BitWriter {
  #bytes = new Uint8Array(4096)
  #length = 0
  #held = 0
  #count = 0

  /** Appends a byte as it is. */
  byte(b: number): void {
    if (this.#length === this.#bytes.length) {
      const larger = new Uint8Array(this.#length * 2)
      larger.set(this.#bytes)
      this.#bytes = larger
    }
    this.#bytes[this.#length++] = b
  }

  /** Appends the low `size` bits of a value, 16 at most. */
  bits(value: number, size: number): void {
    this.#held = (this.#held << size) | (value & ((1 << size) - 1))
    this.#count += size
    while (this.#count >= 8) {
      this.#count -= 8
      this.#coded((this.#held >> this.#count) & 255)
    }
    this.#held &= (1 << this.#count) - 1
  }

  /** All bytes so far; ones fill the last. */
  finish(): Uint8Array {
    if (this.#count > 0) this.bits(0xff, 8 - this.#count)
    return this.#bytes.subarray(0, this.#length)
  }

  #coded(b: number): void {
    this.byte(b)
    if (b === 0xff) this.byte(0)
  }
}
