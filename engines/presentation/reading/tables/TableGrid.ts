import type { TableCell, TableRow, TableSide, TableStyleOptions } from "../shapes/ShapeNode.ts"

export interface TableGrid {
  readonly rowCount: number
  readonly columnCount: number
  readonly options: TableStyleOptions
  readonly rows: readonly TableRow[]
  /** The cell that covers a place, by `placeKey`. */
  readonly anchors: ReadonlyMap<string, TableCell>
}

export const placeKey = (row: number, column: number): string => `${row}:${column}`

const OPPOSITE_SIDES: Readonly<Record<TableSide, TableSide>> = {
  top: "bottom",
  bottom: "top",
  left: "right",
  right: "left"
}

/** A place that two cells claim belongs to the first. */
export function tableCellAnchors(
  rows: readonly TableRow[],
  columnCount: number
): ReadonlyMap<string, TableCell> {
  const anchors = new Map<string, TableCell>()
  for (const [row, { cells }] of rows.entries())
    for (const [column, cell] of cells.entries()) {
      if (cell.hMerge || cell.vMerge) continue
      const bottom = Math.min(rows.length, row + (cell.rowSpan ?? 1))
      const right = Math.min(columnCount, column + (cell.gridSpan ?? 1))
      for (let y = row; y < bottom; y++) {
        // A wide and high cell needs few others to cover a huge area in which there are none.
        const end = Math.min(right, rows[y]!.cells.length)
        for (let x = column; x < end; x++) {
          const key = placeKey(y, x)
          if (!anchors.has(key)) anchors.set(key, cell)
        }
      }
    }
  return anchors
}

/** A track is a column along a horizontal edge and a row along a vertical one, counted from the cell's first. */
export function tableCellAcrossEdge(
  { anchors }: TableGrid,
  { rowSpan = 1, gridSpan = 1 }: TableCell,
  row: number,
  column: number,
  side: TableSide,
  track: number
): TableCell | undefined {
  switch (side) {
    case "top":
      return anchors.get(placeKey(row - 1, column + track))
    case "bottom":
      return anchors.get(placeKey(row + rowSpan, column + track))
    case "left":
      return anchors.get(placeKey(row + track, column - 1))
    case "right":
  }
  return anchors.get(placeKey(row + track, column + gridSpan))
}

/** Where an edge is free for the style's border: a border that the neighbour states itself belongs to that one. */
export function openTableCellEdgeTracks(
  grid: TableGrid,
  cell: TableCell,
  row: number,
  column: number,
  side: TableSide
): boolean[] {
  const { rowSpan = 1, gridSpan = 1 } = cell
  const length =
    side === "top" || side === "bottom"
      ? Math.min(gridSpan, grid.columnCount - column)
      : Math.min(rowSpan, grid.rowCount - row)
  return Array.from({ length: Math.max(1, length) }, (_, track) => {
    const neighbour = tableCellAcrossEdge(grid, cell, row, column, side, track)
    return neighbour?.borders?.[OPPOSITE_SIDES[side]] === undefined
  })
}

/**
 * Cells whose spans reach as far as there are cells that say they are covered. Others would take up a huge table
 * a million times.
 */
export function withTrueSpans(rows: readonly TableRow[]): readonly TableRow[] {
  if (rows.every(({ cells }) => cells.every(({ rowSpan, gridSpan }) => !rowSpan && !gridSpan)))
    return rows
  return rows.map((row, rowIndex) => ({
    ...row,
    cells: row.cells.map((cell, column) => {
      const { rowSpan = 1, gridSpan = 1 } = cell
      if (cell.hMerge || cell.vMerge || (rowSpan === 1 && gridSpan === 1)) return cell
      const width = lengthOfRun(gridSpan, (track) => row.cells[column + track]?.hMerge)
      const height = lengthOfRun(rowSpan, (track) => rows[rowIndex + track]?.cells[column]?.vMerge)
      if (width === gridSpan && height === rowSpan) return cell
      return { ...cell, gridSpan: width, rowSpan: height }
    })
  }))
}

function lengthOfRun(longest: number, isCovered: (track: number) => boolean | undefined): number {
  let length = 1
  while (length < longest && isCovered(length)) length++
  return length
}
