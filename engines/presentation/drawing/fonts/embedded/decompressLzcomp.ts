import { BitReader } from "./BitReader.ts"
import { EotDecodeError } from "./EotDecodeError.ts"
import { expandRunLength } from "./expandRunLength.ts"
import { HuffmanDecoder } from "./HuffmanDecoder.ts"

const DISTANCE_BITS = 3
const LENGTH_BITS = 3
const SHORTEST_COPY = 2
/** From here on a copy of two bytes doesn't pay. */
const FAR = 512
const LITERALS = 256

/** The bytes that LZCOMP has packed: literals, and copies of what came before. */
export function decompressLzcomp(block: Uint8Array): Uint8Array {
  const bits = new BitReader(block)
  const isRunLengthCoded = bits.readBit() === 1
  const distances = new HuffmanDecoder(bits, 1 << DISTANCE_BITS)
  const lengths = new HuffmanDecoder(bits, 1 << LENGTH_BITS)
  const size = bits.readBits(24)
  const groups = distanceGroups(size)
  const firstRepeat = LITERALS + groups * (1 << LENGTH_BITS)
  const symbols = new HuffmanDecoder(bits, firstRepeat + 3)
  const window = new Uint8Array(PRELOAD.length + size)
  window.set(PRELOAD)
  let at = PRELOAD.length
  while (at < window.length) {
    const symbol = symbols.readSymbol()
    if (symbol < LITERALS) {
      window[at++] = symbol
    } else if (symbol >= firstRepeat) {
      // The byte two, four or six places back.
      window[at] = window[at - 2 * (symbol - firstRepeat + 1)]!
      at++
    } else {
      const copy = symbol - LITERALS
      let length = readLength(copy % (1 << LENGTH_BITS), lengths)
      const distance = readDistance(Math.floor(copy / (1 << LENGTH_BITS)) + 1, distances)
      if (distance >= FAR) length++
      // The distance counts from the end of what is copied.
      const from = at - distance - length + 1
      if (from < 0 || length < SHORTEST_COPY || at + length > window.length) {
        throw new EotDecodeError("An LZCOMP copy does not fit the data.")
      }
      for (let i = 0; i < length; i++) window[at + i] = window[from + i]!
      at += length
    }
  }
  const bytes = window.subarray(PRELOAD.length)
  return isRunLengthCoded ? expandRunLength(bytes) : bytes
}

/** How many groups of bits the farthest distance may need. */
function distanceGroups(size: number): number {
  let groups = 1
  while (2 ** (groups * DISTANCE_BITS) < size) groups++
  return groups
}

/** Two bits a group; the highest bit says whether another one follows. */
function readLength(first: number, lengths: HuffmanDecoder): number {
  const more = 1 << (LENGTH_BITS - 1)
  let value = first & (more - 1)
  for (let group = first; group & more;) {
    group = lengths.readSymbol()
    value = (value << (LENGTH_BITS - 1)) | (group & (more - 1))
  }
  return value + SHORTEST_COPY
}

function readDistance(groups: number, distances: HuffmanDecoder): number {
  let value = 0
  for (let i = 0; i < groups; i++) value = (value << DISTANCE_BITS) | distances.readSymbol()
  return value + 1
}

/** What copies may reach back to before there is anything: patterns that fonts are full of. */
const PRELOAD = Uint8Array.from(
  [
    ...Array.from({ length: 32 }, (_, high) => Array.from({ length: 96 }, (_, low) => [high, low])),
    ...Array.from({ length: 256 }, (_, value) => [[value, value, value, value]])
  ].flat(2)
)
