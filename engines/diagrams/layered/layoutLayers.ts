import type { Point } from "../graph/Graph.ts"
import { limits } from "../limits.ts"
import { alignEndLayerStubs } from "./alignEndLayerStubs.ts"
import { assignRanks } from "./assignRanks.ts"
import {
  buildLayeredGraph,
  Kind,
  type LayeredGraph,
  type LayerItem,
  type SpanningEdge
} from "./LayeredGraph.ts"
import { orderLayers } from "./orderLayers.ts"
import { rowLength } from "./packBoxes.ts"
import { placeLanes, type Lane } from "./placeLanes.ts"
import { placeNodes } from "./placeNodes.ts"
import { spreadEnds } from "./spreadEnds.ts"
import { straighten } from "./straighten.ts"

/** A box in a drawing that goes from top to bottom; other directions turn it before and after. */
export interface LayerBox {
  readonly width: number
  readonly height: number
  /** Edges attach here, as seen from the middle of the box, and up to so far to both sides. */
  readonly middle: number
  readonly reach: number
  readonly lane: number
}

export interface LayerEdge {
  /** Indices of boxes; absent where the edge comes in or goes out through the border. */
  readonly top: number | undefined
  readonly bottom: number | undefined
  /** Where it attaches, as seen from the middle of the box; free where that is absent. */
  readonly topOffset: number | undefined
  readonly bottomOffset: number | undefined
  readonly length: number
  readonly labelWidth: number
  readonly labelHeight: number
}

export interface LayerOptions {
  readonly nodeGap: number
  readonly layerGap: number
  readonly endGap: number
  /** The least length of each lane, where there are any. */
  readonly lanes: readonly number[]
  /** The depth of a band at the top and at the bottom, which edges from outside cross straight. */
  readonly topBand: number
  readonly bottomBand: number
  /** Between the bands and the boxes. */
  readonly padding: number
}

export interface LayerRoute {
  /** Straight runs, two points each; a bend leads from one to the next. */
  readonly points: readonly Point[]
  readonly label: Point | undefined
}

export interface LayerLayout {
  readonly width: number
  readonly height: number
  /** The middle of each box. */
  readonly boxes: readonly Point[]
  readonly edges: readonly LayerRoute[]
  readonly lanes: readonly Lane[]
}

const edgeGap = 18
/** A bend may be so many times as wide as it is high: it would run almost level otherwise. */
const flattestBend = 4
const stubGap = 10

/** Lays out boxes in layers, with the edges between them. */
export function layoutLayers(
  boxes: readonly LayerBox[],
  edges: readonly LayerEdge[],
  options: LayerOptions
): LayerLayout {
  const hasLabels = edges.some(({ labelWidth }) => labelWidth > 0)
  // Labels get layers of their own between those of the boxes, so that all edges stay equally long.
  const step = hasLabels ? 2 : 1
  const ranks = assignRanks(
    boxes.length,
    edges.flatMap(({ top, bottom, length }) =>
      top === undefined || bottom === undefined ? [] : [{ top, bottom, length: length * step }]
    )
  )
  if (options.lanes.length === 0) spreadLooseBoxes(ranks, boxes, edges, options.nodeGap, step)
  const above = edges.some(({ top }) => top === undefined) ? 1 : 0
  const lowest = ranks.reduce((most, rank) => Math.max(most, rank), 0) + above
  const items: LayerItem[] = boxes.map((box, index) => ({
    ...box,
    kind: Kind.item,
    rank: ranks[index]! + above
  }))
  const addStub = (kind: number, rank: number) =>
    items.push({ kind, rank, width: 0, height: 0, middle: 0, reach: 0, lane: 0 }) - 1
  const spans = edges.map((edge) => ({
    ...edge,
    top: edge.top ?? addStub(Kind.firstStub, 0),
    bottom: edge.bottom ?? addStub(Kind.lastStub, lowest + 1)
  }))
  const followed = chooseFollowed(items, spans)
  const followedSpans = followed.map((index) => spans[index]!)
  const cut = buildLayeredGraph(items, followedSpans)
  const { graph, passes, firstPiece } = cut
  orderLayers(graph)
  spreadEnds(cut, items, followedSpans, options.endGap)
  const gaps = { node: options.nodeGap, edge: edgeGap }
  const { positions: across, lanes } =
    options.lanes.length > 0
      ? placeLanes(graph, gaps, options.lanes)
      : { positions: placeNodes(graph, gaps), lanes: [] }
  alignEndLayerStubs(graph, across, stubGap)
  straighten(graph, across, gaps)
  const width = lanes.at(-1)?.end ?? moveToStart(graph, across)
  const { layers, height } = stackLayers(graph, across, options, step)

  const layerOf = (node: number): Layer => layers[graph.RANK[node]!]!
  const middle = (node: number): Point => {
    const { top, bottom } = layerOf(node)
    return { x: across[node]!, y: (top + bottom) / 2 }
  }
  const places = new Map(followed.map((index, place) => [index, place]))
  const route = ({ top, bottom }: SpanningEdge, index: number) => {
    const place = places.get(index)
    const passed = place === undefined ? [] : passes[place]!
    const first = place === undefined ? -1 : firstPiece[place]!
    const points: Point[] = []
    const run = (x: number, from: number, to: number) => points.push({ x, y: from }, { x, y: to })
    const isFromOutside = graph.KIND[top] === Kind.firstStub
    const isToOutside = graph.KIND[bottom] === Kind.lastStub
    const start = isFromOutside ? layerOf(top).top : middle(top).y + graph.HEIGHT[top]! / 2
    const end = isToOutside ? layerOf(bottom).bottom : middle(bottom).y - graph.HEIGHT[bottom]! / 2
    run(across[top]! + (graph.EFD[first] ?? 0), start, layerOf(top).bottom)
    for (const node of passed) run(across[node]!, layerOf(node).top, layerOf(node).bottom)
    run(across[bottom]! + (graph.ETD[first + passed.length] ?? 0), layerOf(bottom).top, end)
    const labelled = passed.find((node) => graph.KIND[node] === Kind.label)
    return { points, label: labelled === undefined ? undefined : middle(labelled) }
  }
  return {
    width,
    height,
    boxes: boxes.map((_, index) => middle(index)),
    edges: spans.map(route),
    lanes
  }
}

/** Boxes without edges would all stand in the first layer. They fill the layers in turn, as lines fill a page. */
function spreadLooseBoxes(
  ranks: Int32Array,
  boxes: readonly LayerBox[],
  edges: readonly LayerEdge[],
  gap: number,
  step: number
): void {
  const isHeld = new Set(edges.flatMap(({ top, bottom }) => [top, bottom]))
  const lengths: number[] = []
  for (const [index, { width }] of boxes.entries()) {
    const rank = ranks[index]!
    if (isHeld.has(index)) lengths[rank] = (lengths[rank] ?? 0) + width + gap
  }
  let rank = 0
  for (const [index, { width }] of boxes.entries()) {
    if (isHeld.has(index)) continue
    while ((lengths[rank] ?? 0) > 0 && lengths[rank]! + width > rowLength) rank += step
    ranks[index] = rank
    lengths[rank] = (lengths[rank] ?? 0) + width + gap
  }
}

/** The indices of the edges that are led around what lies between their ends: all, or the shortest ones. */
function chooseFollowed(
  items: readonly LayerItem[],
  edges: readonly SpanningEdge[]
): readonly number[] {
  const lengthOf = ({ top, bottom }: SpanningEdge) => items[bottom]!.rank - items[top]!.rank
  const indices = [...edges.keys()]
  if (edges.reduce((sum, edge) => sum + lengthOf(edge), 0) <= limits.passes) return indices
  let left = limits.passes
  return indices
    .toSorted((a, b) => lengthOf(edges[a]!) - lengthOf(edges[b]!) || a - b)
    .filter((index) => (left -= lengthOf(edges[index]!)) >= 0)
}

/** Moves everything to the start of the layers. Gives the length that they take. */
function moveToStart({ WIDTH }: LayeredGraph, across: Float64Array): number {
  let start = Number.POSITIVE_INFINITY
  let end = Number.NEGATIVE_INFINITY
  for (const [node, position] of across.entries()) {
    start = Math.min(start, position - WIDTH[node]! / 2)
    end = Math.max(end, position + WIDTH[node]! / 2)
  }
  if (across.length === 0) return 0
  for (let node = 0; node < across.length; node++) across[node]! -= start
  return end - start
}

interface Layer {
  readonly top: number
  readonly bottom: number
}

/** Gives each layer its place from top to bottom. Where edges go far to the side, the gap grows. */
function stackLayers(
  graph: LayeredGraph,
  across: Float64Array,
  { layerGap, topBand, bottomBand, padding }: LayerOptions,
  step: number
): { readonly layers: readonly Layer[]; readonly height: number } {
  const { maxRank, layerStart, order, KIND, HEIGHT, RANK, EF, ET, EFD, ETD } = graph
  const furthest = new Float64Array(maxRank + 1)
  for (const [edge, from] of EF.entries()) {
    const to = ET[edge]!
    const distance = Math.abs(across[from]! + EFD[edge]! - across[to]! - ETD[edge]!)
    furthest[RANK[from]!] = Math.max(furthest[RANK[from]!]!, distance)
  }
  const isBorder = (rank: number, kind: number): boolean => KIND[order[layerStart[rank]!]!] === kind
  const layers: Layer[] = []
  const hasFirst = isBorder(0, Kind.firstStub)
  const hasLast = isBorder(maxRank, Kind.lastStub)
  let top = hasFirst ? 0 : topBand + padding
  for (let rank = 0; rank <= maxRank; rank++) {
    let height = 0
    for (const node of order.subarray(layerStart[rank], layerStart[rank + 1])) {
      height = Math.max(height, HEIGHT[node]!)
    }
    if (hasFirst && rank === 0) height = topBand
    if (hasLast && rank === maxRank) height = bottomBand
    layers.push({ top, bottom: top + height })
    const isBeside = (hasFirst && rank === 0) || (hasLast && rank === maxRank - 1)
    const gap = isBeside ? padding : layerGap / step
    top += height + Math.max(gap, Math.min(2 * layerGap, furthest[rank]! / flattestBend))
  }
  const { bottom } = layers.at(-1)!
  return { layers, height: hasLast ? bottom : bottom + padding + bottomBand }
}
