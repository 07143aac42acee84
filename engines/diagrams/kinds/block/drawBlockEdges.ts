import type { GridCell } from "../../grid/GridCell.ts"
import {
  stackParallelEdgeLabels,
  type Rectangle,
  type Segment
} from "../../grid/stackParallelEdgeLabels.ts"
import { widenGridGap } from "../../grid/widenGridGap.ts"
import { edgeSign, lineLooks } from "../../layered/renderEdges.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderPlateLabel } from "../../svg/renderPlateLabel.ts"
import type { MeasuredLabel } from "../../text/Label.ts"
import type { BlockEdge } from "./parseBlocks.ts"
import type { DrawnBlock } from "./renderBlocks.ts"

/** Straight edges from block to block. Where labels lack room, gaps grow and the caller lays out again. */
export function drawBlockEdges(
  edges: readonly BlockEdge[],
  labels: readonly MeasuredLabel[],
  blocks: ReadonlyMap<string, DrawnBlock>,
  parentOf: (index: number) => GridCell | undefined,
  first: Map<string, readonly number[]>
): { readonly svg: string; readonly hasWidened: boolean } {
  const cells = edges.map(({ from, to }) => [blocks.get(from)!.cell, blocks.get(to)!.cell] as const)
  const segments = cells.map(([from, to]) => join(from, to))
  const places = segments.map(({ x1, y1, x2, y2 }, index) => ({
    label: labels[index]!,
    lx: (x1 + x2) / 2,
    ly: (y1 + y2) / 2
  }))
  const groups = new Map<string, number[]>()
  for (const [index, [from, to]] of cells.entries()) {
    const key = [from.index, to.index].toSorted((a, b) => a - b).join(" ")
    groups.set(key, [...(groups.get(key) ?? []), index])
  }
  const obstacles = [...blocks.values()].flatMap(({ block, cell }): Rectangle[] => {
    const { x, y, w, h } = cell
    const isFree = block.isSpace || block.children.length > 0
    return isFree ? [] : [[x - w / 2, y - h / 2, x + w / 2, y + h / 2]]
  })
  let hasWidened = false
  for (const group of groups.values()) {
    const labelled = group.filter((index) => labels[index]!.width > 0)
    if (labelled.length === 0) continue
    const { x1, y1, x2, y2 } = segments[labelled[0]!]!
    const isVertical = x1 === x2
    const extra =
      labelled.length > 1
        ? stackParallelEdgeLabels(labelled, places, segments, obstacles)
        : missingLength(labels[labelled[0]!]!, isVertical, Math.hypot(x2 - x1, y2 - y1))
    const [from, to] = cells[labelled[0]!]!
    if (extra > 0 && widenGridGap(parentOf, from, to, isVertical, extra, first)) hasWidened = true
  }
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

/** From border to border: straight where the blocks face each other, else from middle to middle. */
function join(from: GridCell, to: GridCell): Segment {
  const sharedX = overlap(from.x, from.w, to.x, to.w)
  const sharedY = overlap(from.y, from.h, to.y, to.h)
  if (sharedX !== undefined) {
    const sign = to.y > from.y ? 1 : -1
    return {
      x1: sharedX,
      x2: sharedX,
      y1: from.y + (sign * from.h) / 2,
      y2: to.y - (sign * to.h) / 2
    }
  }
  if (sharedY !== undefined) {
    const sign = to.x > from.x ? 1 : -1
    return {
      y1: sharedY,
      y2: sharedY,
      x1: from.x + (sign * from.w) / 2,
      x2: to.x - (sign * to.w) / 2
    }
  }
  const [dx, dy] = [to.x - from.x, to.y - from.y]
  const reach = ({ w, h }: GridCell) => Math.min(w / 2 / Math.abs(dx), h / 2 / Math.abs(dy))
  const [start, end] = [reach(from), 1 - reach(to)]
  return {
    x1: from.x + dx * start,
    y1: from.y + dy * start,
    x2: from.x + dx * end,
    y2: from.y + dy * end
  }
}

/** The middle of what two spans share. */
function overlap(a: number, aSize: number, b: number, bSize: number): number | undefined {
  const start = Math.max(a - aSize / 2, b - bSize / 2)
  const end = Math.min(a + aSize / 2, b + bSize / 2)
  return end - start > 8 ? (start + end) / 2 : undefined
}

function drawEdge(
  { line, startMarker, endMarker }: BlockEdge,
  { x1, y1, x2, y2 }: Segment
): string {
  if (line === "invisible") return ""
  const length = Math.hypot(x2 - x1, y2 - y1) || 1
  const [dx, dy] = [(x2 - x1) / length, (y2 - y1) / length]
  const [start, end] = [edgeSign(startMarker), edgeSign(endMarker)]
  const [back, ahead] = [start?.room ?? 0, end?.room ?? 0]
  const color = "var(--_l)"
  const path = `M${n(x1 + dx * back)} ${n(y1 + dy * back)}L${n(x2 - dx * ahead)} ${n(y2 - dy * ahead)}`
  const signs =
    (start?.render({ x: x1, y: y1, directionX: -dx, directionY: -dy }, color) ?? "") +
    (end?.render({ x: x2, y: y2, directionX: dx, directionY: dy }, color) ?? "")
  return `<g fill="none" stroke="${color}" stroke-width="1.25"><path d="${path}"${lineLooks[line]}/>${signs}</g>`
}
