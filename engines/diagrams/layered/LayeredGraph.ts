/** What a node of the layered graph stands for. */
export const Kind = {
  item: 0,
  /** A place where an edge passes through a layer. */
  bend: 1,
  /** The same, with the edge's label. */
  label: 2,
  /** Where an edge comes in through the border of a cluster, in the first layer. */
  firstStub: 3,
  /** Where one goes out, in the last layer. */
  lastStub: 4
} as const

/**
 * A graph whose edges all lead from one layer to the next. Flat arrays, indexed by node and edge: the passes
 * over it then walk memory and follow no objects.
 */
export interface LayeredGraph {
  readonly nodeCount: number
  /** The index of the last layer. */
  readonly maxRank: number
  readonly KIND: Uint8Array
  readonly RANK: Int32Array
  /** Nodes of a layer stand in the order of their lanes. */
  readonly LANE: Int32Array
  /** Along the layer, and across it. */
  readonly WIDTH: Float64Array
  readonly HEIGHT: Float64Array
  /** Source and target of each edge. */
  readonly EF: Int32Array
  readonly ET: Int32Array
  /** Where it attaches, as seen from the position of its source and of its target. */
  readonly EFD: Float64Array
  readonly ETD: Float64Array
  /** The edges out of node k are those of `succE` from `succStart[k]` up to `succStart[k + 1]`. */
  readonly succStart: Int32Array
  readonly succE: Int32Array
  readonly predStart: Int32Array
  readonly predE: Int32Array
  /** The nodes of layer r are those of `order` from `layerStart[r]` up to `layerStart[r + 1]`. */
  readonly layerStart: Int32Array
  readonly order: Int32Array
}

/** An edge before it is cut into pieces from layer to layer. */
export interface SpanningEdge {
  readonly top: number
  readonly bottom: number
  /** Where it attaches, as seen from the position of the item; free where that is absent. */
  readonly topOffset: number | undefined
  readonly bottomOffset: number | undefined
  readonly labelWidth: number
  readonly labelHeight: number
}

export interface LayerItem {
  readonly kind: number
  readonly rank: number
  readonly width: number
  readonly height: number
  /** Edges attach here, as seen from its position, and up to so far to both sides. */
  readonly middle: number
  readonly reach: number
  readonly lane: number
}

/** The graph, and for each edge the nodes that it passes on its way. */
export interface CutGraph {
  readonly graph: LayeredGraph
  readonly passes: readonly (readonly number[])[]
  /** The first piece of each edge; its others follow. */
  readonly firstPiece: readonly number[]
}

/** Cuts edges that span several layers by a node in each layer that they pass. */
export function buildLayeredGraph(
  items: readonly LayerItem[],
  edges: readonly SpanningEdge[]
): CutGraph {
  let nodeCount = items.length
  let edgeCount = 0
  let maxRank = 0
  for (const { rank } of items) maxRank = Math.max(maxRank, rank)
  for (const { top, bottom } of edges) {
    const length = items[bottom]!.rank - items[top]!.rank
    nodeCount += length - 1
    edgeCount += length
  }
  const KIND = new Uint8Array(nodeCount)
  const RANK = new Int32Array(nodeCount)
  const LANE = new Int32Array(nodeCount)
  const WIDTH = new Float64Array(nodeCount)
  const HEIGHT = new Float64Array(nodeCount)
  const EF = new Int32Array(edgeCount)
  const ET = new Int32Array(edgeCount)
  const EFD = new Float64Array(edgeCount)
  const ETD = new Float64Array(edgeCount)
  for (const [index, { kind, rank, lane, width, height }] of items.entries()) {
    KIND[index] = kind
    RANK[index] = rank
    LANE[index] = lane
    WIDTH[index] = width
    HEIGHT[index] = height
  }
  let node = items.length
  let piece = 0
  const firstPiece: number[] = []
  const passes = edges.map((edge) => {
    firstPiece.push(piece)
    const first = items[edge.top]!.rank
    const last = items[edge.bottom]!.rank
    const labelRank = edge.labelWidth > 0 ? (first + last) >> 1 : -1
    const passed: number[] = []
    let from = edge.top
    for (let rank = first + 1; rank <= last; rank++) {
      const to = rank === last ? edge.bottom : node++
      if (rank < last) {
        const hasLabel = rank === labelRank
        KIND[to] = hasLabel ? Kind.label : Kind.bend
        RANK[to] = rank
        LANE[to] = items[edge.top]!.lane
        WIDTH[to] = hasLabel ? edge.labelWidth : 0
        HEIGHT[to] = hasLabel ? edge.labelHeight : 0
        passed.push(to)
      }
      EF[piece] = from
      ET[piece] = to
      EFD[piece] = from === edge.top ? (edge.topOffset ?? items[from]!.middle) : 0
      ETD[piece] = to === edge.bottom ? (edge.bottomOffset ?? items[to]!.middle) : 0
      piece++
      from = to
    }
    return passed
  })
  const [succStart, succE] = groupBy(EF, nodeCount)
  const [predStart, predE] = groupBy(ET, nodeCount)
  const [layerStart, order] = groupBy(RANK, maxRank + 1)
  const graph = {
    nodeCount,
    maxRank,
    KIND,
    RANK,
    LANE,
    WIDTH,
    HEIGHT,
    EF,
    ET,
    EFD,
    ETD,
    succStart,
    succE,
    predStart,
    predE,
    layerStart,
    order
  }
  return { graph, passes, firstPiece }
}

/** Indices sorted by their key, and where each key's begin. */
export function groupBy(
  keys: Int32Array,
  keyCount: number
): [start: Int32Array, indices: Int32Array] {
  const start = new Int32Array(keyCount + 1)
  for (const key of keys) start[key + 1]!++
  for (let key = 0; key < keyCount; key++) start[key + 1]! += start[key]!
  const next = start.slice()
  const indices = new Int32Array(keys.length)
  for (let index = 0; index < keys.length; index++) indices[next[keys[index]!]!++] = index
  return [start, indices]
}
