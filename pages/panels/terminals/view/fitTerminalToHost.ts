/*
 * Resizes the emulator's grid to fill its host, going by the measured size of a cell.
 */
import type { Terminal } from "@xterm/xterm"
import { measureCells } from "./measureCells.ts"

/** Programs draw nonsense in less. */
const MIN_TERMINAL_COLS = 20
const MIN_TERMINAL_ROWS = 4

/** Gives the emulator as many cells as there is room for. */
export function fitTerminalToHost(
  terminal: Pick<Terminal, "element" | "cols" | "rows" | "resize">,
  host: HTMLElement
): void {
  const cells = measureCells(terminal)
  if (!cells) return
  // clientWidth and clientHeight include the padding, where no cell can go.
  const style = getComputedStyle(host)
  const width =
    host.clientWidth - Number.parseFloat(style.paddingLeft) - Number.parseFloat(style.paddingRight)
  const height =
    host.clientHeight - Number.parseFloat(style.paddingTop) - Number.parseFloat(style.paddingBottom)
  if (width <= 0 || height <= 0) return
  // Rounded down to whole cells: 805 px at 10 px each gives 80 columns, while 150 px gives 15,
  // raised to 20.
  const cols = Math.max(MIN_TERMINAL_COLS, Math.floor(width / cells.cellWidth))
  const rows = Math.max(MIN_TERMINAL_ROWS, Math.floor(height / cells.cellHeight))
  if (cols !== terminal.cols || rows !== terminal.rows) terminal.resize(cols, rows)
}
