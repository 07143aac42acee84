/*
 * Turns page coordinates into a column and row of the visible screen by dividing the distance from
 * its edge by the cell size, and gives null when the cells cannot be measured.
 */
import type { Terminal } from "@xterm/xterm"
import { measureCells } from "../view/measureCells.ts"
import type { CellPosition } from "./positions.ts"

/** The cell at a place of the page, or the nearest one. */
export function cellFromClient(
  terminal: Pick<Terminal, "element" | "cols" | "rows">,
  clientX: number,
  clientY: number
): CellPosition | null {
  const cells = measureCells(terminal)
  if (!cells) return null
  return {
    col: within(Math.floor((clientX - cells.left) / cells.cellWidth), terminal.cols),
    row: within(Math.floor((clientY - cells.top) / cells.cellHeight), terminal.rows)
  }
}

/**
 * Places outside are pulled to the edge: with 80 columns, 87 becomes 79 and -2 becomes 0.
 */
const within = (place: number, count: number): number => Math.max(0, Math.min(count - 1, place))
