import type { PartPath } from "../../../office-files/index.ts"
import type { ComputeContext } from "../inherited/ComputeContext.ts"
import type { ComputedOutline } from "../inherited/ComputedPaint.ts"
import { computeOutline, mergeComputedOutline } from "../inherited/paint/computeOutline.ts"
import type { CellBorders, TableSide } from "../shapes/ShapeNode.ts"
import type { TableBorders, TableBorderSegments } from "./ComputedTable.ts"

const SIDES: readonly TableSide[] = ["top", "bottom", "left", "right"]

/** Nothing when no side has an entry. */
export function bySide<Entry>(
  entryOf: (side: TableSide) => Entry | undefined
): { readonly [side in TableSide]?: Entry } | undefined {
  let entries: { [side in TableSide]?: Entry } | undefined
  for (const side of SIDES) {
    const entry = entryOf(side)
    if (entry !== undefined) (entries ??= {})[side] = entry
  }
  return entries
}

/** The borders that the cell states itself. */
export function computeCellBorders(
  context: ComputeContext,
  borders: CellBorders | undefined,
  partPath: PartPath
): TableBorders<ComputedOutline> | undefined {
  return (
    borders &&
    bySide((side) => {
      const line = borders[side]
      return line && computeOutline(context, line, partPath)
    })
  )
}

/** The cell's own borders over those of the style. */
export function mergeTableCellBorders(
  styled: TableBorders<ComputedOutline> | undefined,
  own: TableBorders<ComputedOutline> | undefined
): TableBorders<ComputedOutline> | undefined {
  if (!own) return styled
  return bySide((side) => {
    const border = own[side]
    return border ? mergeComputedOutline(styled?.[side], border) : styled?.[side]
  })
}

/** A side that has a border of its own needs none of the style's. */
export function styleBorderSegments(
  segments: TableBorderSegments<ComputedOutline> | undefined,
  own: CellBorders | undefined
): TableBorderSegments<ComputedOutline> | undefined {
  return segments && bySide((side) => (own?.[side] ? undefined : segments[side]))
}
