/*
 * Keeps an overlay on the terminal's screen with one translucent box for each visible selected
 * row. A change of the selection asks for an animation frame, and the frame reads the range, cell
 * size and scroll position afresh, so several changes before it end in one paint.
 */
import type { Terminal } from "@xterm/xterm"
import { measureCells, screenOf } from "../view/measureCells.ts"
import { selectionRowSpans } from "./selectionRowSpans.ts"
import type { TerminalSelection } from "./TerminalSelection.ts"

/** Draws the selection over the screen, once a frame at most. Gives the function that ends it. */
export function paintSelection(terminal: Terminal, selection: TerminalSelection): () => void {
  const overlay = document.createElement("div")
  overlay.className = "pointer-events-none absolute inset-0 z-10 overflow-clip"
  overlay.dataset["terminalSelection"] = ""
  screenOf(terminal)?.append(overlay)
  let frame = 0
  const paint = (): void => {
    // Cleared first, so that a change after this paint can ask for another frame.
    frame = 0
    const { range } = selection
    const cells = range && measureCells(terminal)
    if (!cells) {
      overlay.replaceChildren()
      return
    }
    const { cellWidth, cellHeight } = cells
    const { rows, cols, buffer } = terminal
    const spans = selectionRowSpans(range, buffer.active.viewportY, rows, cols)
    overlay.replaceChildren(
      ...spans.map(({ row, start, end }) => {
        const span = document.createElement("div")
        span.className = "absolute bg-(--terminal-selection) opacity-40"
        span.style.left = `${start * cellWidth}px`
        span.style.top = `${row * cellHeight}px`
        // The end column is selected too, hence the 1: columns 2 to 4 at 8px give 24px.
        span.style.width = `${(end - start + 1) * cellWidth}px`
        span.style.height = `${cellHeight}px`
        return span
      })
    )
  }
  const paintSoon = (): void => {
    // Frame ids are never 0, so 0 stands for no frame waiting, and a waiting one is kept.
    frame ||= requestAnimationFrame(paint)
  }
  // What is printed moves rows also where nothing scrolls.
  const paintWhileSelected = (): void => {
    if (overlay.firstChild) paintSoon()
  }
  const stopSelection = selection.subscribe(paintSoon)
  const events = [
    terminal.onScroll(paintWhileSelected),
    terminal.onRender(paintWhileSelected),
    terminal.onResize(paintWhileSelected)
  ]
  return () => {
    stopSelection()
    for (const event of events) event.dispose()
    // Without this a waiting frame would still paint after the end.
    cancelAnimationFrame(frame)
    overlay.remove()
  }
}
