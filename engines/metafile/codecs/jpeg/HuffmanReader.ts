/*
 * Turns the coded bytes of one scan into coefficients and writes them to their natural places in
 * the component's `coef`. `readBlock` picks a way of reading by the kind of the range, and each
 * way takes codes through `#symbol` and raw bits through `#bits`, which share a 32-bit store that
 * `#fill` tops up. Blocks have to be read in coded order, because the bit position, the run of
 * ended blocks and the scan's `previousDc` carry over from one to the next.
 */
import { ZIGZAG } from "../jpegTables.ts"
import type { HuffmanTable } from "./huffmanTable.ts"
import type { BlockReader, ScanComponent, ScanRange } from "./JpegFrame.ts"
import { nextRestart } from "./nextRestart.ts"

/** Reads blocks that are coded with Huffman codes, of sequential and progressive frames. */
export class HuffmanReader implements BlockReader {
  isLost = false
  readonly #bytes: Uint8Array
  #at: number
  /** The next bits, the first at the top. */
  #held = 0
  #count = 0
  /** How many of the held bits are zeros that stand in for missing data. */
  #padding = 0
  /** Blocks that follow without new coefficients. */
  #endOfBlocks = 0
  readonly #dc: readonly (HuffmanTable | undefined)[]
  readonly #ac: readonly (HuffmanTable | undefined)[]
  readonly #range: ScanRange

  constructor(
    bytes: Uint8Array,
    at: number,
    dc: readonly (HuffmanTable | undefined)[],
    ac: readonly (HuffmanTable | undefined)[],
    range: ScanRange
  ) {
    this.#bytes = bytes
    this.#at = at
    this.#dc = dc
    this.#ac = ac
    this.#range = range
  }

  readBlock(scan: ScanComponent, at: number): void {
    switch (this.#range.kind) {
      case "whole":
        this.#readWhole(scan, at)
        break
      case "dc":
        this.#readDc(scan, at)
        break
      case "dc-bit":
        this.#refineDc(scan, at)
        break
      case "ac":
        this.#readAc(scan, at)
        break
      case "ac-bit":
        this.#refineAc(scan, at)
    }
    // Padding lies behind the real bits, and `#padding` does not fall as bits are used, so holding
    // fewer bits than that means some padding was read. With 8 real and 24 padded bits, reading 10
    // leaves 22, which is below 24.
    if (this.#count < this.#padding) this.isLost = true
  }

  restart(): boolean {
    // Held bytes may reach behind the marker's place only as padding, so the search can start here.
    const next = nextRestart(this.#bytes, this.#at)
    if (next === null) return false
    this.#at = next
    // Bits left over from before the marker must not leak into the next interval. `previousDc`
    // belongs to the scan component and is not reset here.
    this.#held = this.#count = this.#padding = this.#endOfBlocks = 0
    this.isLost = false
    return true
  }

  #readWhole(scan: ScanComponent, at: number): void {
    const { coef } = scan.component
    coef[at] = this.#nextDc(scan)
    for (let k = 1; k < 64; k++) {
      const symbol = this.#symbol(this.#ac[scan.acIndex])
      const size = symbol & 15
      const zeros = symbol >> 4
      if (size === 0) {
        if (zeros < 15) return
        // Together with the loop's own step this passes 16 zeros.
        k += 15
        continue
      }
      k += zeros
      const value = this.#value(size)
      // The value's bits are used up even when a run leads past 63; the bound only keeps that
      // place from being looked up.
      if (k < 64) coef[at + ZIGZAG[k]!] = value
    }
  }

  #readDc(scan: ScanComponent, at: number): void {
    scan.component.coef[at] = this.#nextDc(scan) << this.#range.low
  }

  #refineDc({ component }: ScanComponent, at: number): void {
    // Setting the bit suits negative values too, since they are held in two's complement: -4 with
    // bit 1 becomes -3.
    if (this.#bits(1)) component.coef[at]! |= 1 << this.#range.low
  }

  #readAc({ component, acIndex }: ScanComponent, at: number): void {
    if (this.#endOfBlocks > 0) {
      this.#endOfBlocks--
      return
    }
    const { start, end, low } = this.#range
    for (let k = start; k <= end; k++) {
      const symbol = this.#symbol(this.#ac[acIndex])
      const size = symbol & 15
      const zeros = symbol >> 4
      if (size === 0 && zeros < 15) {
        // The run includes this block, hence the 1 taken off. With `zeros` 3 and the bits 101, it
        // is 8 + 5 = 13 blocks, so 12 more are skipped.
        this.#endOfBlocks = (1 << zeros) + this.#bits(zeros) - 1
        return
      }
      k += zeros
      if (size === 0) continue
      const value = this.#value(size) << low
      if (k < 64) component.coef[at + ZIGZAG[k]!] = value
    }
  }

  #refineAc({ component: { coef }, acIndex }: ScanComponent, at: number): void {
    const { start, end, low } = this.#range
    const bit = 1 << low
    let k = start
    if (this.#endOfBlocks === 0) {
      for (; k <= end; k++) {
        const symbol = this.#symbol(this.#ac[acIndex])
        let zeros = symbol >> 4
        let fresh = 0
        if ((symbol & 15) !== 0) {
          // The sign comes before the correction bits of the coefficients that the run passes, so
          // it has to be read before the inner loop.
          fresh = this.#bits(1) ? bit : -bit
        } else if (zeros < 15) {
          // This block stays in the count, unlike in `#readAc`: its remaining nonzero coefficients
          // still get their bits below, and only then is it taken off.
          this.#endOfBlocks = (1 << zeros) + this.#bits(zeros)
          break
        }
        // The run counts only coefficients that are still zero; the others each get their next bit.
        for (; k <= end; k++) {
          const place = at + ZIGZAG[k]!
          if (coef[place] !== 0) this.#refine(coef, place, bit)
          else if (--zeros < 0) {
            if (fresh !== 0) coef[place] = fresh
            break
          }
        }
      }
    }
    if (this.#endOfBlocks === 0) return
    for (; k <= end; k++) {
      const place = at + ZIGZAG[k]!
      if (coef[place] !== 0) this.#refine(coef, place, bit)
    }
    this.#endOfBlocks--
  }

  #refine(coef: Int16Array, place: number, bit: number): void {
    const value = coef[place]!
    // The correction moves away from zero: with `bit` 2, 4 becomes 6 and -4 becomes -6. The bit is
    // read even if the value already has it set, which keeps the stream in step.
    if (this.#bits(1) && (value & bit) === 0) coef[place] = value + (value > 0 ? bit : -bit)
  }

  #nextDc(scan: ScanComponent): number {
    const size = this.#symbol(this.#dc[scan.dcIndex])
    if (size > 16) this.isLost = true
    else if (size > 0) scan.previousDc += this.#value(size)
    return scan.previousDc
  }

  #symbol(table: HuffmanTable | undefined): number {
    if (this.#count < 16) this.#fill()
    const next = this.#held >>> 16
    if (table) {
      const { maxcode, mincode, valptr, values } = table
      for (let length = 1; length <= 16; length++) {
        // Lengths are tried from short to long, and a code's distance from the smallest of its
        // length finds its value: with `mincode` 4 and `valptr` 2, code 5 stands for `values[3]`.
        const code = next >> (16 - length)
        if (code > maxcode[length]!) continue
        this.#skip(length)
        return values[valptr[length]! + code - mincode[length]!] ?? 0
      }
    }
    // The 0 returned with this ends a block of AC coefficients or leaves the DC value as it was,
    // so the reading loops still finish.
    this.isLost = true
    return 0
  }

  /** The value that `size` bits stand for: those with a leading zero are negative. */
  #value(size: number): number {
    const bits = this.#bits(size)
    // With `size` 3, the bits 101 give 5, while 010 is below 4 and gives 2 - 8 + 1 = -5.
    return bits < 1 << (size - 1) ? bits - (1 << size) + 1 : bits
  }

  #bits(size: number): number {
    // A shift by 32 counts as a shift by 0 in JavaScript and would return the whole store.
    if (size === 0) return 0
    if (this.#count < size) this.#fill()
    const bits = this.#held >>> (32 - size)
    this.#skip(size)
    return bits
  }

  #skip(size: number): void {
    this.#held <<= size
    this.#count -= size
  }

  #fill(): void {
    while (this.#count <= 24) {
      let byte = this.#bytes[this.#at] ?? 0
      // A data byte 0xff is followed by a 0 that is dropped. Before any other byte it begins a
      // marker, where `#at` stays while zeros fill the store.
      const isStuffed = byte === 0xff && this.#bytes[this.#at + 1] === 0
      if (this.#at >= this.#bytes.length || (byte === 0xff && !isStuffed)) {
        byte = 0
        this.#padding += 8
      } else {
        this.#at += isStuffed ? 2 : 1
      }
      this.#held |= byte << (24 - this.#count)
      this.#count += 8
    }
  }
}
