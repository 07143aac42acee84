import { makeGridCell, type GridCell } from "../../grid/GridCell.ts"
import { measureGrid } from "../../grid/measureGrid.ts"
import { placeGridCells } from "../../grid/placeGridCells.ts"
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { renderShape } from "../../shapes/renderShape.ts"
import type { Shape } from "../../shapes/Shape.ts"
import { findShape } from "../../shapes/shapes.ts"
import { finishDrawing } from "../../svg/finishDrawing.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderLabel } from "../../svg/renderLabel.ts"
import type { MeasuredLabel } from "../../text/Label.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import { blockArrow } from "./blockArrow.ts"
import { drawBlockEdges } from "./drawBlockEdges.ts"
import type { Block, BlockDiagram } from "./parseBlocks.ts"

const gap = 20
const padding = 12
const limit = 220
const rounds = 4

export interface DrawnBlock {
  readonly block: Block
  readonly cell: GridCell
  readonly label: MeasuredLabel
  readonly shape: Shape
}

export function renderBlocks(diagram: BlockDiagram, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  const measure = (text: string, size = fontSize * 0.875) =>
    measureLabel(text, { measurer, size, limit })
  const blocks: DrawnBlock[] = []
  const parents: GridCell[] = []

  const build = (block: Block): GridCell => {
    const label = measure(block.isSpace || block === diagram.root ? "" : block.label)
    const shape = block.arrows.length > 0 ? blockArrow(block.arrows) : findShape(block.shape)
    const isGroup = block.children.length > 0
    const size = isGroup ? { width: label.width + 2 * padding, height: 0 } : shape.fit(label)
    const index = blocks.length
    // The place is taken before the children take theirs.
    blocks.push(undefined as never)
    const cell = makeGridCell({
      index,
      columns: block.columns,
      span: block.span,
      space: block.isSpace,
      head: isGroup && label.height > 0 ? label.height + 4 : 0,
      nw: size.width,
      nh: size.height,
      children: block.children.map(build)
    })
    for (const child of cell.children) parents[child.index] = cell
    blocks[index] = { block, cell, label, shape }
    return cell
  }
  const root = build(diagram.root)
  const naturalWidths = blocks.map(({ cell }) => cell.nw)

  const layOut = () => {
    for (const [index, { cell }] of blocks.entries()) cell.nw = naturalWidths[index]!
    // Inner cells have higher numbers than what holds them.
    for (const { cell } of blocks.toReversed()) {
      if (cell.children.length > 0) measureGrid(cell, gap, cell === root ? 0 : padding)
    }
    Object.assign(root, { w: root.nw, h: root.nh, x: root.nw / 2, y: root.nh / 2 })
    for (const { cell } of blocks) {
      if (cell.children.length > 0) placeGridCells(cell, gap, cell === root ? 0 : padding)
    }
  }

  layOut()
  const byId = new Map(blocks.map((drawn) => [drawn.block.id, drawn]))
  const first = new Map<string, readonly number[]>()
  const labels = diagram.edges.map(({ label }) => measure(label, fontSize * 0.8125))
  const parentOf = (index: number) => parents[index]
  let edges = drawBlockEdges(diagram.edges, labels, byId, parentOf, first)
  for (let round = 1; edges.hasWidened && round < rounds; round++) {
    layOut()
    edges = drawBlockEdges(diagram.edges, labels, byId, parentOf, first)
  }

  const drawn = blocks.slice(1).map((item) => renderBlock(item, diagram))
  const size = { width: root.w, height: root.h }
  return finishDrawing(
    { kind: "block", content: drawn.join("") + edges.svg, ...size },
    diagram,
    options
  )
}

function renderBlock({ block, cell, label, shape }: DrawnBlock, { styles }: BlockDiagram): string {
  if (block.isSpace) return ""
  const { x, y, w, h } = cell
  const style = styles.styleOf(block.id)
  if (block.children.length === 0) {
    const isRigid = block.arrows.length > 0 || /circ/.test(block.shape)
    const size = isRigid ? shape.fit(label) : { width: w, height: h }
    return renderShape(shape, { x, y, ...size }, label, style, block.id)
  }
  const corner = `x="${n(x - w / 2)}" y="${n(y - h / 2)}" width="${n(w)}" height="${n(h)}"`
  return (
    `<rect ${corner} rx="4" fill="var(--_a)" stroke="var(--_b)"${style.shape}/>` +
    renderLabel(label, x, y - h / 2 + padding / 2 + label.height / 2, ' fill="var(--_m)"')
  )
}
