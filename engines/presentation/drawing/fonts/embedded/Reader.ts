/*
 * Steps through a byte array with a single position that all reads share. Each read gets its
 * offset from #advance, which checks the bounds before it moves on, and numbers of two bytes have
 * the high one first.
 */
import { viewOf } from "../files/fontTables.ts"
import { EotDecodeError } from "./EotDecodeError.ts"

/** Reads glyph data from front to back, never past its end. */
export class Reader {
  readonly #bytes: Uint8Array
  readonly #view: DataView
  #position = 0

  constructor(bytes: Uint8Array) {
    this.#bytes = bytes
    this.#view = viewOf(bytes)
  }

  uint8(): number {
    return this.#bytes[this.#advance(1)]!
  }

  uint16(): number {
    return this.#view.getUint16(this.#advance(2))
  }

  int16(): number {
    return this.#view.getInt16(this.#advance(2))
  }

  /** Small numbers take one byte. */
  uint255(): number {
    const first = this.uint8()
    if (first < 253) return first
    if (first === 253) return this.uint16()
    // After 255 the next byte counts from 253, after 254 from 506: 254 and 10 make 516.
    return this.uint8() + (first === 255 ? 253 : 506)
  }

  take(length: number): Uint8Array {
    const start = this.#advance(length)
    // This shares memory with the input.
    return this.#bytes.subarray(start, start + length)
  }

  #advance(length: number): number {
    const start = this.#position
    if (start + length > this.#bytes.length) {
      throw new EotDecodeError("A glyph runs past the end of the glyph data.")
    }
    this.#position += length
    return start
  }
}
