import {
  isUpright,
  type Direction,
  type Graph,
  type GraphCluster,
  type Point,
  type Size
} from "../graph/Graph.ts"
import { findComponents } from "./findComponents.ts"
import { layoutLayers, type LayerEdge, type LayerRoute } from "./layoutLayers.ts"
import { packBoxes } from "./packBoxes.ts"
import type { Lane } from "./placeLanes.ts"
import type { Container, Passage } from "./readContainers.ts"

/** A container with everything in its place, as seen from its top left corner. */
export interface ContainerLayout extends Size {
  /** The middle of each of the container's items, in their order. */
  readonly middles: readonly Point[]
  /** The way of each passage. One from an item to itself has the four points of one curve. */
  readonly routes: readonly LayerRoute[]
  /** Where edges cross the border, along it from its middle, by the index of the edge. */
  readonly ports: ReadonlyMap<number, number>
  readonly lanes: readonly Lane[]
}

const clusterPadding = 20
const componentGap = 40
const loopDepth = 32

const isLoop = ({ top, bottom }: Passage): boolean => top === bottom

/** Lays out one container; the clusters in it have been laid out before. */
export function layoutContainer(
  graph: Graph,
  container: Container,
  cluster: GraphCluster | undefined,
  layoutOf: (item: number) => ContainerLayout | undefined
): ContainerLayout {
  const { direction, items, passages } = container
  // Here everything goes from top to bottom; it is turned at the end.
  const turn = ({ width, height }: Size): Size =>
    isUpright(direction) ? { width, height } : { width: height, height: width }
  const labelOf = ({ edge, hasLabel }: Passage): Size =>
    turn((hasLabel ? graph.edges[edge]!.label : undefined) ?? { width: 0, height: 0 })
  const place = new Map(items.map((item, index) => [item, index]))
  const boxes = items.map((item): ItemBox => {
    const node = graph.nodes[item]
    const { lane = 0 } = node ?? {}
    const { before = 0, after = 0, depth = 0 } = node ?? graph.clusters[item - graph.nodes.length]!
    const { width, height } = turn(node ?? layoutOf(item)!)
    return { width, height, before, after, depth, lane }
  })
  const [loops, ways] = [passages.filter(isLoop), passages.filter((way) => !isLoop(way))]
  for (const loop of loops) {
    const box = boxes[place.get(loop.top!)!]!
    box.after = Math.max(box.after, loopDepth + labelOf(loop).width)
  }

  /** Only those that come out of a cluster have their place already. */
  const attach = (passage: Passage, item: number | undefined): number | undefined => {
    if (item === undefined) return 0
    const port = layoutOf(item)?.ports.get(passage.edge)
    return port === undefined ? undefined : port + shiftOf(boxes[place.get(item)!]!)
  }
  const edges = ways.map((passage): LayerEdge => {
    const { top, bottom, edge } = passage
    const label = labelOf(passage)
    return {
      top: top === undefined ? undefined : place.get(top),
      bottom: bottom === undefined ? undefined : place.get(bottom),
      topOffset: attach(passage, top),
      bottomOffset: attach(passage, bottom),
      length: graph.edges[edge]!.length,
      labelWidth: label.width,
      labelHeight: label.height
    }
  })

  const layout = layoutBoxes(boxes, edges, graph, direction, cluster)
  const toScreen = ({ x, y }: Point): Point => placeOnScreen(direction, x, y, layout.height)
  const routes = new Map<Passage, LayerRoute>()
  const ports = new Map<number, number>()
  const keep = (passage: Passage, { points, label }: LayerRoute) =>
    routes.set(passage, { points: points.map(toScreen), label: label && toScreen(label) })
  for (const [index, passage] of ways.entries()) {
    const route = layout.routes[index]!
    keep(passage, route)
    const border = passage.top === undefined ? route.points[0]! : route.points.at(-1)!
    if (passage.top === undefined || passage.bottom === undefined) {
      ports.set(passage.edge, border.x - layout.width / 2)
    }
  }
  for (const passage of loops) {
    const index = place.get(passage.top!)!
    keep(passage, drawLoop(layout.middles[index]!, boxes[index]!, labelOf(passage)))
  }
  return {
    ...turn(layout),
    middles: layout.middles.map(toScreen),
    routes: passages.map((passage) => routes.get(passage)!),
    ports,
    lanes: layout.lanes
  }
}

/** An item with the room around it that its layer has to keep. */
interface ItemBox extends Size {
  readonly before: number
  after: number
  readonly depth: number
  readonly lane: number
}

/** From the middle of the room to the middle of the box. */
const shiftOf = ({ before, after }: ItemBox): number => (before - after) / 2

/** Lays out what hangs together, puts those parts side by side, and the cluster's band and padding around. */
function layoutBoxes(
  boxes: readonly ItemBox[],
  edges: readonly LayerEdge[],
  { nodeGap, layerGap, endGap = 0, lanes }: Graph,
  direction: Direction,
  cluster: GraphCluster | undefined
): Size & {
  readonly middles: readonly Point[]
  readonly routes: readonly LayerRoute[]
  readonly lanes: readonly Lane[]
} {
  const head = cluster?.head ?? lanes?.head ?? 0
  const padding = cluster || lanes ? clusterPadding : 0
  // The band is at the top or at the left, so a way up or to the left ends at it.
  const isForward = direction === "TB" || direction === "LR"
  const bands = { topBand: isForward ? head : 0, bottomBand: isForward ? 0 : head }
  const isCrossed = edges.some(({ top, bottom }) => top === undefined || bottom === undefined)
  const isWhole = isCrossed || lanes !== undefined
  const parts = isWhole
    ? [{ boxes: [...boxes.keys()], edges: [...edges.keys()] }]
    : findComponents(boxes.length, edges)
  const open = { nodeGap, layerGap, endGap, lanes: [], topBand: 0, bottomBand: 0, padding: 0 }
  const options = isWhole ? { ...open, ...bands, padding, lanes: lanes?.lengths ?? [] } : open
  const local = new Int32Array(boxes.length)
  const at = (index: number | undefined) => (index === undefined ? undefined : local[index])
  const layouts = parts.map((part) => {
    for (const [at, index] of part.boxes.entries()) local[index] = at
    return layoutLayers(
      part.boxes.map((index) => {
        const { width, height, before, after, depth } = boxes[index]!
        return {
          width: before + width + after,
          height: Math.max(height, depth),
          middle: shiftOf(boxes[index]!),
          reach: width * 0.35,
          lane: boxes[index]!.lane
        }
      }),
      part.edges.map((index) => {
        const edge = edges[index]!
        return { ...edge, top: at(edge.top), bottom: at(edge.bottom) }
      }),
      options
    )
  })
  const packed = packBoxes(layouts, componentGap)
  const width = Math.max(packed.width, cluster?.headLength ?? 0) + (lanes ? 0 : 2 * padding)
  const left = (width - packed.width) / 2
  const top = isWhole ? 0 : padding + bands.topBand
  const middles: Point[] = []
  const routes: LayerRoute[] = []
  for (const [index, part] of parts.entries()) {
    const corner = packed.corners[index]!
    const move = ({ x, y }: Point): Point => ({ x: x + corner.x + left, y: y + corner.y + top })
    for (const [at, box] of part.boxes.entries()) {
      const { x, y } = move(layouts[index]!.boxes[at]!)
      middles[box] = { x: x + shiftOf(boxes[box]!), y }
    }
    for (const [at, edge] of part.edges.entries()) {
      const { points, label } = layouts[index]!.edges[at]!
      const moved = points.map(move)
      reach(moved, 0, boxes[edges[edge]!.top ?? -1], -1)
      reach(moved, moved.length - 1, boxes[edges[edge]!.bottom ?? -1], 1)
      routes[edge] = { points: moved, label: label && move(label) }
    }
  }
  return {
    width,
    height: packed.height + (isWhole ? 0 : 2 * padding + head),
    middles,
    routes,
    lanes: layouts[0]?.lanes ?? []
  }
}

/** Takes an end through the room around a box up to the box. */
function reach(points: Point[], end: number, box: ItemBox | undefined, sign: number): void {
  if (!box || box.depth <= box.height) return
  const { x, y } = points[end]!
  points[end] = { x, y: y + (sign * (box.depth - box.height)) / 2 }
}

function placeOnScreen(direction: Direction, x: number, y: number, depth: number): Point {
  switch (direction) {
    case "TB":
      return { x, y }
    case "BT":
      return { x, y: depth - y }
    case "LR":
      return { x: y, y: x }
    case "RL":
  }
  return { x: depth - y, y: x }
}

function drawLoop(middle: Point, box: Size, label: Size): LayerRoute {
  const side = middle.x + box.width / 2
  const [from, to] = [middle.y - box.height / 4, middle.y + box.height / 4]
  const out = side + loopDepth
  return {
    points: [
      { x: side, y: from },
      { x: out, y: from },
      { x: out, y: to },
      { x: side, y: to }
    ],
    // A curve reaches three quarters of the way to its control points.
    label:
      label.width > 0 ? { x: out - loopDepth / 4 + 4 + label.width / 2, y: middle.y } : undefined
  }
}
