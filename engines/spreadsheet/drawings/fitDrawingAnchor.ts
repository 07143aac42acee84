import type { IWorksheetData } from "@univerjs/core"
import type { SpreadsheetDrawingAnchor } from "./SpreadsheetDrawings.ts"

type SheetSizes = Pick<
  IWorksheetData,
  "rowData" | "columnData" | "defaultRowHeight" | "defaultColumnWidth" | "rowCount" | "columnCount"
>

/** No drawing is so large, but all rows of a sheet may be hidden. */
const MOST_CELLS = 10_000

/** Finds the last cell of a drawing that hangs on one corner, among the cells of its sheet. */
export function fitDrawingAnchor(
  anchor: SpreadsheetDrawingAnchor,
  sheet: SheetSizes
): SpreadsheetDrawingAnchor {
  const { size, startOffset = { x: 0, y: 0 }, startRow, startColumn } = anchor
  if (!size) return anchor
  const { rowData, columnData, defaultRowHeight, defaultColumnWidth } = sheet
  const heightOf = (row: number): number => {
    const { hd, h, ah } = rowData[row] ?? {}
    return hd ? 0 : (h ?? ah ?? defaultRowHeight)
  }
  const widthOf = (column: number): number => {
    const { hd, w } = columnData[column] ?? {}
    return hd ? 0 : (w ?? defaultColumnWidth)
  }
  return {
    ...anchor,
    endRow: findEnd(startRow, startOffset.y + size.height, sheet.rowCount, heightOf),
    endColumn: findEnd(startColumn, startOffset.x + size.width, sheet.columnCount, widthOf)
  }
}

function findEnd(
  start: number,
  length: number,
  count: number,
  lengthOf: (index: number) => number
): number {
  const last = Math.min(count - 1, start + MOST_CELLS)
  let index = start
  let rest = length - lengthOf(start)
  while (rest > 0 && index < last) {
    index++
    rest -= lengthOf(index)
  }
  return index
}
