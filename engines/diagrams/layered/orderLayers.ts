import type { LayeredGraph } from "./LayeredGraph.ts"

const sweeps = 16
const patience = 4

/**
 * Orders each layer so that few edges cross: every node moves to the middle of its neighbours in the layer
 * before, down and up the graph in turns. The best order that was seen stays. Changes `order` in place.
 */
export function orderLayers(graph: LayeredGraph): void {
  const { maxRank, order, layerStart, nodeCount } = graph
  const place = new Int32Array(nodeCount)
  const readPlaces = () => {
    for (let rank = 0; rank <= maxRank; rank++) {
      const start = layerStart[rank]!
      for (let at = start; at < layerStart[rank + 1]!; at++) place[order[at]!] = at - start
    }
  }
  walkInOrder(graph)
  groupByLane(graph)
  readPlaces()
  let best = order.slice()
  let fewest = countCrossings(graph, place)
  for (let sweep = 0, vain = 0; sweep < sweeps && vain < patience && fewest > 0; sweep++) {
    const isDown = sweep % 2 === 0
    for (let step = 1; step <= maxRank; step++) {
      sortLayer(graph, isDown ? step : maxRank - step, isDown, place, sweep % 4 > 1)
    }
    const crossings = countCrossings(graph, place)
    if (crossings < fewest) {
      fewest = crossings
      best = order.slice()
      vain = 0
    } else {
      vain++
    }
  }
  order.set(best)
  readPlaces()
  if (fewest > 0) swapNeighbours(graph, place)
}

/** The first order: each node stands where a walk from the first items comes to it. */
function walkInOrder({
  nodeCount,
  maxRank,
  RANK,
  layerStart,
  order,
  succStart,
  succE,
  ET
}: LayeredGraph): void {
  const next = layerStart.slice(0, maxRank + 1)
  const isSeen = new Uint8Array(nodeCount)
  const stack: number[] = []
  for (const start of order.slice()) {
    stack.push(start)
    while (stack.length > 0) {
      const node = stack.pop()!
      if (isSeen[node]) continue
      isSeen[node] = 1
      order[next[RANK[node]!]!++] = node
      for (let at = succStart[node + 1]! - 1; at >= succStart[node]!; at--)
        stack.push(ET[succE[at]!]!)
    }
  }
}

function groupByLane({ maxRank, layerStart, order, LANE }: LayeredGraph): void {
  if (!LANE.some((lane) => lane > 0)) return
  for (let rank = 0; rank <= maxRank; rank++) {
    order
      .subarray(layerStart[rank], layerStart[rank + 1])
      .sort((a, b) => LANE[a]! - LANE[b]! || a - b)
  }
}

/** Nodes without neighbours in the other layer keep their place. */
function sortLayer(
  graph: LayeredGraph,
  rank: number,
  isDown: boolean,
  place: Int32Array,
  prefersRight: boolean
): void {
  const { order, layerStart, LANE, WIDTH, EF, ET, EFD, ETD } = graph
  const [starts, edges] = isDown ? [graph.predStart, graph.predE] : [graph.succStart, graph.succE]
  const [ends, offsets] = isDown ? [EF, EFD] : [ET, ETD]
  const start = layerStart[rank]!
  const end = layerStart[rank + 1]!
  const movable: { readonly node: number; readonly middle: number }[] = []
  const slots: number[] = []
  for (let at = start; at < end; at++) {
    const node = order[at]!
    const count = starts[node + 1]! - starts[node]!
    if (count === 0) continue
    let sum = 0
    for (let e = starts[node]!; e < starts[node + 1]!; e++) {
      const neighbour = ends[edges[e]!]!
      // Where an edge leaves a wide cluster tells more than where the cluster stands.
      const width = WIDTH[neighbour]!
      sum += place[neighbour]! + (width > 0 ? offsets[edges[e]!]! / width : 0) * 0.9
    }
    movable.push({ node, middle: sum / count })
    slots.push(at)
  }
  movable.sort(
    (a, b) =>
      LANE[a.node]! - LANE[b.node]! ||
      a.middle - b.middle ||
      (place[a.node]! - place[b.node]!) * (prefersRight ? -1 : 1)
  )
  for (const [index, { node }] of movable.entries()) order[slots[index]!] = node
  for (let at = start; at < end; at++) place[order[at]!] = at - start
}

/** Counts inversions between each two layers, in n log n. */
function countCrossings(graph: LayeredGraph, place: Int32Array): number {
  const { maxRank, order, layerStart, succStart, succE, ET, EFD, ETD } = graph
  let crossings = 0
  for (let rank = 0; rank < maxRank; rank++) {
    const width = layerStart[rank + 2]! - layerStart[rank + 1]!
    const tree = new Int32Array(width + 1)
    let inserted = 0
    for (let at = layerStart[rank]!; at < layerStart[rank + 1]!; at++) {
      const node = order[at]!
      const out = Array.from(succE.subarray(succStart[node], succStart[node + 1]))
      out.sort((a, b) => EFD[a]! - EFD[b]! || place[ET[a]!]! - place[ET[b]!]! || ETD[a]! - ETD[b]!)
      for (const edge of out) {
        const target = place[ET[edge]!]!
        let notRight = 0
        for (let i = target + 1; i > 0; i -= i & -i) notRight += tree[i]!
        crossings += inserted - notRight
        for (let i = target + 1; i <= width; i += i & -i) tree[i]!++
        inserted++
      }
    }
  }
  return crossings
}

/** Last, two that stand side by side change places where that alone saves crossings. */
function swapNeighbours(graph: LayeredGraph, place: Int32Array): void {
  const { maxRank, order, layerStart, LANE } = graph
  for (let pass = 0, hasSwapped = true; hasSwapped && pass < 4; pass++) {
    hasSwapped = false
    for (let rank = 0; rank <= maxRank; rank++) {
      for (let at = layerStart[rank]!; at < layerStart[rank + 1]! - 1; at++) {
        const left = order[at]!
        const right = order[at + 1]!
        if (LANE[left] !== LANE[right]) continue
        if (countBetween(graph, place, left, right) <= countBetween(graph, place, right, left))
          continue
        order[at] = right
        order[at + 1] = left
        place[right]!--
        place[left]!++
        hasSwapped = true
      }
    }
  }
}

/** How often the edges of two nodes cross when the first stands left of the second. */
function countBetween(graph: LayeredGraph, place: Int32Array, left: number, right: number): number {
  const { succStart, succE, predStart, predE, EF, ET } = graph
  const count = (starts: Int32Array, edges: Int32Array, ends: Int32Array): number => {
    let crossings = 0
    for (let a = starts[left]!; a < starts[left + 1]!; a++) {
      const place1 = place[ends[edges[a]!]!]!
      for (let b = starts[right]!; b < starts[right + 1]!; b++) {
        if (place1 > place[ends[edges[b]!]!]!) crossings++
      }
    }
    return crossings
  }
  return count(succStart, succE, ET) + count(predStart, predE, EF)
}
