/*
 * Draws a mindmap around a root at the origin in two passes. The first goes from the leaves up and
 * measures labels, shapes and the room each subtree needs. The top branches are then shared
 * between the right and left side, and the second pass goes outward, with place drawing a node and
 * placeAll spreading its children and linking them to it. Both add to the same strings and bounds,
 * from which the final shift and size are taken.
 */
import type { Size } from "../../graph/Graph.ts"
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { renderShape } from "../../shapes/renderShape.ts"
import type { Shape } from "../../shapes/Shape.ts"
import { findShape } from "../../shapes/shapes.ts"
import { plainStyle } from "../../source/readShapeStyle.ts"
import { finishDrawing } from "../../svg/finishDrawing.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { hasIcon } from "../../svg/icons.ts"
import { renderLabel } from "../../svg/renderLabel.ts"
import { seriesColor } from "../../svg/seriesColor.ts"
import type { MeasuredLabel } from "../../text/Label.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import type { DiagramKind } from "../kinds.ts"
import { parseMindmap, type MindNode, type Mindmap } from "./parseMindmap.ts"

export const mindmapKind: DiagramKind = {
  keyword: /^mindmap(?![\w-])/,
  render: (source, options) => renderMindmap(parseMindmap(source), options)
}

const levelGap = 48
const siblingGap = 12

interface Branch extends Size {
  readonly node: MindNode
  readonly label: MeasuredLabel
  /**
   * Undefined for a plain text below the root, which gets a line under it instead of an outline.
   */
  readonly shape: Shape | undefined
  readonly children: readonly Branch[]
  /** What it takes with all that hangs on it. */
  readonly room: number
}

/** The root stands in the middle; its branches share both sides. */
function renderMindmap(map: Mindmap, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  const measure = (node: MindNode, depth: number): Branch => {
    // With a font size of 16 the root gets 16, its children 14 and all deeper nodes 13.
    const size = fontSize * (depth === 0 ? 1 : depth === 1 ? 0.875 : 0.8125)
    const text = node.icon && hasIcon(node.icon) ? `fa:fa-${node.icon} ${node.label}` : node.label
    const label = measureLabel(text, { measurer, size, limit: depth === 0 ? 220 : 180 })
    const children = node.children.map((child) => measure(child, depth + 1))
    const shape = node.shape === "plain" && depth > 0 ? undefined : findShape(node.shape)
    const own = shape?.fit(label) ?? { width: label.width + 8, height: label.height + 8 }
    // A node needs its own height or that of its stacked children, whichever is more, so
    // neighbouring subtrees don't overlap.
    return { node, label, shape, children, ...own, room: Math.max(own.height, sumRooms(children)) }
  }
  const root = measure(map.root, 0)
  const sides = shareSides(root.children)
  let [left, right, top, bottom] = [0, 0, 0, 0]
  let [lines, nodes] = ["", ""]

  // x is the edge that faces the root and y the middle of the node. The sign is 1 to the right and
  // -1 to the left, so the same sums serve both sides.
  const place = (branch: Branch, x: number, y: number, sign: number, color: string) => {
    const { label, shape, width, height } = branch
    const middle = x + (sign * width) / 2
    left = Math.min(left, middle - width / 2)
    right = Math.max(right, middle + width / 2)
    top = Math.min(top, y - height / 2)
    bottom = Math.max(bottom, y + height / 2)
    if (shape) {
      const style = { ...plainStyle, shape: ` style="stroke:${color}"` }
      nodes += renderShape(
        shape,
        { x: middle, y, width, height },
        [label],
        style,
        branch.node.label
      )
    } else {
      // Plain texts stand on their line.
      const underline = `M${n(x)} ${n(y + height / 2)}h${n(sign * width)}`
      lines += `<path d="${underline}" stroke="${color}"/>`
      nodes += renderLabel(label, middle, y)
    }
    // Links leave from the far edge, for a plain text at the height of its underline. The children
    // are still centred on y, and the whole subtree keeps the colour of its top branch.
    placeAll(branch.children, x + sign * width, shape ? y : y + height / 2, y, sign, () => color)
  }
  const placeAll = (
    branches: readonly Branch[],
    fromX: number,
    fromY: number,
    centre: number,
    sign: number,
    colorOf: (branch: Branch) => string
  ) => {
    // The children are centred as one block. Rooms of 30 and 50 take 92 with the gap, so the block
    // starts 46 above the centre and the middles lie at -31 and 21.
    let y = centre - sumRooms(branches) / 2
    for (const branch of branches) {
      const middle = y + branch.room / 2
      const x = fromX + sign * levelGap
      const end = branch.shape ? middle : middle + branch.height / 2
      // Both control points lie halfway across at the heights of the two ends, so the curve leaves
      // and arrives level.
      const bend = fromX + (sign * levelGap) / 2
      const path = `M${n(fromX)} ${n(fromY)}C${n(bend)} ${n(fromY)} ${n(bend)} ${n(end)} ${n(x)} ${n(end)}`
      lines += `<path d="${path}" stroke="${colorOf(branch)}"/>`
      place(branch, x, middle, sign, colorOf(branch))
      y += branch.room + siblingGap
    }
  }
  // Colours go by the order in the source, before the sides are split. The keys are the branch
  // objects themselves, which slice passes on unchanged.
  const colors = new Map(root.children.map((branch, index) => [branch, seriesColor(index)]))
  const colorOf = (branch: Branch) => colors.get(branch)!
  placeAll(sides.right, root.width / 2, 0, 0, 1, colorOf)
  placeAll(sides.left, -root.width / 2, 0, 0, -1, colorOf)
  // The root's children are placed already, so it goes in without them; otherwise they would be
  // drawn twice.
  place({ ...root, children: [] }, -root.width / 2, 0, 1, "var(--_l)")

  // Nodes left of or above the origin have negative coordinates; the shift brings the whole
  // drawing to 0.
  const body =
    `<g transform="translate(${n(-left)} ${n(-top)})">` +
    `<g fill="none" stroke-width="1.75">${lines}</g>${nodes}</g>`
  const size = { width: right - left, height: bottom - top }
  return finishDrawing({ kind: "mindmap", content: body, ...size }, map, options)
}

const sumRooms = (branches: readonly Branch[]): number =>
  branches.reduce((sum, { room }) => sum + room + siblingGap, branches.length > 0 ? -siblingGap : 0)

/** The first branches go right until that side has half of the height. */
function shareSides(branches: readonly Branch[]) {
  // Four rooms of 40 take 196 with gaps, so half is 98. The running sum is 52, then 104, so two go
  // right and two left.
  const half = sumRooms(branches) / 2
  let taken = 0
  const count = branches.findIndex((branch) => {
    taken += branch.room + siblingGap
    return taken >= half
  })
  // Up to two branches all go right. With more, the one that reaches the half still belongs to the
  // right side.
  const end = branches.length > 2 ? count + 1 : branches.length
  return { right: branches.slice(0, end), left: branches.slice(end) }
}
