import type { BitReader } from "./BitReader.ts"

const ROOT = 1
/** The symbols from here on are copies. */
const FIRST_COPY = 256

/**
 * A code that adapts: each symbol read becomes more likely. The tree lies in one row with the root first, the
 * weights never rise along it, and a node whose weight grows changes places with the first of its old weight.
 */
export class HuffmanDecoder {
  readonly #bits: BitReader
  readonly #parents: Uint16Array
  /** The first of two children, which stay side by side; 0 for a leaf. */
  readonly #children: Uint16Array
  /** Of a leaf; below 0 for other nodes. */
  readonly #symbols: Int16Array
  readonly #weights: Int32Array

  constructor(bits: BitReader, range: number) {
    this.#bits = bits
    this.#parents = Uint16Array.from({ length: 2 * range }, (_, i) => i >> 1)
    this.#children = Uint16Array.from({ length: 2 * range }, (_, i) => (i < range ? 2 * i : 0))
    this.#symbols = Int16Array.from({ length: 2 * range }, (_, i) => i - range)
    this.#weights = new Int32Array(2 * range).fill(1)
    this.#weights[0] = 0
    for (let i = range - 1; i >= ROOT; i--) {
      this.#weights[i] = this.#weights[2 * i]! + this.#weights[2 * i + 1]!
    }
    for (const [symbol, times] of likelySymbols(range)) {
      for (let i = 0; i < times; i++) this.#grow(this.#symbols.indexOf(symbol))
    }
  }

  readSymbol(): number {
    const children = this.#children
    let node = ROOT
    while (children[node] !== 0) node = children[node]! + this.#bits.readBit()
    const symbol = this.#symbols[node]!
    this.#grow(node)
    return symbol
  }

  #grow(start: number): void {
    const weights = this.#weights
    let node = start
    while (node !== ROOT) {
      const weight = weights[node]!
      let first = node
      while (weights[first - 1] === weight) first--
      if (first > ROOT && first !== node) {
        this.#swap(node, first)
        node = first
      }
      weights[node] = weight + 1
      node = this.#parents[node]!
    }
    weights[ROOT]!++
  }

  /** Each takes what hangs below it along. */
  #swap(a: number, b: number): void {
    const children = this.#children
    const [childrenOfA, symbolOfA] = [children[a]!, this.#symbols[a]!]
    children[a] = children[b]!
    this.#symbols[a] = this.#symbols[b]!
    children[b] = childrenOfA
    this.#symbols[b] = symbolOfA
    this.#adopt(a)
    this.#adopt(b)
  }

  #adopt(node: number): void {
    const child = this.#children[node]!
    if (child === 0) return
    this.#parents[child] = node
    this.#parents[child + 1] = node
  }
}

/** Both sides start from the same expectations. */
function likelySymbols(range: number): readonly (readonly [symbol: number, times: number])[] {
  if (range <= FIRST_COPY) {
    return [0, 1].flatMap(() => Array.from({ length: range }, (_, symbol) => [symbol, 1] as const))
  }
  return [
    [FIRST_COPY, 1],
    [FIRST_COPY + 1, 1],
    [range - 3, 12],
    [range - 2, 6]
  ]
}
