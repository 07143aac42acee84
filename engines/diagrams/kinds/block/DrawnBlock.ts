import type { Box } from "../../graph/Graph.ts"
import type { GridCell } from "../../grid/GridCell.ts"
import type { Shape } from "../../shapes/Shape.ts"
import type { MeasuredLabel } from "../../text/Label.ts"
import type { Block } from "./parseBlocks.ts"

export interface DrawnBlock {
  readonly block: Block
  readonly cell: GridCell
  readonly label: MeasuredLabel
  readonly shape: Shape
}

/** Where a block is drawn. Most fill their cell; circles and thick arrows keep their form. */
export function boxOf({ block, cell, label, shape }: DrawnBlock): Box {
  const { x, y, w: width, h: height } = cell
  const isRigid = block.arrows.length > 0 || /circ/.test(block.shape)
  return isRigid && block.children.length === 0
    ? { x, y, ...shape.fit(label) }
    : { x, y, width, height }
}
