/*
 * Turns the order within each layer into coordinates along it. Conflicts are marked once, then
 * four candidate placements are built, each by joining nodes into lines across the layers and then
 * spacing those lines apart. The candidates are shifted onto the narrowest one before they are
 * blended, because each has its own origin.
 */
import { Kind, type LayeredGraph } from "./LayeredGraph.ts"

export interface Gaps {
  readonly node: number
  /** Beside edges that pass through a layer. */
  readonly edge: number
}

/**
 * Gives each node its position along the layer, after Brandes and Köpf: nodes line up with the middle one of
 * their neighbours, in four ways (from above or below, leaning left or right), and stand in the middle of the
 * two middle results. Long edges come out straight.
 */
export function placeNodes(graph: LayeredGraph, gaps: Gaps): Float64Array {
  const conflicts = findConflicts(graph)
  const ways = [true, false].flatMap((isDown) =>
    [true, false].map((isLeft) => {
      const lines = lineUp(graph, conflicts, isDown, isLeft)
      return pushTogether(graph, lines, gaps, isLeft)
    })
  )
  const extents = ways.map((positions) => findExtent(graph, positions))
  const narrowest = extents.reduce((best, extent) =>
    extent.right - extent.left < best.right - best.left ? extent : best
  )
  for (const [index, positions] of ways.entries()) {
    const { left, right } = extents[index]!
    // The flatMap puts the left-leaning ways at even indices and the right-leaning ones at odd
    // indices. Each is matched to the narrowest on the side it leans to.
    const shift = index % 2 === 0 ? narrowest.left - left : narrowest.right - right
    for (let node = 0; node < positions.length; node++) positions[node]! += shift
  }
  const placed = new Float64Array(graph.nodeCount)
  for (let node = 0; node < placed.length; node++) {
    const [a, b, c, d] = [ways[0]![node]!, ways[1]![node]!, ways[2]![node]!, ways[3]![node]!]
    const least = Math.min(a, b, c, d)
    const most = Math.max(a, b, c, d)
    // Taking away the least and the most leaves the two middle values. For 10, 12, 20 and 40 that
    // is (82 - 10 - 40) / 2 = 16.
    placed[node] = (a + b + c + d - least - most) / 2
  }
  return placed
}

const isPassing = ({ KIND }: LayeredGraph, node: number): boolean =>
  KIND[node] === Kind.bend || KIND[node] === Kind.label

export const gapBetween = (graph: LayeredGraph, a: number, b: number, gaps: Gaps): number =>
  isPassing(graph, a) || isPassing(graph, b) ? gaps.edge : gaps.node

/** Marks the pieces that cross a long edge: the long edge stays straight. */
function findConflicts(graph: LayeredGraph): Uint8Array {
  const { maxRank, layerStart, order, predStart, predE, EF } = graph
  const conflicts = new Uint8Array(EF.length)
  const place = readPlaces(graph)
  for (let rank = 1; rank <= maxRank; rank++) {
    const end = layerStart[rank + 1]!
    let left = 0
    let scanned = layerStart[rank]!
    for (let at = scanned; at < end; at++) {
      const node = order[at]!
      let inner = -1
      if (isPassing(graph, node)) {
        const before = EF[predE[predStart[node]!]!]!
        if (isPassing(graph, before)) inner = place[before]!
      }
      // Nodes wait unscanned until a piece between two passing nodes, or the end of the layer,
      // gives the right bound for them.
      if (inner < 0 && at < end - 1) continue
      const right = inner < 0 ? Number.MAX_SAFE_INTEGER : inner
      for (; scanned <= at; scanned++) {
        const crossing = order[scanned]!
        for (let e = predStart[crossing]!; e < predStart[crossing + 1]!; e++) {
          const edge = predE[e]!
          const from = place[EF[edge]!]!
          const isInner = isPassing(graph, crossing) && isPassing(graph, EF[edge]!)
          // The scanned nodes lie between two inner pieces that start at left and right, so an
          // edge that starts outside these bounds crosses one of them. With bounds 1 and 3, an
          // edge from place 4 is marked. Inner pieces that cross each other stay unmarked, and
          // lineUp settles them through its limit.
          if ((from < left || from > right) && !isInner) conflicts[edge] = 1
        }
      }
      left = right
    }
  }
  return conflicts
}

function readPlaces({ nodeCount, maxRank, layerStart, order }: LayeredGraph): Int32Array {
  const place = new Int32Array(nodeCount)
  for (let rank = 0; rank <= maxRank; rank++) {
    const start = layerStart[rank]!
    for (let at = start; at < layerStart[rank + 1]!; at++) place[order[at]!] = at - start
  }
  return place
}

/** Nodes that line up: the first of each line, and how far each stands from where the first does. */
interface Lines {
  /**
   * A node that begins a line, or stands alone, is its own root. pushTogether finds the lines by
   * this.
   */
  readonly root: Int32Array
  readonly shift: Float64Array
}

function lineUp(
  graph: LayeredGraph,
  conflicts: Uint8Array,
  isDown: boolean,
  isLeft: boolean
): Lines {
  const { nodeCount, maxRank, layerStart, order, EF, ET, EFD, ETD } = graph
  const [starts, edges] = isDown ? [graph.predStart, graph.predE] : [graph.succStart, graph.succE]
  // "Near" is the end at the node being lined up, "far" the end at its neighbour in the layer
  // handled before.
  const [ends, farOffsets, nearOffsets] = isDown ? [EF, EFD, ETD] : [ET, ETD, EFD]
  const place = readPlaces(graph)
  const root = Int32Array.from({ length: nodeCount }, (_, node) => node)
  const shift = new Float64Array(nodeCount)
  const isTaken = new Uint8Array(nodeCount)
  for (let step = 1; step <= maxRank; step++) {
    const rank = isDown ? step : maxRank - step
    const count = layerStart[rank + 1]! - layerStart[rank]!
    // The place of the last neighbour that was joined. Later nodes of the layer may only join
    // beyond it, so lines never cross between two layers.
    let limit = isLeft ? -1 : Number.MAX_SAFE_INTEGER
    for (let index = 0; index < count; index++) {
      const node = order[isLeft ? layerStart[rank]! + index : layerStart[rank + 1]! - 1 - index]!
      const near = Array.from(edges.subarray(starts[node], starts[node + 1]))
      if (near.length === 0) continue
      near.sort((a, b) => place[ends[a]!]! - place[ends[b]!]! || farOffsets[a]! - farOffsets[b]!)
      // Three neighbours give index 1 twice. Four give 1 and 2, and the side the way leans to is
      // tried first.
      const low = (near.length - 1) >> 1
      const high = near.length >> 1
      for (const middle of isLeft ? [low, high] : [high, low]) {
        const edge = near[middle]!
        const neighbour = ends[edge]!
        const at = place[neighbour]!
        const isFree = isLeft ? at > limit : at < limit
        if (conflicts[edge] || !isFree || isTaken[neighbour]) continue
        root[node] = root[neighbour]!
        // Makes both ends of the edge share one coordinate. If the neighbour's shift is 10 and the
        // edge leaves at 5 and arrives at -2, the node's shift is 17.
        shift[node] = shift[neighbour]! + farOffsets[edge]! - nearOffsets[edge]!
        isTaken[neighbour] = 1
        limit = at
        break
      }
    }
  }
  return { root, shift }
}

/** Moves the lines together as far as their nodes allow, to the left or to the right. */
function pushTogether(
  graph: LayeredGraph,
  lines: Lines,
  gaps: Gaps,
  isLeft: boolean
): Float64Array {
  const { nodeCount, maxRank, layerStart, order, WIDTH } = graph
  const { root, shift } = lines
  // Leaning right is worked out in mirrored coordinates, so the same pushing towards larger values
  // serves both ways.
  const sign = isLeft ? 1 : -1
  const before: number[] = []
  const after: number[] = []
  const distance: number[] = []
  for (let rank = 0; rank <= maxRank; rank++) {
    for (let at = layerStart[rank]! + 1; at < layerStart[rank + 1]!; at++) {
      const [a, b] = [order[at - 1]!, order[at]!]
      const apart = (WIDTH[a]! + WIDTH[b]!) / 2 + gapBetween(graph, a, b, gaps)
      const [first, second] = isLeft ? [a, b] : [b, a]
      before.push(root[first]!)
      after.push(root[second]!)
      // The gap is needed between nodes, but whole lines move, so the shifts are brought in. With
      // 60 between the nodes and shifts of 10 and 0, leaning left, the lines must stand 70 apart.
      distance.push(apart + sign * (shift[first]! - shift[second]!))
    }
  }
  // The lines in an order in which each comes after those that push it.
  const pushed: number[][] = Array.from({ length: nodeCount }, () => [])
  const waiting = new Int32Array(nodeCount)
  for (const [index, line] of before.entries()) {
    pushed[line]!.push(index)
    waiting[after[index]!]!++
  }
  const sorted: number[] = []
  // Only roots count as lines. Those that nothing pushes start at zero.
  for (let node = 0; node < nodeCount; node++) {
    if (root[node] === node && waiting[node] === 0) sorted.push(node)
  }
  const positions = new Float64Array(nodeCount)
  for (const line of sorted) {
    for (const index of pushed[line]!) {
      const next = after[index]!
      positions[next] = Math.max(positions[next]!, positions[line]! + distance[index]!)
      // The outer loop also visits what is appended here. A line joins once its last pusher is
      // done, so its position is final before it pushes others.
      if (--waiting[next]! === 0) sorted.push(next)
    }
  }
  // Then each goes back towards what it pushes, so that no line stands apart from its neighbours.
  for (const line of sorted.toReversed()) {
    let limit = Number.POSITIVE_INFINITY
    for (const index of pushed[line]!) {
      limit = Math.min(limit, positions[after[index]!]! - distance[index]!)
    }
    // Going backwards, the lines it pushes are already settled. A line at 0 that pushes one at 100
    // over a distance of 60 moves to 40. One that pushes nothing stays where it is.
    if (limit !== Number.POSITIVE_INFINITY) positions[line] = Math.max(positions[line]!, limit)
  }
  return positions.map((_, node) => sign * positions[root[node]!]! + shift[node]!)
}

/**
 * Half widths count, so the extent reaches to the outer borders of the nodes. Without nodes both
 * bounds stay infinite.
 */
function findExtent({ WIDTH }: LayeredGraph, positions: Float64Array) {
  let left = Number.POSITIVE_INFINITY
  let right = Number.NEGATIVE_INFINITY
  for (const [node, position] of positions.entries()) {
    left = Math.min(left, position - WIDTH[node]! / 2)
    right = Math.max(right, position + WIDTH[node]! / 2)
  }
  return { left, right }
}
