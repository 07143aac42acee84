import { Kind, type LayeredGraph } from "./LayeredGraph.ts"

/**
 * Lines up the places where edges cross a cluster's border with the places that the edges come from and go
 * to. A layer where that would bring two too close stays as it is. Changes the positions in place.
 */
export function alignEndLayerStubs(
  graph: LayeredGraph,
  positions: Float64Array,
  minimumGap: number
): void {
  alignLayer(graph, positions, minimumGap, 0, Kind.firstStub)
  alignLayer(graph, positions, minimumGap, graph.maxRank, Kind.lastStub)
}

function alignLayer(
  graph: LayeredGraph,
  positions: Float64Array,
  minimumGap: number,
  rank: number,
  kind: number
): void {
  const { layerStart, order, KIND, EF, ET, EFD, ETD } = graph
  const isFirst = kind === Kind.firstStub
  const [starts, edges] = isFirst ? [graph.succStart, graph.succE] : [graph.predStart, graph.predE]
  const wanted: number[] = []
  for (const node of order.subarray(layerStart[rank], layerStart[rank + 1])) {
    if (KIND[node] !== kind || starts[node + 1]! - starts[node]! !== 1) return
    const edge = edges[starts[node]!]!
    const position = isFirst
      ? positions[ET[edge]!]! + ETD[edge]!
      : positions[EF[edge]!]! + EFD[edge]!
    const last = wanted.at(-1)
    if (last !== undefined && position < last + minimumGap) return
    wanted.push(position)
  }
  for (const [index, position] of wanted.entries()) {
    positions[order[layerStart[rank]! + index]!] = position
  }
}
