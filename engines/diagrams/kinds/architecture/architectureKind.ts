/*
 * Draws an architecture diagram as SVG, from parsed items and edges. Sizes are worked out from the
 * inside out: a group is laid out on a grid of its own after the groups within it, because its
 * size depends on theirs. Positions then go from the outside in, which turns places inside a group
 * into boxes in the drawing. Services are shifted in those same boxes to straighten edges, and
 * drawing starts after that, so lines and items agree on where things stand.
 */
import type { Box, Point, Size } from "../../graph/Graph.ts"
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { finishDrawing } from "../../svg/finishDrawing.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { hasIcon, renderIcon } from "../../svg/icons.ts"
import { renderEdgeMarker } from "../../svg/renderEdgeMarker.ts"
import { renderLabel, renderLeftAlignedLabel } from "../../svg/renderLabel.ts"
import { renderPlateLabel } from "../../svg/renderPlateLabel.ts"
import type { MeasuredLabel } from "../../text/Label.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import type { DiagramKind } from "../kinds.ts"
import { findPort, iconSize, ways } from "./findPort.ts"
import {
  parseArchitecture,
  type Architecture,
  type ArchitectureEnd,
  type ArchitectureItem
} from "./parseArchitecture.ts"
import { placeOnGrid } from "./placeOnGrid.ts"
import { straightenEdges } from "./straightenEdges.ts"

/**
 * The lookahead also rules out the shorter match, so "architecture-beta2" does not pass as
 * "architecture".
 */
export const architectureKind: DiagramKind = {
  keyword: /^architecture(?:-beta)?(?![\w-])/,
  render: (source, options) => renderArchitecture(parseArchitecture(source), options)
}

/**
 * Between neighbouring columns and rows, in groups as well as at the top level.
 */
const gap = 64
/**
 * Between the border of a group and its content, on all four sides.
 */
const padding = 24

/**
 * Covers the content alone. The head and padding of a group are added by `sizeOf`, so the two
 * sizes of a group must not be mixed up.
 */
interface Layout extends Size {
  /** The middle of each item inside, from the top left corner. */
  readonly places: ReadonlyMap<string, Point>
}

function renderArchitecture(diagram: Architecture, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  const items = [...diagram.items.values()]
  const labels = new Map(
    items.map(({ id, label }) => [
      id,
      measureLabel(label, { measurer, size: fontSize * 0.8125, limit: 140 })
    ])
  )
  const layouts = new Map<string | undefined, Layout>()
  // For a group this reads its finished layout, so it must not be called for one that has not been
  // laid out yet. Content of 200 by 100 under a head of 90 by 20 gives a group of 248 by 168.
  const sizeOf = (item: ArchitectureItem): Size => {
    if (item.kind === "junction") return { width: 8, height: 8 }
    const label = labels.get(item.id)!
    if (item.kind === "service") {
      return { width: Math.max(iconSize, label.width), height: iconSize + label.height + 4 }
    }
    const inner = layouts.get(item.id)!
    const head = groupHead(item, label)
    return {
      width: Math.max(inner.width, head.width) + 2 * padding,
      height: inner.height + head.height + 2 * padding
    }
  }
  // Groups come before what they hold, so the last ones are the innermost.
  const held = new Map<string | undefined, ArchitectureItem[]>([[undefined, []]])
  // Every item gets a list, so a group that holds nothing still has an empty one to lay out.
  for (const { id } of items) held.set(id, [])
  for (const item of items) held.get(item.parent)!.push(item)
  for (const group of items.filter(({ kind }) => kind === "group").toReversed()) {
    layouts.set(group.id, layOut(diagram, held.get(group.id)!, sizeOf))
  }
  layouts.set(undefined, layOut(diagram, held.get(undefined)!, sizeOf))

  const boxes = new Map<string, Box>()
  // Moves the places of one layout to where its top left corner stands in the drawing, then does
  // the same for each group in it. The depth of the recursion is that of the nesting.
  const place = (group: string | undefined, left: number, top: number) => {
    for (const [id, { x, y }] of layouts.get(group)!.places) {
      const item = diagram.items.get(id)!
      const size = sizeOf(item)
      boxes.set(id, { x: left + x, y: top + y, ...size })
      if (item.kind !== "group") continue
      const head = groupHead(item, labels.get(id)!)
      const inner = layouts.get(id)!
      // The content is centred across the group, since a wide head can make the group wider than
      // what it holds, but it starts right below the head. For a group 168 high with its middle at
      // 100 and a head of 20, that is at 100 - 84 + 24 + 20 = 60.
      place(id, left + x - inner.width / 2, top + y - size.height / 2 + padding + head.height)
    }
  }
  place(undefined, 0, 0)
  const size = layouts.get(undefined)!
  // Needs every box, and has to run before the edges are drawn, because they find their ends from
  // these boxes.
  straightenEdges(diagram, boxes, size)

  let [groups, services] = ["", ""]
  for (const item of items) {
    const box = boxes.get(item.id)!
    if (item.kind === "group") groups += renderGroup(item, box, labels.get(item.id)!)
    if (item.kind === "service") services += renderService(item, box, labels.get(item.id)!)
  }
  const edges = diagram.edges.map(({ from, to, label }) => {
    const text = measureLabel(label, { measurer, size: fontSize * 0.75, limit: 120 })
    return renderEdge(from, to, text, diagram, boxes)
  })
  // SVG paints in document order: groups lie at the back, lines pass beneath services, and edge
  // labels end up on top.
  const body = `${groups}${edges.map(({ line }) => line).join("")}${services}${edges.map(({ label }) => label).join("")}`
  return finishDrawing({ kind: "architecture", content: body, ...size }, diagram, options)
}

/**
 * Without a text or an icon the head has no height, so a bare group spends no room on it. Sizing,
 * placing and drawing all use this, which keeps the content clear of the head.
 */
const groupHead = ({ icon }: ArchitectureItem, label: MeasuredLabel): Size => ({
  width: label.width + (hasIcon(icon) ? 24 : 0),
  height: label.height > 0 || hasIcon(icon) ? Math.max(label.height, 20) : 0
})

/** Puts what a group holds on a grid, whose columns and rows are as large as their largest item. */
function layOut(
  diagram: Architecture,
  held: readonly ArchitectureItem[],
  sizeOf: (item: ArchitectureItem) => Size
): Layout {
  const index = new Map(held.map(({ id }, at) => [id, at]))
  /** The item of this group that holds another one, however deep. */
  const heldBy = (id: string): number | undefined => {
    // Climbs through the parents until one is a direct member of this group. An edge between
    // deeply nested items thus counts as one between the members that contain them.
    for (let at: string | undefined = id; at !== undefined; at = diagram.items.get(at)!.parent) {
      const found = index.get(at)
      if (found !== undefined) return found
    }
    return undefined
  }
  // A lone item has no neighbours to stand beside, so the edges need not be searched.
  const edges = held.length > 1 ? diagram.edges : []
  const cells = placeOnGrid(
    held.length,
    edges.flatMap(({ from, to }) => {
      // An edge that leaves this group, or that stays within one member, says nothing about how
      // the members stand to each other.
      const [a, b] = [heldBy(from.id), heldBy(to.id)]
      if (a === undefined || b === undefined || a === b) return []
      return [{ from: a, to: b, fromSide: from.side, toSide: to.side }]
    })
  )
  // Finds the middle of each column or row. Grid numbers can be negative, hence the sorting, and
  // an unused number takes no room. Sizes of 44 and 80 give middles at 22 and 148 and a total of
  // 188.
  const spread = (key: "column" | "row", dimension: "width" | "height") => {
    const sizes = new Map<number, number>()
    for (const [at, cell] of cells.entries()) {
      sizes.set(cell[key], Math.max(sizes.get(cell[key]) ?? 0, sizeOf(held[at]!)[dimension]))
    }
    const middles = new Map<number, number>()
    let end = 0
    for (const [line, size] of [...sizes].toSorted(([a], [b]) => a - b)) {
      middles.set(line, end + size / 2)
      end += size + gap
    }
    // The loop adds a gap after the last line too, which is taken off here. Without items that
    // would give a negative total, so it stops at 0.
    return { middles, total: Math.max(0, end - gap) }
  }
  const [columns, rows] = [spread("column", "width"), spread("row", "height")]
  const places = new Map(
    held.map(({ id }, at) => {
      const { column, row } = cells[at]!
      return [id, { x: columns.middles.get(column)!, y: rows.middles.get(row)! }]
    })
  )
  return { width: columns.total, height: rows.total, places }
}

function renderGroup(
  item: ArchitectureItem,
  { x, y, width, height }: Box,
  label: MeasuredLabel
): string {
  const [left, top] = [x - width / 2, y - height / 2]
  const box = `x="${n(left)}" y="${n(top)}" width="${n(width)}" height="${n(height)}" rx="6"`
  const head = groupHead(item, label)
  const icon = hasIcon(item.icon) ? renderIcon(item.icon, left + 10, top + 10, 18) : ""
  const textLeft = left + (icon ? 34 : 12)
  const text = renderLeftAlignedLabel(
    label,
    textLeft,
    top + 10 + (head.height - label.height) / 2,
    ' fill="var(--_m)"'
  )
  return `<rect ${box} fill="var(--_a)" fill-opacity="0.5" stroke="var(--_b)"/>${icon}${text}`
}

function renderService(
  { icon }: ArchitectureItem,
  { x, y, height }: Box,
  label: MeasuredLabel
): string {
  const top = y - height / 2
  const box = `x="${n(x - iconSize / 2)}" y="${n(top)}" width="${iconSize}" height="${iconSize}" rx="6"`
  // A service whose icon is not known gets the server picture. The offsets centre its 26 units in
  // the square of 44, with 9 left on each side.
  const picture = renderIcon(hasIcon(icon) ? icon : "server", x - 13, top + 9, 26)
  return (
    `<rect ${box} fill="var(--_n)" stroke="var(--_l)"/>${picture}` +
    renderLabel(label, x, top + iconSize + 4 + label.height / 2)
  )
}

/** Leaves and enters at the sides that the source names, with at most two corners. */
function renderEdge(
  from: ArchitectureEnd,
  to: ArchitectureEnd,
  text: MeasuredLabel,
  { items }: Architecture,
  boxes: ReadonlyMap<string, Box>
): { readonly line: string; readonly label: string } {
  const [start, end] = [findPort(from, items, boxes), findPort(to, items, boxes)]
  const [startX, startY] = ways[from.side]
  const [endX, endY] = ways[to.side]
  const corners: Point[] = []
  // Two sideways ends bend halfway between them, and need no corner when they are level: from (0,
  // 0) to (100, 40) the line turns at (50, 0) and (50, 40). Two upright ends do the same with the
  // axes swapped. A mixed pair needs one corner, where the sideways line of one end crosses the
  // upright line of the other.
  if (startX !== 0 && endX !== 0) {
    const x = (start.x + end.x) / 2
    if (start.y !== end.y) corners.push({ x, y: start.y }, { x, y: end.y })
  } else if (startY !== 0 && endY !== 0) {
    const y = (start.y + end.y) / 2
    if (start.x !== end.x) corners.push({ x: start.x, y }, { x: end.x, y })
  } else corners.push(startX !== 0 ? { x: end.x, y: start.y } : { x: start.x, y: end.y })
  const points = [start, ...corners, end]
  const path = `M${points.map(({ x, y }) => `${n(x)} ${n(y)}`).join("L")}`
  // The signs are turned round because a side's direction leads away from its item, while the
  // arrow points at it.
  const arrows =
    (from.hasArrow
      ? renderEdgeMarker("arrow_point", start.x, start.y, -startX, -startY, "var(--_l)")
      : "") +
    (to.hasArrow ? renderEdgeMarker("arrow_point", end.x, end.y, -endX, -endY, "var(--_l)") : "")
  const line = `<path d="${path}" fill="none" stroke="var(--_l)" stroke-width="1.5" stroke-linejoin="round"/>${arrows}`
  // With two corners the label sits on the stretch between them. Otherwise it sits on the first
  // stretch, which is the whole line when there is no corner.
  const [a, b] = corners.length === 2 ? corners : [start, corners[0] ?? end]
  return { line, label: renderPlateLabel(text, (a!.x + b!.x) / 2, (a!.y + b!.y) / 2) }
}
