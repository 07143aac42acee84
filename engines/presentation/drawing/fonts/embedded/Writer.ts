/*
 * Collects output in a buffer that is usually larger than what it holds; length marks where the
 * written part ends and the next byte goes.
 */
import type { Reader } from "./Reader.ts"

const SMALLEST = 64

/** A row of bytes that grows. */
export class Writer {
  #bytes: Uint8Array
  length = 0

  constructor(capacity: number) {
    this.#bytes = new Uint8Array(Math.max(SMALLEST, capacity))
  }

  uint8(value: number): void {
    this.#makeRoom(1)
    this.#bytes[this.length++] = value
  }

  uint16(value: number): void {
    this.uint8(value >> 8)
    // The array keeps only the low eight bits, so 0x1234 is stored as 0x12, 0x34.
    this.uint8(value)
  }

  int16(value: number): void {
    this.uint16(value & 0xffff)
  }

  copy(reader: Reader, length: number): void {
    const bytes = reader.take(length)
    this.#makeRoom(length)
    this.#bytes.set(bytes, this.length)
    this.length += length
  }

  padTo4(): void {
    while (this.length % 4 > 0) this.uint8(0)
  }

  bytes(): Uint8Array {
    // A copy without the spare room, which later writes leave alone.
    return this.#bytes.slice(0, this.length)
  }

  #makeRoom(more: number): void {
    const needed = this.length + more
    if (needed <= this.#bytes.length) return
    // Doubling keeps many small writes from copying everything each time.
    const grown = new Uint8Array(Math.max(needed, this.#bytes.length * 2))
    grown.set(this.#bytes)
    this.#bytes = grown
  }
}
