/** Suffix rules as flat tables: a trie for those that make a suffix and one for the exceptions. */
export interface SuffixTables {
  readonly rulesRoot: number
  readonly exceptionsRoot: number
  /** 1 for each node at which a rule ends, else 0. */
  readonly nodeFlags: readonly number[]
  /** The edges of node n are those from `edgeStart[n]` up to `edgeStart[n + 1]`, sorted by hash. */
  readonly edgeStart: readonly number[]
  readonly edgeLength: readonly number[]
  readonly childNode: readonly number[]
  /** The labels of all edges, without anything between them. */
  readonly labelText: string
}

const NO_EDGE = -1
const HASH_SEED = 5381
const ASTERISK = 42
const DOT = 46

/** Reads host names from their end, since that is where their hierarchy begins. */
export class SuffixTrie {
  readonly #tables: SuffixTables
  readonly #edgeOffset: Uint32Array
  readonly #edgeHash: Uint32Array
  /** Of each node, the edge that takes any label. */
  readonly #wildcardEdge: Int32Array

  constructor(tables: SuffixTables) {
    const { edgeLength, edgeStart, labelText, nodeFlags } = tables
    this.#tables = tables
    this.#edgeOffset = new Uint32Array(edgeLength.length)
    this.#edgeHash = new Uint32Array(edgeLength.length)
    this.#wildcardEdge = new Int32Array(nodeFlags.length).fill(NO_EDGE)
    let offset = 0
    for (let node = 0; node < nodeFlags.length; node++) {
      for (let edge = edgeStart[node]!; edge < edgeStart[node + 1]!; edge++) {
        const end = offset + edgeLength[edge]!
        this.#edgeOffset[edge] = offset
        this.#edgeHash[edge] = hashLabel(labelText, offset, end)
        if (end - offset === 1 && labelText.charCodeAt(offset) === ASTERISK) {
          this.#wildcardEdge[node] = edge
        }
        offset = end
      }
    }
  }

  /**
   * Where the longest suffix begins that a rule below `node` covers, or -1. `end` is where the labels
   * end that led to the node.
   */
  findSuffix(node: number, hostname: string, end = hostname.length): number {
    if (end < 0) return -1
    let start = end
    let hash = HASH_SEED
    while (start > 0 && hostname.charCodeAt(start - 1) !== DOT) {
      start--
      hash = addToHash(hash, hostname.charCodeAt(start))
    }
    const exact = this.findEdge(node, hash >>> 0, hostname, start, end - start)
    const byLabel = this.#follow(exact, hostname, start)
    const byWildcard = this.#follow(this.#wildcardEdge[node]!, hostname, start)
    if (byLabel === -1 || byWildcard === -1) return Math.max(byLabel, byWildcard)
    return Math.min(byLabel, byWildcard)
  }

  /** `start` is where the edge's label begins in the host name. */
  #follow(edge: number, hostname: string, start: number): number {
    if (edge === NO_EDGE) return -1
    const child = this.#tables.childNode[edge]!
    // In front of the next label stands a dot.
    const longer = this.findSuffix(child, hostname, start - 1)
    return longer === -1 && this.#tables.nodeFlags[child] === 1 ? start : longer
  }

  /** The node's edge for one label of the host name, whose hash is known, or -1. */
  findEdge(node: number, hash: number, hostname: string, start: number, length: number): number {
    const last = this.#tables.edgeStart[node + 1]!
    let low = this.#tables.edgeStart[node]!
    let high = last
    while (low < high) {
      const middle = (low + high) >>> 1
      if (this.#edgeHash[middle]! < hash) low = middle + 1
      else high = middle
    }
    // Labels with the same hash stand side by side.
    for (let edge = low; edge < last && this.#edgeHash[edge] === hash; edge++) {
      if (this.#labelEquals(edge, hostname, start, length)) return edge
    }
    return NO_EDGE
  }

  #labelEquals(edge: number, hostname: string, start: number, length: number): boolean {
    return (
      this.#tables.edgeLength[edge] === length &&
      this.#tables.labelText.startsWith(
        hostname.slice(start, start + length),
        this.#edgeOffset[edge]
      )
    )
  }
}

/** From the last character to the first, as a host name is read. */
export function hashLabel(text: string, start = 0, end = text.length): number {
  let hash = HASH_SEED
  for (let index = end - 1; index >= start; index--) {
    hash = addToHash(hash, text.charCodeAt(index))
  }
  return hash >>> 0
}

const addToHash = (hash: number, code: number): number => Math.imul(hash, 33) ^ code
