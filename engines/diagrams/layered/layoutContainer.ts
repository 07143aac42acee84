import {
  isUpright,
  type Direction,
  type Graph,
  type GraphCluster,
  type Point,
  type Size
} from "./Graph.ts"
import { findComponents } from "./findComponents.ts"
import { layoutLayers, type LayerEdge, type LayerRoute } from "./layoutLayers.ts"
import { packBoxes } from "./packBoxes.ts"
import type { Container, Passage } from "./readContainers.ts"

/** A container with everything in its place, as seen from its top left corner. */
export interface ContainerLayout extends Size {
  /** The middle of each of the container's items, in their order. */
  readonly middles: readonly Point[]
  /** The way of each passage. One from an item to itself has the four points of one curve. */
  readonly routes: readonly LayerRoute[]
  /** Where edges cross the border, along it from its middle, by the index of the edge. */
  readonly ports: ReadonlyMap<number, number>
}

const clusterPadding = 20
const componentGap = 40
const loopDepth = 32
/** Between edges that join the same two boxes. */
const parallelGap = 18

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
  const isLoop = ({ top, bottom }: Passage): boolean => top === bottom

  const place = new Map(items.map((item, index) => [item, index]))
  const sizes = items.map((item) => turn(graph.nodes[item] ?? layoutOf(item)!))
  /** Loops hang at the right side of their box, which is that much wider for its layer. */
  const loopRooms = sizes.map(() => 0)
  for (const passage of passages.filter(isLoop)) {
    const index = place.get(passage.top!)!
    loopRooms[index] = Math.max(loopRooms[index]!, loopDepth + labelOf(passage).width)
  }
  const boxes = sizes.map(({ width, height }, index) => ({
    width: width + loopRooms[index]!,
    height
  }))

  const spreads = spreadParallels(passages)
  const attach = (passage: Passage, item: number | undefined): number => {
    if (item === undefined) return 0
    const index = place.get(item)!
    const port = layoutOf(item)?.ports.get(passage.edge)
    const reach = sizes[index]!.width * 0.3
    const spread = Math.max(-reach, Math.min(reach, spreads.get(passage) ?? 0))
    return (port ?? spread) - loopRooms[index]! / 2
  }
  const edges = passages.filter((passage) => !isLoop(passage))
  const layerEdges = edges.map((passage): LayerEdge => {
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

  const head = cluster?.head ?? 0
  // The band is at the top or at the left, so a way up or to the left ends at it.
  const isForward = direction === "TB" || direction === "LR"
  const bands = { topBand: isForward ? head : 0, bottomBand: isForward ? 0 : head }
  const padding = cluster ? clusterPadding : 0
  const { nodeGap, layerGap } = graph
  const isCrossed = edges.some(({ top, bottom }) => top === undefined || bottom === undefined)
  const groups = isCrossed
    ? [boxes.map((_, index) => index)]
    : findComponents(boxes.length, layerEdges)
  const open = { nodeGap, layerGap, topBand: 0, bottomBand: 0, padding: 0 }
  const parts = groups.map((group) => {
    const local = new Map(group.map((index, at) => [index, at]))
    const at = (index: number | undefined) => (index === undefined ? undefined : local.get(index))
    const own = isCrossed ? layerEdges : layerEdges.filter(({ top }) => local.has(top!))
    return layoutLayers(
      group.map((index) => boxes[index]!),
      own.map((edge) => ({ ...edge, top: at(edge.top), bottom: at(edge.bottom) })),
      isCrossed ? { ...open, ...bands, padding } : open
    )
  })
  const packed = packBoxes(parts, componentGap)
  const length = Math.max(packed.width, cluster?.headLength ?? 0) + 2 * padding
  const depth = packed.height + (isCrossed ? 0 : 2 * padding + head)
  const shift = {
    x: (length - packed.width) / 2,
    y: isCrossed ? 0 : padding + bands.topBand
  }
  const toScreen = ({ x, y }: Point): Point => placeOnScreen(direction, x, y, depth)
  const middles: Point[] = []
  const routes = new Map<Passage, LayerRoute>()
  const ports = new Map<number, number>()
  for (const [part, group] of groups.entries()) {
    const move = ({ x, y }: Point): Point => ({
      x: x + packed.corners[part]!.x + shift.x,
      y: y + packed.corners[part]!.y + shift.y
    })
    for (const [at, index] of group.entries()) {
      const { x, y } = move(parts[part]!.boxes[at]!)
      middles[index] = { x: x - loopRooms[index]! / 2, y }
    }
    const isOwn = new Set(group)
    const own = isCrossed ? edges : edges.filter(({ top }) => isOwn.has(place.get(top!)!))
    for (const [at, passage] of own.entries()) {
      const { points, label } = parts[part]!.edges[at]!
      const moved = points.map(move)
      routes.set(passage, { points: moved.map(toScreen), label: label && toScreen(move(label)) })
      if (passage.top === undefined) ports.set(passage.edge, moved[0]!.x - length / 2)
      if (passage.bottom === undefined) ports.set(passage.edge, moved.at(-1)!.x - length / 2)
    }
  }
  for (const passage of passages.filter(isLoop)) {
    const index = place.get(passage.top!)!
    const { points, label } = drawLoop(middles[index]!, sizes[index]!, labelOf(passage))
    routes.set(passage, { points: points.map(toScreen), label: label && toScreen(label) })
  }
  return {
    ...turn({ width: length, height: depth }),
    middles: middles.map(toScreen),
    routes: passages.map((passage) => routes.get(passage)!),
    ports
  }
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

/** Edges that join the same two items stand side by side. */
function spreadParallels(passages: readonly Passage[]): ReadonlyMap<Passage, number> {
  const groups = new Map<string, Passage[]>()
  for (const passage of passages) {
    const key = `${passage.top}-${passage.bottom}`
    const group = groups.get(key)
    if (group) group.push(passage)
    else groups.set(key, [passage])
  }
  const spreads = new Map<Passage, number>()
  for (const group of groups.values()) {
    if (group.length === 1) continue
    const first = (-parallelGap * (group.length - 1)) / 2
    for (const [index, passage] of group.entries())
      spreads.set(passage, first + index * parallelGap)
  }
  return spreads
}
