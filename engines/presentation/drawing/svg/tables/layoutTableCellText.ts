import type { RendererContext } from "../../fonts/RendererContext.ts"
import { anchorTextLayout, layoutTextBody } from "../../layout/body/layoutTextBody.ts"
import { quarterTurn } from "../../layout/body/resolveTextDimensions.ts"
import type { AnchoredTextLayout } from "../../layout/body/TextLayout.ts"
import { emuToPixels } from "../../markup/emuToPixels.ts"
import type { RendererTable } from "../../model/RendererSlide.ts"
import type { RendererTextBody } from "../../model/RendererText.ts"
import { type LaidOutCell, layoutTableCells } from "./layoutTableCells.ts"
import {
  cellKey,
  type MeasuredCell,
  measureTableRows,
  tableCellTransform
} from "./measureTableRows.ts"

export interface TableLayout {
  /** In pixels. */
  readonly columnWidths: readonly number[]
  readonly rowHeights: readonly number[]
  readonly cells: readonly LaidOutCell[]
  readonly texts: readonly CellTextLayout[]
}

/** `x` and `y` are those of the cell, in pixels. */
export interface CellTextLayout {
  /** In the file, from 0 on. */
  readonly row: number
  readonly column: number
  readonly x: number
  readonly y: number
  readonly textBody: RendererTextBody
  /** Null when there is nothing to lay out. */
  readonly layout: AnchoredTextLayout | null
}

/** The texts of a table in their places. */
export function layoutTableCellText(
  table: RendererTable,
  context: RendererContext
): readonly CellTextLayout[] {
  return layoutTable(table, context).texts
}

export function layoutTable(table: RendererTable, context: RendererContext): TableLayout {
  const columnWidths = table.columns.map(({ width }) => emuToPixels(width))
  const measured = measureTableRows(table, columnWidths, context)
  const cells = layoutTableCells(table, columnWidths, measured.heights)
  const texts = cellTextLayouts(cells, measured.cells, context)
  return { columnWidths, rowHeights: measured.heights, cells, texts }
}

/** Of the cells that have a text, with what is known of it from measuring the rows. */
function cellTextLayouts(
  cells: readonly LaidOutCell[],
  measuredCells: ReadonlyMap<string, MeasuredCell>,
  context: RendererContext
): readonly CellTextLayout[] {
  return cells.flatMap((laidOut) => {
    const measured = measuredCells.get(cellKey(laidOut))
    if (!measured) return []
    const { x, y, cellW, cellH, rowIdx: row, colIdx: column } = laidOut
    const { textBody, cellHeight, layout } = measured
    const { autoFit, vert } = textBody.bodyProperties
    const isTurned = quarterTurn(vert) !== "none"
    // The cell has got another height in the end, on which such texts depend.
    const isStale = cellHeight !== cellH && (isTurned || autoFit === "normAutofit")
    const placed = isStale
      ? layoutTextBody(textBody, tableCellTransform(cellW, cellH), context)
      : layout && anchorTextLayout(layout, cellH, isTurned ? layout.height : cellH)
    return [{ row, column, x, y, textBody, layout: placed }]
  })
}
