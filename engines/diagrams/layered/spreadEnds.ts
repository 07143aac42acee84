import type { CutGraph, LayerItem, SpanningEdge } from "./LayeredGraph.ts"

/** Between edges that join the same two items, where others share one place. */
const parallelGap = 18

/**
 * Moves the ends of edges at the same side of an item apart, in the order in which they arrive there. Without
 * a gap only those that join the same two items are moved. Changes the graph in place.
 */
export function spreadEnds(
  { graph, passes, firstPiece }: CutGraph,
  items: readonly LayerItem[],
  edges: readonly SpanningEdge[],
  gap: number
): void {
  const place = new Int32Array(graph.nodeCount)
  for (const [at, node] of graph.order.entries()) place[node] = at
  const lastPiece = (edge: number) => firstPiece[edge]! + passes[edge]!.length

  const spread = (
    side: "top" | "bottom",
    offsets: Float64Array,
    pieceOf: (edge: number) => number,
    neighbourOf: (edge: number) => number
  ) => {
    const groups = new Map<string, number[]>()
    for (const [index, edge] of edges.entries()) {
      if (edge[side === "top" ? "topOffset" : "bottomOffset"] !== undefined) continue
      const key = gap > 0 ? String(edge[side]) : `${edge.top} ${edge.bottom}`
      const group = groups.get(key)
      if (group) group.push(index)
      else groups.set(key, [index])
    }
    for (const group of groups.values()) {
      if (group.length === 1) continue
      const { middle, reach } = items[edges[group[0]!]![side]]!
      const step = Math.min(gap || parallelGap, (2 * reach) / (group.length - 1))
      group.sort((a, b) => place[neighbourOf(a)]! - place[neighbourOf(b)]! || a - b)
      for (const [index, edge] of group.entries()) {
        offsets[pieceOf(edge)] = middle + (index - (group.length - 1) / 2) * step
      }
    }
  }
  spread(
    "top",
    graph.EFD,
    (edge) => firstPiece[edge]!,
    (edge) => graph.ET[firstPiece[edge]!]!
  )
  spread("bottom", graph.ETD, lastPiece, (edge) => graph.EF[lastPiece(edge)]!)
}
