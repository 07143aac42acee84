import { ZIGZAG } from "../jpegTables.ts"
import type { BlockReader, ScanComponent, ScanRange } from "./JpegFrame.ts"
import { nextRestart } from "./nextRestart.ts"

/** Bounds between small and large values, which the coder estimates apart. */
export interface ArithmeticConditioning {
  /** By table: the lower and the upper bound of differences. */
  readonly dc: readonly (readonly [lower: number, upper: number])[]
  /** By table: the last coefficient that counts as a low one. */
  readonly ac: readonly number[]
}

const DC_BINS = 64
const AC_BINS = 256
const DC_MAGNITUDE = 20
const AC_MAGNITUDE = { low: 189, high: 217 } as const
/** From the bins of a magnitude's length to those of its bits. */
const MAGNITUDE_BITS = 14

/** Reads blocks that are coded arithmetically, of sequential and progressive frames. */
export class ArithmeticReader implements BlockReader {
  isLost = false
  readonly #bytes: Uint8Array
  #at: number
  /** The part of the interval that the code points at, and its width. */
  #code = 0
  #width = 0
  #shifts = 0
  /** Zero bytes that stood in for missing data. */
  #padding = 0
  /** By table: for each decision its state, and the likelier answer in the top bit. */
  readonly #dcBins = new Uint8Array(4 * DC_BINS)
  readonly #acBins = new Uint8Array(4 * AC_BINS)
  readonly #even = Uint8Array.of(EVEN_CHANCE)
  readonly #conditioning: ArithmeticConditioning
  readonly #range: ScanRange

  constructor(
    bytes: Uint8Array,
    at: number,
    conditioning: ArithmeticConditioning,
    range: ScanRange
  ) {
    this.#bytes = bytes
    this.#at = at
    this.#conditioning = conditioning
    this.#range = range
    this.#start()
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
    // An encoder may leave out zeros at the end, so some missing bytes mean nothing.
    if (this.#padding > 64) this.isLost = true
  }

  restart(): boolean {
    const next = nextRestart(this.#bytes, this.#at)
    if (next === null) return false
    this.#at = next
    this.#dcBins.fill(0)
    this.#acBins.fill(0)
    this.#padding = 0
    this.isLost = false
    this.#start()
    return true
  }

  #start(): void {
    this.#code = 0
    this.#byte()
    this.#code <<= 8
    this.#byte()
    this.#code <<= 8
    this.#shifts = 0
    this.#width = 0x10000
  }

  #readWhole(scan: ScanComponent, at: number): void {
    scan.component.coef[at] = this.#nextDc(scan)
    this.#readAcFrom(scan, at, 1, 63, 0)
  }

  #readDc(scan: ScanComponent, at: number): void {
    scan.component.coef[at] = this.#nextDc(scan) << this.#range.low
  }

  #refineDc({ component }: ScanComponent, at: number): void {
    if (this.#decide(this.#even, 0)) component.coef[at]! |= 1 << this.#range.low
  }

  #readAc(scan: ScanComponent, at: number): void {
    this.#readAcFrom(scan, at, this.#range.start, this.#range.end, this.#range.low)
  }

  #readAcFrom(
    { component: { coef }, acIndex }: ScanComponent,
    at: number,
    start: number,
    end: number,
    low: number
  ): void {
    const base = acIndex * AC_BINS
    for (let k = start; k <= end; k++) {
      if (this.#decide(this.#acBins, base + 3 * (k - 1))) return
      while (!this.#decide(this.#acBins, base + 3 * (k - 1) + 1)) {
        if (++k > end) {
          this.isLost = true
          return
        }
      }
      const isNegative = this.#decide(this.#even, 0)
      const first = base + 3 * (k - 1) + 2
      let size = this.#decide(this.#acBins, first)
      let bin = first
      if (size && this.#decide(this.#acBins, first)) {
        size = 2
        bin = base + (k <= this.#conditioning.ac[acIndex]! ? AC_MAGNITUDE.low : AC_MAGNITUDE.high)
        for (; this.#decide(this.#acBins, bin); bin++) if ((size <<= 1) === 0x8000) break
      }
      const value = this.#magnitude(this.#acBins, bin, size)
      coef[at + ZIGZAG[k]!] = (isNegative ? -value : value) << low
    }
  }

  #refineAc({ component: { coef }, acIndex }: ScanComponent, at: number): void {
    const { start, end, low } = this.#range
    const base = acIndex * AC_BINS
    const bit = 1 << low
    let last = end
    while (last > 0 && coef[at + ZIGZAG[last]!] === 0) last--
    for (let k = start; k <= end; k++) {
      // The block cannot end before the last coefficient that it already has.
      if (k > last && this.#decide(this.#acBins, base + 3 * (k - 1))) return
      for (; ; k++) {
        const place = at + ZIGZAG[k]!
        const value = coef[place]!
        const bin = base + 3 * (k - 1)
        if (value !== 0) {
          if (this.#decide(this.#acBins, bin + 2)) coef[place] = value + (value > 0 ? bit : -bit)
          break
        }
        if (this.#decide(this.#acBins, bin + 1)) {
          coef[place] = this.#decide(this.#even, 0) ? -bit : bit
          break
        }
        if (k >= end) {
          this.isLost = true
          return
        }
      }
    }
  }

  #nextDc(scan: ScanComponent): number {
    const base = scan.dcIndex * DC_BINS
    const start = base + scan.dcContext
    if (!this.#decide(this.#dcBins, start)) {
      scan.dcContext = 0
      return scan.previousDc
    }
    const isNegative = this.#decide(this.#dcBins, start + 1)
    let bin = start + 2 + isNegative
    let size = this.#decide(this.#dcBins, bin)
    if (size) {
      bin = base + DC_MAGNITUDE
      for (; this.#decide(this.#dcBins, bin); bin++) if ((size <<= 1) === 0x8000) break
    }
    const [lower, upper] = this.#conditioning.dc[scan.dcIndex]!
    if (size < (1 << lower) >> 1) scan.dcContext = 0
    else scan.dcContext = (size > (1 << upper) >> 1 ? 12 : 4) + isNegative * 4
    const value = this.#magnitude(this.#dcBins, bin, size)
    scan.previousDc += isNegative ? -value : value
    return scan.previousDc
  }

  /** A value whose top bit is known; its other bits follow. */
  #magnitude(bins: Uint8Array, bin: number, size: number): number {
    let value = size
    for (let bit = size >> 1; bit > 0; bit >>= 1) {
      if (this.#decide(bins, bin + MAGNITUDE_BITS)) value |= bit
    }
    return value + 1
  }

  /** The next decision, 0 or 1, after which its bin knows a little more. */
  #decide(bins: Uint8Array, index: number): number {
    const bin = bins[index]!
    const state = bin & 127
    const likely = bin >> 7
    const chance = CHANCES[state]!
    this.#width -= chance
    const isInside = this.#code >>> 16 < this.#width
    if (isInside && this.#width >= 0x8000) return likely
    // The larger part stands for the likelier answer, whichever side of the interval it lies on.
    const isLikely = isInside === this.#width >= chance
    if (!isInside) {
      this.#code = (this.#code - (this.#width << 16)) | 0
      this.#width = chance
    }
    if (isLikely) bins[index] = (likely << 7) | AFTER_LIKELY[state]!
    else bins[index] = ((likely ^ SWITCHES[state]!) << 7) | AFTER_UNLIKELY[state]!
    do {
      if (this.#shifts === 0) {
        this.#byte()
        this.#shifts = 8
      }
      this.#width <<= 1
      this.#code <<= 1
      this.#shifts--
    } while (this.#width < 0x8000)
    return isLikely ? likely : 1 - likely
  }

  #byte(): void {
    const byte = this.#bytes[this.#at] ?? 0
    const isStuffed = byte === 0xff && this.#bytes[this.#at + 1] === 0
    if (this.#at >= this.#bytes.length || (byte === 0xff && !isStuffed)) {
      this.#padding++
      return
    }
    this.#at += isStuffed ? 2 : 1
    this.#code += byte << 8
  }
}

/**
 * How the estimate of a decision moves, as the JPEG standard gives it. For each state: the chance of the
 * less likely answer, the next states after that answer and after the other, and whether they change roles.
 */
const STATES =
  "5a1d 1 1 1|2586 14 2|1114 16 3|080b 18 4|03d8 20 5|01da 23 6|00e5 25 7|006f 28 8|0036 30 9|" +
  "001a 33 10|000d 35 11|0006 9 12|0003 10 13|0001 12 13|5a7f 15 15 1|3f25 36 16|2cf2 38 17|" +
  "207c 39 18|17b9 40 19|1182 42 20|0cef 43 21|09a1 45 22|072f 46 23|055c 48 24|0406 49 25|" +
  "0303 51 26|0240 52 27|01b1 54 28|0144 56 29|00f5 57 30|00b7 59 31|008a 60 32|0068 62 33|" +
  "004e 63 34|003b 32 35|002c 33 9|5ae1 37 37 1|484c 64 38|3a0d 65 39|2ef1 67 40|261f 68 41|" +
  "1f33 69 42|19a8 70 43|1518 72 44|1177 73 45|0e74 74 46|0bfb 75 47|09f8 77 48|0861 78 49|" +
  "0706 79 50|05cd 48 51|04de 50 52|040f 50 53|0363 51 54|02d4 52 55|025c 53 56|01f8 54 57|" +
  "01a4 55 58|0160 56 59|0125 57 60|00f6 58 61|00cb 59 62|00ab 61 63|008f 61 32|5b12 65 65 1|" +
  "4d04 80 66|412c 81 67|37d8 82 68|2fe8 83 69|293c 84 70|2379 86 71|1edf 87 72|1aa9 87 73|" +
  "174e 72 74|1424 72 75|119c 74 76|0f6b 74 77|0d51 75 78|0bb6 77 79|0a40 77 48|5832 80 81 1|" +
  "4d1c 88 82|438e 89 83|3bdd 90 84|34ee 91 85|2eae 92 86|299a 93 87|2516 86 71|5570 88 89 1|" +
  "4ca9 95 90|44d9 96 91|3e22 97 92|3824 99 93|32b4 99 94|2e17 93 86|56a8 95 96 1|4f46 101 97|" +
  "47e5 102 98|41cf 103 99|3c3d 104 100|375e 99 93|5231 105 102|4c0f 106 103|4639 107 104|" +
  "415e 103 99|5627 105 106 1|50e7 108 107|4b85 109 103|5597 110 109|504f 111 107|5a10 110 111 1|" +
  "5522 112 109|59eb 112 111 1|5a1d 113 113"
/** The last state never learns: it is for signs, which are as often one as the other. */
const EVEN_CHANCE = 113
const states = STATES.split("|").map((state) => state.split(" "))
const CHANCES = Uint16Array.from(states, ([chance]) => Number.parseInt(chance!, 16))
const AFTER_UNLIKELY = Uint8Array.from(states, (state) => Number(state[1]))
const AFTER_LIKELY = Uint8Array.from(states, (state) => Number(state[2]))
const SWITCHES = Uint8Array.from(states, (state) => Number(state[3] ?? 0))
