/*
 * Draws the edges between blocks as straight lines, with their labels on top. Each line is cut
 * where it leaves its two blocks, and a label starts out at the middle of what remains. Labels
 * between the same two blocks are spread along their edges when they collide. Where the length is
 * too short, a gap of the grid grows, and the returned flag says that the blocks must be placed
 * again. The same `first` map has to be handed in on each round, because widening is measured from
 * the gaps it remembers.
 */
import type { Box, Point } from "../../graph/Graph.ts"
import type { GridCell } from "../../grid/GridCell.ts"
import {
  stackParallelEdgeLabels,
  type Rectangle,
  type Segment
} from "../../grid/stackParallelEdgeLabels.ts"
import { widenGridGap } from "../../grid/widenGridGap.ts"
import { edgeSign, lineLooks } from "../../layered/renderEdges.ts"
import { meetOutline } from "../../shapes/meetOutline.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderPlateLabel } from "../../svg/renderPlateLabel.ts"
import type { MeasuredLabel } from "../../text/Label.ts"
import { boxOf, type DrawnBlock } from "./DrawnBlock.ts"
import type { BlockEdge } from "./parseBlocks.ts"

/** Straight edges from block to block. Where labels lack room, gaps grow and the caller lays out again. */
export function drawBlockEdges(
  edges: readonly BlockEdge[],
  labels: readonly MeasuredLabel[],
  blocks: ReadonlyMap<string, DrawnBlock>,
  parentOf: (index: number) => GridCell | undefined,
  first: Map<string, readonly number[]>
): { readonly svg: string; readonly hasWidened: boolean } {
  const ends = edges.map(({ from, to }) => [blocks.get(from)!, blocks.get(to)!] as const)
  const segments = ends.map(([from, to]) => join(from, to))
  const places = segments.map(({ x1, y1, x2, y2 }, index) => ({
    label: labels[index]!,
    lx: (x1 + x2) / 2,
    ly: (y1 + y2) / 2
  }))
  const groups = new Map<string, number[]>()
  for (const [index, [from, to]] of ends.entries()) {
    // Sorting the two indices puts both directions in one group: an edge from 3 to 7 and one from
    // 7 to 3 share the key "3 7".
    const key = [from.cell.index, to.cell.index].toSorted((a, b) => a - b).join(" ")
    const group = groups.get(key)
    if (group) group.push(index)
    else groups.set(key, [index])
  }
  const obstacles = [...blocks.values()].flatMap((drawn): Rectangle[] => {
    // A block with children is no obstacle, or labels between the blocks inside it would always be
    // blocked.
    if (drawn.block.isSpace || drawn.block.children.length > 0) return []
    const { x, y, width, height } = boxOf(drawn)
    return [[x - width / 2, y - height / 2, x + width / 2, y + height / 2]]
  })
  let hasWidened = false
  for (const group of groups.values()) {
    const labelled = group.filter((index) => labels[index]!.width > 0)
    if (labelled.length === 0) continue
    const { x1, y1, x2, y2 } = segments[labelled[0]!]!
    const isVertical = x1 === x2
    // Several labels may be moved within `places` here, while a single one keeps the middle and
    // just needs a long enough edge. A label 20 high on an upright edge of 45 lacks 20 + 40 - 45 =
    // 15.
    const extra =
      labelled.length > 1
        ? stackParallelEdgeLabels(labelled, places, segments, obstacles)
        : missingLength(labels[labelled[0]!]!, isVertical, Math.hypot(x2 - x1, y2 - y1))
    const [from, to] = ends[labelled[0]!]!
    if (extra > 0 && widenGridGap(parentOf, from.cell, to.cell, isVertical, extra, first))
      hasWidened = true
  }
  // The plates follow all the lines, so no edge is painted over a label.
  const lines = edges.map((edge, index) => drawEdge(edge, segments[index]!))
  const plates = places.map(({ label, lx, ly }) => renderPlateLabel(label, lx, ly))
  return { svg: lines.join("") + plates.join(""), hasWidened }
}

/** Between a label and both ends of its edge a little of the line shows. */
const missingLength = (
  { width, height }: MeasuredLabel,
  isVertical: boolean,
  length: number
): number => Math.max(0, (isVertical ? height : width) + 40 - length)

/** From outline to outline: straight where the blocks face each other, else from middle to middle. */
function join(from: DrawnBlock, to: DrawnBlock): Segment {
  const [a, b] = [boxOf(from), boxOf(to)]
  // A shared stretch across is tried first and gives an upright line; one along the height gives a
  // level line. Blocks 80 wide with middles at 100 and 130 share 90 to 140, so the line runs at x
  // 115.
  const x = findShared(a.x, a.width, b.x, b.width)
  const y = x === undefined ? findShared(a.y, a.height, b.y, b.height) : undefined
  const [start, end] = [a, b].map((box) => ({ x: x ?? box.x, y: y ?? box.y })) as [Point, Point]
  const { x: x1, y: y1 } = leave(from, a, start, end)
  const { x: x2, y: y2 } = leave(to, b, end, start)
  return { x1, y1, x2, y2 }
}

/** Where the way from a point in a block to another point leaves the block. */
function leave({ block, shape }: DrawnBlock, box: Box, from: Point, to: Point): Point {
  const [dx, dy] = [to.x - from.x, to.y - from.y]
  // The share of the way at which the nearest border is reached. From x 10 in a box 80 wide around
  // 0, a level way of 60 gives 30 / 60 = 0.5 and leaves at 40. A direction without movement
  // divides by zero, and the infinite result loses to the other.
  const part = Math.min(
    (box.width / 2 + Math.sign(dx) * (box.x - from.x)) / Math.abs(dx),
    (box.height / 2 + Math.sign(dy) * (box.y - from.y)) / Math.abs(dy)
  )
  // Both points are the same, as for an edge from a block to itself, so there is no direction to
  // follow.
  if (!Number.isFinite(part)) return from
  const border = { x: from.x + dx * part, y: from.y + dy * part }
  // Containers are cut at their rectangle, other blocks at the outline of their shape.
  return block.children.length > 0 ? border : meetOutline(shape, box, from, border)
}

/** The middle of what two spans share, where that is enough for an edge. */
function findShared(a: number, aSize: number, b: number, bSize: number): number | undefined {
  const start = Math.max(a - aSize / 2, b - bSize / 2)
  const end = Math.min(a + aSize / 2, b + bSize / 2)
  // A sliver in common is too little: the overlap must exceed 8 and a quarter of the smaller span,
  // so two spans of 80 need more than 20.
  return end - start > Math.max(8, Math.min(aSize, bSize) / 4) ? (start + end) / 2 : undefined
}

function drawEdge(
  { line, startMarker, endMarker }: BlockEdge,
  { x1, y1, x2, y2 }: Segment
): string {
  // This drops the line and its markers alone. The label of an invisible edge is still drawn and
  // can still widen a gap.
  if (line === "invisible") return ""
  // An edge without length would divide by zero; with 1 its direction becomes (0, 0).
  const length = Math.hypot(x2 - x1, y2 - y1) || 1
  const [dx, dy] = [(x2 - x1) / length, (y2 - y1) / length]
  const [start, end] = [edgeSign(startMarker), edgeSign(endMarker)]
  const [back, ahead] = [start?.room ?? 0, end?.room ?? 0]
  const color = "var(--_l)"
  // The line stops short by the room of each marker, while the markers themselves are placed at
  // the full ends.
  const path = `M${n(x1 + dx * back)} ${n(y1 + dy * back)}L${n(x2 - dx * ahead)} ${n(y2 - dy * ahead)}`
  const signs =
    (start?.render({ x: x1, y: y1, directionX: -dx, directionY: -dy }, color) ?? "") +
    (end?.render({ x: x2, y: y2, directionX: dx, directionY: dy }, color) ?? "")
  return `<g fill="none" stroke="${color}" stroke-width="1.25"><path d="${path}"${lineLooks[line]}/>${signs}</g>`
}
