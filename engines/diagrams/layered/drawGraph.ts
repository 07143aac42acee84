/*
 * Turns a described graph into a finished drawing. Ids become indices, with nodes first and
 * clusters after them; notes become free room beside their targets, and titles become bands. The
 * layout gets only these numbers and returns boxes and routes in the same order as the input, so
 * each result finds its drawing data by index. Edge ends are then moved to the outlines of their
 * nodes, and the pieces are joined from back to front.
 */
import {
  isUpright,
  type Box,
  type Direction,
  type EdgeRoute,
  type GraphNode,
  type Size
} from "../graph/Graph.ts"
import type { DrawingOptions, RenderResult } from "../RenderOptions.ts"
import { meetOutline } from "../shapes/meetOutline.ts"
import type { Shape } from "../shapes/Shape.ts"
import { plainStyle, type ShapeStyle } from "../source/readShapeStyle.ts"
import type { DiagramTexts } from "../source/readTexts.ts"
import { finishDrawing } from "../svg/finishDrawing.ts"
import { renderCluster } from "../svg/renderCluster.ts"
import type { MeasuredLabel } from "../text/Label.ts"
import { layoutGraph } from "./layoutGraph.ts"
import { renderBesideNote } from "./renderBesideNote.ts"
import { renderEdges, type EdgeDrawing } from "./renderEdges.ts"

/** A node as a kind of diagram wants it: how large, and how drawn. */
export interface DrawnNode {
  readonly id: string
  readonly size: Size
  /** The index of the cluster that holds it, or -1. */
  readonly cluster: number
  /**
   * A node without one counts as being in lane 0.
   */
  readonly lane?: number
  /** Edges end at its outline; without it at the box. */
  readonly shape?: Shape | undefined
  readonly render: (box: Box) => string
}

/** A strip along the whole drawing. */
export interface DrawnLane {
  readonly id: string
  readonly title: MeasuredLabel
  readonly style: ShapeStyle
}

export interface DrawnCluster {
  readonly id: string
  readonly title: MeasuredLabel
  /**
   * An index into the same list of clusters, or -1 for one that no other holds.
   */
  readonly cluster: number
  readonly direction?: Direction | undefined
  readonly style?: ShapeStyle
  /** In place of a band with the title. */
  readonly render?: ((box: Box) => string) | undefined
}

export interface DrawnEdge extends EdgeDrawing {
  /** Ids of nodes or clusters. */
  readonly from: string
  readonly to: string
  /**
   * The least distance between the ends in layers, 1 where it is absent.
   */
  readonly length?: number
}

export interface DrawnNote {
  readonly target: string
  readonly side: "left" | "right"
  readonly label: MeasuredLabel
}

export interface GraphDrawing extends DiagramTexts {
  readonly kind: string
  readonly direction: Direction
  readonly nodes: readonly DrawnNode[]
  readonly clusters?: readonly DrawnCluster[]
  readonly edges: readonly DrawnEdge[]
  readonly lanes?: readonly DrawnLane[] | undefined
  readonly notes?: readonly DrawnNote[]
  readonly nodeGap?: number
  readonly layerGap?: number
  readonly endGap?: number
  readonly links?: readonly string[]
}

const bandRoom = 6
const noteGap = 16

/** Lays out and draws a diagram of nodes and edges. */
export function drawGraph(drawing: GraphDrawing, options: DrawingOptions): RenderResult {
  const { kind, nodes, edges, clusters = [], notes = [], direction, links = [] } = drawing
  const { lanes = [] } = drawing
  // All lanes share the deepest band, so their titles line up. Without lanes it is 0.
  const laneHead = lanes.reduce((most, { title }) => Math.max(most, title.height + bandRoom), 0)
  const indices = new Map(nodes.map(({ id }, index) => [id, index]))
  // The layout numbers clusters on from the last node: with 5 nodes, cluster 0 is 5. Notes and
  // edge ends below count on this. A cluster with the id of a node takes its entry.
  for (const [index, { id }] of clusters.entries()) indices.set(id, nodes.length + index)
  const stands = isUpright(direction)
  const rooms = measureRooms(notes, stands)
  // An untitled cluster gets no band at all, not even the spare room. The same depth goes to the
  // layout and to the renderer, so that the title fits the space kept for it.
  const bands = clusters.map(({ title }) => (title.height > 0 ? title.height + bandRoom : 0))
  const layout = layoutGraph({
    nodes: nodes.map(({ id, size, cluster, lane = 0 }): GraphNode => {
      return { ...size, cluster, lane, ...rooms.get(id) }
    }),
    clusters: clusters.map(({ id, cluster, direction: own, title }, index) => ({
      ...rooms.get(id),
      cluster,
      direction: own,
      head: bands[index]!,
      headLength: title.width
    })),
    edges: edges.map(({ from, to, label, length = 1 }) => ({
      from: indices.get(from)!,
      to: indices.get(to)!,
      length,
      label:
        label && label.width > 0
          ? {
              width: label.width + 12,
              height: label.height
            }
          : undefined
    })),
    direction,
    nodeGap: drawing.nodeGap ?? 40,
    layerGap: drawing.layerGap ?? 44,
    endGap: drawing.endGap,
    lanes:
      lanes.length > 0
        ? { head: laneHead, lengths: lanes.map(({ title }) => title.width + bandRoom) }
        : undefined
  })

  // An end at a cluster has an index past the nodes, so it finds no shape and stays on the
  // cluster's border.
  const routes = layout.edges.map((route, index) => {
    const { from, to } = edges[index]!
    const ends = [from, to].map((id) => indices.get(id)!)
    return endAtOutlines(
      route,
      ends.map((end) => [nodes[end]?.shape, layout.nodes[end]] as const)
    )
  })
  const drawnEdges = renderEdges(routes, edges)
  const drawnClusters = layout.clusters.map((box, index) => {
    const { id, title, style = plainStyle, render } = clusters[index]!
    if (render) return render(box)
    return renderCluster({ ...box, padTop: bands[index]! }, title, style, index, id, box.direction)
  })
  const drawnLanes = layout.lanes.map((box, index) => {
    const { id, title, style } = lanes[index]!
    return renderCluster({ ...box, padTop: laneHead }, title, style, index, id, direction)
  })
  const drawnNodes = layout.nodes.map((box, index) => nodes[index]!.render(box))
  const drawnNotes = notes.map(({ target, side, label }) => {
    const index = indices.get(target)!
    // An index past the nodes finds no node box, so it is taken as that of a cluster.
    const box = layout.nodes[index] ?? layout.clusters[index - nodes.length]!
    return renderBesideNote(box, side, label, fitNote(label), noteGap, stands)
  })
  // SVG paints in this order: lanes lie behind everything, nodes cover the lines that reach them,
  // and edge labels stay on top.
  const content = [
    ...drawnLanes,
    drawnEdges.lines,
    ...drawnClusters,
    ...drawnNodes,
    ...drawnNotes,
    drawnEdges.labels
  ]
  const { width, height } = layout
  return finishDrawing({ kind, content: content.join(""), width, height, links }, drawing, options)
}

/** Takes the ends of an edge through the corners of boxes that its nodes leave free. */
function endAtOutlines(
  route: EdgeRoute,
  ends: readonly (readonly [shape: Shape | undefined, box: Box | undefined])[]
): EdgeRoute {
  // A copy, since the points of a route are read-only and only the two ends change.
  const points = [...route.points]
  for (const [index, [shape, box]] of ends.entries()) {
    if (!shape || !box) continue
    const at = index === 0 ? 0 : points.length - 1
    const { x, y } = points[at]!
    // A loop leaves at the side.
    const from = route.isUpright === route.isLoop ? { x: box.x, y } : { x, y: box.y }
    // The other point lies on a middle line of the box, level with the end, or straight above or
    // below it. An upright edge that ends at x 30 is followed from the height of the box's middle,
    // still at x 30, so it keeps its direction.
    points[at] = meetOutline(shape, box, from, { x, y })
  }
  return { ...route, points }
}

/**
 * Both the room kept in the layout and the note as drawn use this size, so they have to agree.
 */
const fitNote = ({ width, height }: MeasuredLabel): Size => ({
  width: width + 20,
  height: height + 12
})

/** What each node has to keep free beside it. */
function measureRooms(notes: readonly DrawnNote[], stands: boolean) {
  const rooms = new Map<string, { before: number; after: number; depth: number }>()
  for (const { target, side, label } of notes) {
    const { width, height } = fitNote(label)
    const room = rooms.get(target) ?? { before: 0, after: 0, depth: 0 }
    const end = side === "left" ? "before" : "after"
    // Notes on one side share the room of the largest, and the gap is part of it. A label of 80 by
    // 20 makes a note of 100 by 32: it takes 116 beside an upright node, but 48 where layers run
    // sideways, since left then means above.
    room[end] = Math.max(room[end], (stands ? width : height) + noteGap)
    // How far the note extends in the direction of the edges. One value serves both sides, so the
    // deeper note decides.
    room.depth = Math.max(room.depth, stands ? height : width)
    rooms.set(target, room)
  }
  return rooms
}
