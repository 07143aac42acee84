/*
 * Hands out packed data bit by bit, loading a byte only when the previous one is used up and
 * throwing when none is left.
 */
import { EotDecodeError } from "./EotDecodeError.ts"

/** Bits from the highest of each byte to the lowest. */
export class BitReader {
  readonly #bytes: Uint8Array
  #next = 0
  #current = 0
  #left = 0

  constructor(bytes: Uint8Array) {
    this.#bytes = bytes
  }

  readBit(): number {
    if (this.#left === 0) {
      if (this.#next >= this.#bytes.length) {
        throw new EotDecodeError("The LZCOMP data ends early.")
      }
      this.#current = this.#bytes[this.#next++]!
      this.#left = 8
    }
    this.#left--
    return (this.#current >> this.#left) & 1
  }

  readBits(count: number): number {
    let value = 0
    // Earlier bits weigh more: 1, 0, 1 makes 1, then 2, then 5.
    for (let i = 0; i < count; i++) value = value * 2 + this.readBit()
    return value
  }
}
