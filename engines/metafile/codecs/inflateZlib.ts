/*
 * Unpacks zlib data up to a given size, on the platform where that yields a result and otherwise
 * with the decoder below. That decoder goes through the blocks in turn: a BitReader supplies bits
 * and symbols, an Output collects the bytes and serves as the window for copies. Each compressed
 * block has two Huffman tables, one for literals and lengths and one for distances, either fixed
 * or read from the stream.
 */
import { inflateOnPlatform } from "../host.ts"

/**
 * The first bytes of a zlib stream, `most` of them: a small one may unfold to gigabytes. Fails on a corrupt
 * one.
 */
export async function inflateZlib(bytes: Uint8Array, most: number): Promise<Uint8Array> {
  // Only a null result leads to the slower decoder; an error from the platform goes to the caller.
  return (await inflateOnPlatform(bytes, most)) ?? inflateZlibSync(bytes, most)
}

/** Codes by length: how many there are, and their symbols in order. */
export interface InflateTable {
  readonly counts: Uint16Array
  readonly symbols: Uint16Array
}

const CODE_LENGTH_ORDER = [16, 17, 18, 0, 8, 7, 9, 6, 10, 5, 11, 4, 12, 3, 13, 2, 14, 1, 15]
const LENGTH_BASE = [
  3, 4, 5, 6, 7, 8, 9, 10, 11, 13, 15, 17, 19, 23, 27, 31, 35, 43, 51, 59, 67, 83, 99, 115, 131,
  163, 195, 227, 258
]
const LENGTH_BITS = [
  0, 0, 0, 0, 0, 0, 0, 0, 1, 1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 3, 4, 4, 4, 4, 5, 5, 5, 5, 0
]
const DISTANCE_BASE = [
  1, 2, 3, 4, 5, 7, 9, 13, 17, 25, 33, 49, 65, 97, 129, 193, 257, 385, 513, 769, 1025, 1537, 2049,
  3073, 4097, 6145, 8193, 12_289, 16_385, 24_577
]
const END_OF_BLOCK = 256

let fixedTables: readonly [InflateTable, InflateTable] | null = null

/** For those who cannot wait. */
export function inflateZlibSync(bytes: Uint8Array, most = Number.POSITIVE_INFINITY): Uint8Array {
  // Starts behind the two bytes of the zlib header.
  const input = new BitReader(bytes, 2)
  const output = new Output(most)
  let isLast = false
  // Once the output is full, the rest of the stream is not looked at, so damage there goes
  // unnoticed.
  while (!isLast && !output.isFull) {
    isLast = input.bits(1) === 1
    const type = input.bits(2)
    if (type === 0) copyStored(input, output)
    else if (type === 1) inflateBlock(input, output, ...(fixedTables ??= makeFixedTables()))
    else if (type === 2) inflateBlock(input, output, ...readTables(input))
    else throw new Error("Unknown kind of deflate block")
  }
  return output.bytes()
}

/**
 * Lengths 2, 1, 3, 3 give one code of 1 bit, one of 2 and two of 3, with the symbols in the order
 * 1, 0, 2, 3. Length 0 means that a symbol is unused. Within a length, symbols must stay in rising
 * order, since the codes are implied by it.
 */
export function buildHuffman(lengths: ArrayLike<number>, n: number): InflateTable {
  const counts = new Uint16Array(16)
  for (let i = 0; i < n; i++) counts[lengths[i]!]!++
  counts[0] = 0
  const offsets = new Uint16Array(17)
  for (let length = 1; length < 16; length++) {
    offsets[length + 1] = offsets[length]! + counts[length]!
  }
  const symbols = new Uint16Array(offsets[16]!)
  for (let i = 0; i < n; i++) if (lengths[i]) symbols[offsets[lengths[i]!]!++] = i
  return { counts, symbols }
}

function makeFixedTables(): readonly [InflateTable, InflateTable] {
  const lengths = Uint8Array.from({ length: 288 }, (_, i) =>
    i < 144 ? 8 : i < 256 ? 9 : i < 280 ? 7 : 8
  )
  return [buildHuffman(lengths, 288), buildHuffman(new Uint8Array(30).fill(5), 30)]
}

function readTables(input: BitReader): readonly [InflateTable, InflateTable] {
  const literals = input.bits(5) + 257
  const distances = input.bits(5) + 1
  const codes = input.bits(4) + 4
  // Room for the most that the counts allow, 288 + 32.
  const lengths = new Uint8Array(320)
  for (let i = 0; i < codes; i++) lengths[CODE_LENGTH_ORDER[i]!] = input.bits(3)
  const table = buildHuffman(lengths, 19)
  lengths.fill(0)
  // Both tables come as one sequence, since a repeat may run from the first into the second; they
  // are split only at the end.
  for (let i = 0; i < literals + distances;) {
    const symbol = input.symbol(table)
    if (symbol < 16) {
      lengths[i++] = symbol
      continue
    }
    // 16 repeats the length before it 3 to 6 times; 17 and 18 stand for 3 to 10 and 11 to 138
    // zeros.
    const value = symbol === 16 ? lengths[i - 1]! : 0
    const repeat =
      symbol === 16 ? 3 + input.bits(2) : symbol === 17 ? 3 + input.bits(3) : 11 + input.bits(7)
    lengths.fill(value, i, i + repeat)
    i += repeat
  }
  return [buildHuffman(lengths, literals), buildHuffman(lengths.subarray(literals), distances)]
}

function copyStored(input: BitReader, output: Output): void {
  input.toByte()
  const length = input.bits(16)
  // The inverse of the length, which is only passed over.
  input.bits(16)
  for (let i = 0; i < length && !output.isFull; i++) output.push(input.bits(8))
}

function inflateBlock(
  input: BitReader,
  output: Output,
  literals: InflateTable,
  distances: InflateTable
): void {
  while (!output.isFull) {
    const symbol = input.symbol(literals)
    if (symbol < END_OF_BLOCK) {
      output.push(symbol)
      continue
    }
    if (symbol === END_OF_BLOCK) return
    const index = symbol - 257
    // Symbol 265 has index 8: base 11 and one extra bit, so a length of 11 or 12.
    const length = LENGTH_BASE[index]! + input.bits(LENGTH_BITS[index]!)
    const code = input.symbol(distances)
    // Distance code 5 has base 7 and one extra bit, so 7 or 8. The extra bits follow the code in
    // the stream, so the order of the reads matters.
    const distance = DISTANCE_BASE[code]! + input.bits(code < 4 ? 0 : (code >> 1) - 1)
    // A copy may run past the limit, as fullness is tested only between symbols; bytes() cuts the
    // excess off.
    output.copy(distance, length)
  }
}

class BitReader {
  readonly #bytes: Uint8Array
  #at: number
  #held = 0
  #count = 0

  constructor(bytes: Uint8Array, start: number) {
    this.#bytes = bytes
    this.#at = start
  }

  /**
   * Takes bits from the low end of each byte. Callers ask for at most 16, so no more than 23 are
   * ever held and the shifts stay within 32 bits.
   */
  bits(size: number): number {
    while (this.#count < size) {
      if (this.#at >= this.#bytes.length) throw new Error("The deflate stream ends early")
      this.#held |= this.#bytes[this.#at++]! << this.#count
      this.#count += 8
    }
    const value = this.#held & ((1 << size) - 1)
    this.#held >>>= size
    this.#count -= size
    return value
  }

  /**
   * A read leaves fewer than 8 bits held, so this drops just the rest of the current byte.
   */
  toByte(): void {
    this.#held = 0
    this.#count = 0
  }

  /**
   * Reads a code bit by bit; `first` is the lowest code of the current length and `index` the
   * place of its symbol. With lengths 2, 1, 3, 3 the bits 110 fail at lengths 1 and 2, then meet
   * first = 6 and index = 2, which gives symbol 2.
   */
  symbol({ counts, symbols }: InflateTable): number {
    let code = 0
    let first = 0
    let index = 0
    for (let length = 1; length < 16; length++) {
      code |= this.bits(1)
      const count = counts[length]!
      if (code - first < count) return symbols[index + code - first]!
      index += count
      first = (first + count) << 1
      code <<= 1
    }
    throw new Error("Unknown deflate code")
  }
}

class Output {
  readonly #most: number
  #bytes = new Uint8Array(65_536)
  #length = 0

  constructor(most: number) {
    this.#most = most
  }

  get isFull(): boolean {
    return this.#length >= this.#most
  }

  push(byte: number): void {
    if (this.#length === this.#bytes.length) this.#grow()
    this.#bytes[this.#length++] = byte
  }

  copy(distance: number, length: number): void {
    if (distance > this.#length) throw new Error("A deflate copy begins before the data")
    // Byte by byte, since a copy may reach into what it writes.
    for (let i = 0; i < length; i++) this.push(this.#bytes[this.#length - distance]!)
  }

  bytes(): Uint8Array {
    // A view into the larger buffer, not a copy.
    return this.#bytes.subarray(0, Math.min(this.#most, this.#length))
  }

  /**
   * Runs only when the buffer is full, so doubling the length doubles the capacity.
   */
  #grow(): void {
    const larger = new Uint8Array(this.#length * 2)
    larger.set(this.#bytes)
    this.#bytes = larger
  }
}
