/*
 * Splits a layered graph by lane, lays out each lane as a small graph of its own and shifts the
 * results so that the lanes follow one another without overlap. An edge between two lanes has no
 * pull on the positions here. Each small graph numbers its nodes from zero, so its results are
 * read back through the lane's node list.
 */
import { groupBy, type LayeredGraph } from "./LayeredGraph.ts"
import { placeNodes, type Gaps } from "./placeNodes.ts"

/** The part of the layers' length that a lane takes. */
export interface Lane {
  readonly start: number
  readonly end: number
}

const lanePadding = 18

/** Places the nodes of each lane by themselves, and then the lanes side by side. */
export function placeLanes(graph: LayeredGraph, gaps: Gaps, lengths: readonly number[]) {
  const { order, LANE, EF, ET } = graph
  const positions = new Float64Array(graph.nodeCount)
  const lanes: Lane[] = []
  const nodesOf: number[][] = lengths.map(() => [])
  const edgesOf: number[][] = lengths.map(() => [])
  for (const node of order) nodesOf[LANE[node]!]!.push(node)
  for (const [edge, from] of EF.entries()) {
    // An edge that leaves its lane has to stay out, as pickNodes finds both ends among the nodes
    // of the one lane.
    if (LANE[from] === LANE[ET[edge]!]) edgesOf[LANE[from]!]!.push(edge)
  }
  let start = 0
  for (const [lane, length] of lengths.entries()) {
    const nodes = nodesOf[lane]!
    const placed = placeNodes(pickNodes(graph, nodes, edgesOf[lane]!), gaps)
    let [left, right] = [Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY]
    for (const [index, node] of nodes.entries()) {
      left = Math.min(left, placed[index]! - graph.WIDTH[node]! / 2)
      right = Math.max(right, placed[index]! + graph.WIDTH[node]! / 2)
    }
    // Without nodes, left and right are still infinite, so an empty lane takes zero as its width
    // and still gets its padding or its given length.
    const width = nodes.length > 0 ? right - left : 0
    // Nodes that span 100 need 136 with padding. A length of 90 gives way to that, while a length
    // of 200 wins and leaves 50 free on both sides.
    const room = Math.max(width + 2 * lanePadding, length)
    for (const [index, node] of nodes.entries()) {
      positions[node] = start + (room - width) / 2 + placed[index]! - left
    }
    lanes.push({ start, end: start + room })
    start += room
  }
  return { positions, lanes }
}

/** The graph of some nodes, given in their order, with the edges between them. */
function pickNodes(
  graph: LayeredGraph,
  nodes: readonly number[],
  edges: readonly number[]
): LayeredGraph {
  const indices = new Map(nodes.map((node, index) => [node, index]))
  const nodeCount = nodes.length
  const EF = Int32Array.from(edges, (edge) => indices.get(graph.EF[edge]!)!)
  const ET = Int32Array.from(edges, (edge) => indices.get(graph.ET[edge]!)!)
  const RANK = Int32Array.from(nodes, (node) => graph.RANK[node]!)
  const [succStart, succE] = groupBy(EF, nodeCount)
  const [predStart, predE] = groupBy(ET, nodeCount)
  // The ranks of the whole graph are kept, so a rank means the same layer in each lane, even where
  // the lane has no node in it.
  const [layerStart, order] = groupBy(RANK, graph.maxRank + 1)
  return {
    nodeCount,
    maxRank: graph.maxRank,
    RANK,
    EF,
    ET,
    succStart,
    succE,
    predStart,
    predE,
    layerStart,
    order,
    KIND: Uint8Array.from(nodes, (node) => graph.KIND[node]!),
    LANE: Int32Array.from(nodes, (node) => graph.LANE[node]!),
    WIDTH: Float64Array.from(nodes, (node) => graph.WIDTH[node]!),
    HEIGHT: Float64Array.from(nodes, (node) => graph.HEIGHT[node]!),
    EFD: Float64Array.from(edges, (edge) => graph.EFD[edge]!),
    ETD: Float64Array.from(edges, (edge) => graph.ETD[edge]!)
  }
}
