import type { TableCell, TableSide } from "../../shapes/ShapeNode.ts"
import type { TableGrid } from "../TableGrid.ts"
import type { TableStyleBorderName, TableStylePartName } from "./TableStyle.ts"

/** By grid lines: `bottom` and `right` lie one past the last row and column. */
export interface TableRegion {
  readonly top: number
  readonly bottom: number
  readonly left: number
  readonly right: number
}

/** The parts of a style that hold for a place, each with the region that it formats as a whole. */
export function applicableParts(
  { options, rowCount, columnCount }: TableGrid,
  row: number,
  column: number
): readonly (readonly [TableStylePartName, TableRegion])[] {
  const table = { top: 0, bottom: rowCount, left: 0, right: columnCount }
  const { firstRow, lastRow, firstColumn, lastColumn, bandedRows, bandedColumns } = options
  const parts: (readonly [TableStylePartName, TableRegion])[] = [["wholeTbl", table]]
  const isFirstRow = firstRow === true && row === 0
  const isLastRow = lastRow === true && row === rowCount - 1
  const isFirstColumn = firstColumn === true && column === 0
  const isLastColumn = lastColumn === true && column === columnCount - 1
  // Bands begin below the header and beside the first column.
  if (bandedColumns && !isFirstColumn && !isLastColumn)
    parts.push([
      (column - (firstColumn ? 1 : 0)) % 2 === 0 ? "band1V" : "band2V",
      { ...table, left: column, right: column + 1 }
    ])
  if (bandedRows && !isFirstRow && !isLastRow)
    parts.push([
      (row - (firstRow ? 1 : 0)) % 2 === 0 ? "band1H" : "band2H",
      { ...table, top: row, bottom: row + 1 }
    ])
  if (isLastColumn) parts.push(["lastCol", { ...table, left: column }])
  if (isFirstColumn) parts.push(["firstCol", { ...table, right: 1 }])
  if (isLastRow) parts.push(["lastRow", { ...table, top: row }])
  if (isFirstRow) parts.push(["firstRow", { ...table, bottom: 1 }])
  const corner = { top: row, bottom: row + 1, left: column, right: column + 1 }
  if (isLastRow && isLastColumn) parts.push(["seCell", corner])
  if (isLastRow && isFirstColumn) parts.push(["swCell", corner])
  if (isFirstRow && isLastColumn) parts.push(["neCell", corner])
  if (isFirstRow && isFirstColumn) parts.push(["nwCell", corner])
  return parts
}

/** The border of a region that lies on a side of one of its cells. */
export function tableStyleBorderName(
  side: TableSide,
  region: TableRegion,
  { rowSpan = 1, gridSpan = 1 }: TableCell,
  row: number,
  column: number
): TableStyleBorderName {
  switch (side) {
    case "top":
      return row <= region.top ? "top" : "insideH"
    case "bottom":
      return row + rowSpan >= region.bottom ? "bottom" : "insideH"
    case "left":
      return column <= region.left ? "left" : "insideV"
    case "right":
  }
  return column + gridSpan >= region.right ? "right" : "insideV"
}
