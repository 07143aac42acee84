import type { RendererTable, RendererTableCell } from "../../model/RendererSlide.ts"

/** A cell in its place. Lengths are pixels from the table's top left corner, with all that the cell spans. */
export interface LaidOutCell {
  readonly cell: RendererTableCell
  readonly x: number
  readonly y: number
  readonly cellW: number
  readonly cellH: number
  readonly colIdx: number
  readonly rowIdx: number
}

/** Row by row, without the cells that others cover. */
export function layoutTableCells(
  { rows, rightToLeft }: Pick<RendererTable, "rows" | "rightToLeft">,
  columnWidths: readonly number[],
  rowHeights: readonly number[]
): LaidOutCell[] {
  const tableWidth = sum(columnWidths)
  const laidOut: LaidOutCell[] = []
  let y = 0
  for (const [rowIdx, { cells }] of rows.entries()) {
    let x = 0
    for (const [colIdx, cell] of cells.entries()) {
      if (!cell.hMerge && !cell.vMerge) {
        const cellW = sum(columnWidths.slice(colIdx, colIdx + (cell.gridSpan ?? 1)))
        const cellH = sum(rowHeights.slice(rowIdx, rowIdx + (cell.rowSpan ?? 1)))
        const left = rightToLeft ? tableWidth - x - cellW : x
        laidOut.push({ cell, x: left, y, cellW, cellH, colIdx, rowIdx })
      }
      x += columnWidths[colIdx] ?? 0
    }
    y += rowHeights[rowIdx] ?? 0
  }
  return laidOut
}

export function sum(lengths: readonly number[]): number {
  return lengths.reduce((total, length) => total + length, 0)
}
