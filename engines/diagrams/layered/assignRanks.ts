/** An edge that leads down by at least so many layers. */
export interface DownwardEdge {
  readonly top: number
  readonly bottom: number
  readonly length: number
}

const passes = 4

/** Gives each node its layer, so that edges are short. Nothing may lead back to where it began. */
export function assignRanks(nodeCount: number, edges: readonly DownwardEdge[]): Int32Array {
  const below: DownwardEdge[][] = Array.from({ length: nodeCount }, () => [])
  const above: DownwardEdge[][] = Array.from({ length: nodeCount }, () => [])
  for (const edge of edges) {
    below[edge.top]!.push(edge)
    above[edge.bottom]!.push(edge)
  }
  const rank = new Int32Array(nodeCount)
  const waiting = Int32Array.from(above, ({ length }) => length)
  const sorted: number[] = []
  for (let node = 0; node < nodeCount; node++) if (waiting[node] === 0) sorted.push(node)
  for (const node of sorted) {
    for (const { bottom, length } of below[node]!) {
      rank[bottom] = Math.max(rank[bottom]!, rank[node]! + length)
      if (--waiting[bottom]! === 0) sorted.push(bottom)
    }
  }
  // Every node is as high as it can be. Those that are drawn down by more edges than up follow them.
  for (let pass = 0; pass < passes; pass++) {
    let hasMoved = false
    for (const node of sorted.toReversed()) {
      if (below[node]!.length <= above[node]!.length) continue
      const lowest = below[node]!.reduce(
        (limit, { bottom, length }) => Math.min(limit, rank[bottom]! - length),
        Number.MAX_SAFE_INTEGER
      )
      if (lowest > rank[node]!) {
        rank[node] = lowest
        hasMoved = true
      }
    }
    for (const node of sorted) {
      if (above[node]!.length <= below[node]!.length && above[node]!.length > 0) continue
      if (above[node]!.length === 0) continue
      const highest = above[node]!.reduce(
        (limit, { top, length }) => Math.max(limit, rank[top]! + length),
        0
      )
      if (highest < rank[node]!) {
        rank[node] = highest
        hasMoved = true
      }
    }
    if (!hasMoved) break
  }
  const first = rank.reduce((least, value) => Math.min(least, value), Number.MAX_SAFE_INTEGER)
  return rank.map((value) => value - first)
}
