import type { RendererContext } from "../../fonts/RendererContext.ts"
import { prepareTextLayout, type TextFrame } from "../../layout/body/layoutTextBody.ts"
import { quarterTurn } from "../../layout/body/resolveTextDimensions.ts"
import type { PreparedTextLayout } from "../../layout/body/TextLayout.ts"
import { EMU_PER_PIXEL, emuToPixels } from "../../markup/emuToPixels.ts"
import type { RendererTable } from "../../model/RendererSlide.ts"
import type { RendererTextBody } from "../../model/RendererText.ts"
import { cellTextBody } from "./cellTextBody.ts"
import { type LaidOutCell, layoutTableCells, sum } from "./layoutTableCells.ts"

/** The text of a cell, laid out but not yet moved to its place in the cell's height. */
export interface MeasuredCell {
  readonly textBody: RendererTextBody
  /** In pixels, what the cell had when it was measured. */
  readonly cellHeight: number
  /** Null when there is nothing to lay out. */
  readonly layout: PreparedTextLayout | null
}

export interface MeasuredTableRows {
  /** In pixels. */
  readonly heights: readonly number[]
  /** In pixels, what the texts need, whatever the file says. */
  readonly needed: readonly number[]
  /** By `cellKey`. */
  readonly cells: ReadonlyMap<string, MeasuredCell>
}

export const cellKey = ({ rowIdx, colIdx }: Pick<LaidOutCell, "rowIdx" | "colIdx">): string =>
  `${rowIdx}:${colIdx}`

/** Rows are as high as the file says, or as their texts need. */
export function measureTableRows(
  table: RendererTable,
  columnWidths: readonly number[],
  context: RendererContext
): MeasuredTableRows {
  const heights = table.rows.map(({ height }) => emuToPixels(height))
  const needed = table.rows.map(() => 0)
  const cells = new Map<string, MeasuredCell>()
  const spanning: { readonly first: number; readonly end: number; readonly height: number }[] = []
  for (const laidOut of layoutTableCells(table, columnWidths, heights)) {
    const { cell, cellW, cellH, rowIdx } = laidOut
    if (!cell.textBody) continue
    const textBody = cellTextBody(cell.textBody)
    const layout = prepareTextLayout(textBody, tableCellTransform(cellW, cellH), context)
    cells.set(cellKey(laidOut), { textBody, cellHeight: cellH, layout })
    // Turned text breaks its lines at the height that there is.
    if (!layout || quarterTurn(textBody.bodyProperties.vert) !== "none") continue
    const height = layout.marginTopPx + layout.totalTextHeight + layout.marginBottomPx
    const end = Math.min(table.rows.length, rowIdx + (cell.rowSpan ?? 1))
    if (end - rowIdx > 1) spanning.push({ first: rowIdx, end, height })
    else needed[rowIdx] = Math.max(needed[rowIdx]!, height)
  }
  for (const [row, height] of needed.entries()) heights[row] = Math.max(heights[row]!, height)
  // What a spanning cell lacks goes to its last row.
  for (const { first, end, height } of spanning)
    for (const rows of [heights, needed])
      rows[end - 1]! += Math.max(0, height - sum(rows.slice(first, end)))
  return { heights, needed, cells }
}

/** The frame of a cell's text, from pixels. */
export function tableCellTransform(width: number, height: number): TextFrame {
  return { extentWidth: width * EMU_PER_PIXEL, extentHeight: height * EMU_PER_PIXEL }
}
