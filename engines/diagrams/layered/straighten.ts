import { Kind, type LayeredGraph } from "./LayeredGraph.ts"
import { gapBetween, type Gaps } from "./placeNodes.ts"

/** Smaller steps to the side look like a mistake. */
const smallStep = 28

/**
 * Takes small steps out of edges: a place that an edge passes moves over to the one before or after it, where
 * its neighbours leave the room. Changes the positions in place.
 */
export function straighten(graph: LayeredGraph, positions: Float64Array, gaps: Gaps): void {
  const { nodeCount, KIND, RANK, layerStart, order, predStart, predE, succStart, succE } = graph
  const { EF, ET, EFD, ETD, WIDTH } = graph
  const place = new Int32Array(nodeCount)
  for (const [at, node] of order.entries()) place[node] = at
  const move = (node: number, wanted: number): void => {
    const step = wanted - positions[node]!
    if (step === 0 || Math.abs(step) > smallStep) return
    const at = place[node]! + Math.sign(step)
    const rank = RANK[node]!
    if (at >= layerStart[rank]! && at < layerStart[rank + 1]!) {
      const neighbour = order[at]!
      const apart =
        (WIDTH[node]! + WIDTH[neighbour]!) / 2 + gapBetween(graph, node, neighbour, gaps)
      if (Math.abs(positions[neighbour]! - wanted) < apart - 0.01) return
    }
    positions[node] = wanted
  }
  const isPassing = (node: number) => KIND[node] === Kind.bend || KIND[node] === Kind.label
  for (const node of order) {
    if (!isPassing(node)) continue
    const edge = predE[predStart[node]!]!
    move(node, positions[EF[edge]!]! + EFD[edge]!)
  }
  for (const node of order.toReversed()) {
    if (!isPassing(node)) continue
    const edge = succE[succStart[node]!]!
    const above = predE[predStart[node]!]!
    // What is straight already stays so.
    const start = positions[EF[above]!]! + EFD[above]!
    if (start === positions[node]) continue
    move(node, positions[ET[edge]!]! + ETD[edge]!)
  }
}
