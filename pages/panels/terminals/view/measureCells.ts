import type { Terminal } from "@xterm/xterm"

export interface MeasuredCells {
  /** Where the first cell is in the page, in pixels. */
  readonly left: number
  readonly top: number
  readonly bottom: number
  readonly cellWidth: number
  readonly cellHeight: number
}

export const screenOf = (terminal: Pick<Terminal, "element">): HTMLElement | null =>
  terminal.element?.querySelector<HTMLElement>(".xterm-screen") ?? null

/** Null while the cells have no size. */
export function measureCells(
  terminal: Pick<Terminal, "element" | "cols" | "rows">
): MeasuredCells | null {
  const box = screenOf(terminal)?.getBoundingClientRect()
  if (!box || box.width <= 0 || box.height <= 0) return null
  const { left, top, bottom, width, height } = box
  return {
    left,
    top,
    bottom,
    cellWidth: width / terminal.cols,
    cellHeight: height / terminal.rows
  }
}
