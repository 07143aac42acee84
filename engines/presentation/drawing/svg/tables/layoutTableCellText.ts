import type { RendererContext } from "../../fonts/RendererContext.ts"
import {
  anchorTextLayout,
  layoutTextBody,
  type TextFrame
} from "../../layout/body/layoutTextBody.ts"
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
  const texts = cellTextLayouts(cells, measured.cells).map(
    ({ x, y, textBody, frame, layout = layoutTextBody(textBody, frame, context) }) => ({
      x,
      y,
      textBody,
      layout
    })
  )
  return { columnWidths, rowHeights: measured.heights, cells, texts }
}

interface CellText extends Pick<CellTextLayout, "x" | "y" | "textBody"> {
  readonly frame: TextFrame
  /** Absent when the text must be laid out anew for the height that its cell got in the end. */
  readonly layout?: AnchoredTextLayout | null
}

/** The cells that have a text, with what is known of it from measuring the rows. */
export function cellTextLayouts(
  cells: readonly LaidOutCell[],
  measuredCells: ReadonlyMap<string, MeasuredCell>
): CellText[] {
  return cells.flatMap((laidOut) => {
    const measured = measuredCells.get(cellKey(laidOut))
    if (!measured) return []
    const { x, y, cellW, cellH } = laidOut
    const { textBody, cellHeight, layout } = measured
    const { autoFit, vert } = textBody.bodyProperties
    const isTurned = quarterTurn(vert) !== "none"
    const text = { x, y, textBody, frame: tableCellTransform(cellW, cellH) }
    if (cellHeight !== cellH && (isTurned || autoFit === "normAutofit")) return [text]
    return [
      {
        ...text,
        layout: layout && anchorTextLayout(layout, cellH, isTurned ? layout.height : cellH)
      }
    ]
  })
}
