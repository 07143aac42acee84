/*
 * Draws a parsed block tree as SVG. The tree is flattened once into `blocks`, where the position
 * of an entry is also the number of its cell. Sizes are then measured from the inner cells
 * outward, and places are given from the root inward. The edges are drawn from the placed cells,
 * and as long as that reports a widening, layout and edges are done again for a limited number of
 * rounds. Last come the blocks, followed by the edges.
 */
import { makeGridCell, type GridCell } from "../../grid/GridCell.ts"
import { measureGrid } from "../../grid/measureGrid.ts"
import { placeGridCells } from "../../grid/placeGridCells.ts"
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { renderShape } from "../../shapes/renderShape.ts"
import { findShape } from "../../shapes/shapes.ts"
import { finishDrawing } from "../../svg/finishDrawing.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderLabel } from "../../svg/renderLabel.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import { blockArrow } from "./blockArrow.ts"
import { drawBlockEdges } from "./drawBlockEdges.ts"
import { boxOf, type DrawnBlock } from "./DrawnBlock.ts"
import type { Block, BlockDiagram } from "./parseBlocks.ts"

const gap = 20
const padding = 12
const limit = 220
/**
 * The first drawing counts as a round, so at most three repeats follow it.
 */
const rounds = 4

export function renderBlocks(diagram: BlockDiagram, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  const measure = (text: string, size = fontSize * 0.875) =>
    measureLabel(text, { measurer, size, limit })
  const blocks: DrawnBlock[] = []
  const parents: GridCell[] = []

  const build = (block: Block): GridCell => {
    const { fontSize: size } = diagram.styles.styleOf(block.id)
    const label = measure(block.isSpace || block === diagram.root ? "" : block.label, size)
    const shape = block.arrows.length > 0 ? blockArrow(block.arrows) : findShape(block.shape)
    const isGroup = block.children.length > 0
    // A group needs at least the width of its label with padding on both sides. Its height starts
    // at 0 because it depends on the children, which are measured later.
    const natural = isGroup ? { width: label.width + 2 * padding, height: 0 } : shape.fit(label)
    const index = blocks.length
    // The place is taken before the children take theirs.
    blocks.push(undefined as never)
    // The head keeps room for the label above the children, with 4 to spare. A label without
    // height reserves nothing.
    const cell = makeGridCell({
      index,
      columns: block.columns,
      span: block.span,
      space: block.isSpace,
      head: isGroup && label.height > 0 ? label.height + 4 : 0,
      nw: natural.width,
      nh: natural.height,
      children: block.children.map(build)
    })
    // The root is nobody's child, so looking up its parent gives undefined.
    for (const child of cell.children) parents[child.index] = cell
    blocks[index] = { block, cell, label, shape }
    return cell
  }
  const root = build(diagram.root)
  // Copied before the first layout, so that each round starts from the same widths and not from
  // those that the round before left in the cells.
  const naturalWidths = blocks.map(({ cell }) => cell.nw)

  const layOut = () => {
    for (const [index, { cell }] of blocks.entries()) cell.nw = naturalWidths[index]!
    // Inner cells have higher numbers than what holds them.
    for (const { cell } of blocks.toReversed()) {
      // Cells without children keep their natural size. The root gets no padding, unlike the
      // groups inside it.
      if (cell.children.length > 0) measureGrid(cell, gap, cell === root ? 0 : padding)
    }
    // The root has no parent to place it, so it gets its size and centre here, before the loop
    // below places its children from it. A centre at half its size puts its top left corner at 0,
    // 0.
    Object.assign(root, { w: root.nw, h: root.nh, x: root.nw / 2, y: root.nh / 2 })
    // Going forward means that a group has its own place before its children get theirs.
    for (const { cell } of blocks) {
      if (cell.children.length > 0) placeGridCells(cell, gap, cell === root ? 0 : padding)
    }
  }

  layOut()
  const byId = new Map(blocks.map((drawn) => [drawn.block.id, drawn]))
  // The same map goes into each round, so entries put there by one round are still present in the
  // next.
  const first = new Map<string, readonly number[]>()
  const labels = diagram.edges.map(({ label }) => measure(label, fontSize * 0.8125))
  const parentOf = (index: number) => parents[index]
  let edges = drawBlockEdges(diagram.edges, labels, byId, parentOf, first)
  for (let round = 1; edges.hasWidened && round < rounds; round++) {
    layOut()
    edges = drawBlockEdges(diagram.edges, labels, byId, parentOf, first)
  }

  // The root itself is not drawn. A group comes before its children in the list, so its rectangle
  // lies beneath them, and the edges lie on top.
  const drawn = blocks.slice(1).map((item) => renderBlock(item, diagram))
  const size = { width: root.w, height: root.h }
  return finishDrawing(
    { kind: "block", content: drawn.join("") + edges.svg, ...size },
    diagram,
    options
  )
}

function renderBlock(drawn: DrawnBlock, { styles }: BlockDiagram): string {
  const { block, label, shape } = drawn
  if (block.isSpace) return ""
  const box = boxOf(drawn)
  // A group that was written without children ends up here too and is drawn as an ordinary shape.
  if (block.children.length === 0) {
    return renderShape(shape, box, [label], styles.styleOf(block.id), block.id)
  }
  const { x, y, width, height } = box
  const style = styles.styleOfGroup(block.id)
  // A box is given by its centre and a `rect` by its corner: a centre at x 100 with a width of 60
  // gives a left side of 70.
  const [left, top] = [x - width / 2, y - height / 2]
  const corner = `x="${n(left)}" y="${n(top)}" width="${n(width)}" height="${n(height)}"`
  const fill = ` fill="${style.color ?? "var(--_m)"}"`
  return (
    `<rect ${corner} rx="4" fill="var(--_a)" stroke="var(--_b)"${style.shape}/>` +
    renderLabel(label, x, top + padding / 2 + label.height / 2, fill)
  )
}
