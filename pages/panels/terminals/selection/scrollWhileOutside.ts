/*
 * Repeats one-line scrolls on a timer while the pointer is beyond the top or bottom edge, and
 * calls back after each so that the caller can extend its selection without a mouse move.
 */
import type { Terminal } from "@xterm/xterm"
import { measureCells } from "../view/measureCells.ts"

const AUTO_SCROLL_INTERVAL_MS = 50

/** Scrolls for as long as the pointer is above or below the screen. */
export function scrollWhileOutside(terminal: Terminal, onScrolled: () => void) {
  let direction = 0
  let timer: ReturnType<typeof setInterval> | undefined
  const turn = (next: number): void => {
    // A running timer is left alone; restarting it on each move would put off the next scroll
    // again and again.
    if (next === direction) return
    clearInterval(timer)
    direction = next
    if (next === 0) return
    timer = setInterval(() => {
      terminal.scrollLines(next)
      onScrolled()
    }, AUTO_SCROLL_INTERVAL_MS)
  }
  return {
    updateAutoScroll(clientY: number): void {
      const cells = measureCells(terminal)
      if (!cells) return
      turn(clientY < cells.top ? -1 : clientY > cells.bottom ? 1 : 0)
    },
    stop: () => turn(0)
  }
}
