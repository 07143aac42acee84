/*
 * Turns mouse presses and moves over a terminal into a selection. A press finds its cell, lets the
 * click chain choose the granularity, starts following the pressed row and selects at once where a
 * word or line is meant. Moves and automatic scrolling both go through `extend`, which works out
 * the range again from the anchor and the last pointer place. The release ends the drag and hands
 * over the text.
 */
import type { Terminal } from "@xterm/xterm"
import { screenOf } from "../view/measureCells.ts"
import { cellFromClient } from "./cellFromClient.ts"
import { extendRange, type DragStart } from "./extendRange.ts"
import { paintSelection } from "./paintSelection.ts"
import type { BufferPosition, CellPosition } from "./positions.ts"
import { pressClickChain, type ClickChain } from "./pressClickChain.ts"
import { scrollWhileOutside } from "./scrollWhileOutside.ts"
import type { TerminalSelection } from "./TerminalSelection.ts"
import { findWordBounds } from "./words.ts"

export interface SelectionOptions {
  readonly selection: TerminalSelection
  /** Runs when the button is released and some text is selected. */
  readonly onSelected: (text: string) => void
}

/**
 * The anchor's row is left out because it changes as old lines go; it is read from the selection's
 * marker each time. The pointer is kept in page coordinates, since scrolling puts another row
 * under the same place.
 */
interface Drag extends Omit<DragStart, "anchor"> {
  readonly anchorCol: number
  clientX: number
  clientY: number
  dragged: boolean
}

/**
 * Selects with the mouse in place of the emulator: by character, word or line, with each further press.
 * A program that asked for the mouse gets it, unless Shift is held. Gives the function that ends it.
 */
export function registerSelection(
  host: HTMLElement,
  terminal: Terminal,
  { selection, onSelected }: SelectionOptions
): () => void {
  let chain: ClickChain | null = null
  let drag: Drag | null = null

  const toBuffer = ({ col, row }: CellPosition): BufferPosition => ({
    col,
    absoluteRow: terminal.buffer.active.viewportY + row
  })
  const isOnScreen = ({ target }: MouseEvent): boolean =>
    target instanceof Node && screenOf(terminal)?.contains(target) === true
  // Shift counts at the press. Moves and the release look only at `drag`, so letting go of Shift
  // midway does not break off a drag.
  const isOurs = (event: MouseEvent): boolean =>
    isOnScreen(event) && (event.shiftKey || terminal.modes.mouseTrackingMode === "none")

  const extend = (): void => {
    const current = drag
    const cell = current && cellFromClient(terminal, current.clientX, current.clientY)
    const { anchorRow } = selection
    if (!cell || anchorRow === null) return
    const head = toBuffer(cell)
    const anchor = { col: current.anchorCol, absoluteRow: anchorRow }
    // Stays true once set, so dragging away and back to the pressed cell selects that one
    // character.
    if (head.col !== anchor.col || head.absoluteRow !== anchorRow) current.dragged = true
    // A mere press selects nothing.
    if (current.mode === "char" && !current.dragged) return
    selection.select(extendRange({ ...current, anchor }, head, terminal.buffer.active))
  }
  const autoScroll = scrollWhileOutside(terminal, extend)

  const press = (event: MouseEvent): void => {
    if (event.button !== 0 || !isOnScreen(event)) return
    if (!isOurs(event)) {
      // The program gets this press, as the event is left to travel on; the old selection goes.
      selection.clear()
      return
    }
    const cell = cellFromClient(terminal, event.clientX, event.clientY)
    if (!cell) return
    // This also keeps the browser from moving the focus, so the terminal is focused by hand below.
    event.preventDefault()
    event.stopPropagation()
    if (terminal.textarea) terminal.textarea.focus({ preventScroll: true })
    else terminal.focus()
    const pressed = pressClickChain(chain, cell, performance.now())
    chain = pressed.chain
    const { col: anchorCol, absoluteRow } = toBuffer(cell)
    const line = terminal.buffer.active.getLine(absoluteRow)
    const anchorWord =
      pressed.granularity === "word" && line ? findWordBounds(line, anchorCol) : null
    // A second press on a blank finds no word and acts like a plain press. The chain has still
    // counted it, so a third press selects the line.
    const mode = pressed.granularity === "word" && !anchorWord ? "char" : pressed.granularity
    const { clientX, clientY } = event
    drag = { mode, anchorCol, anchorWord, clientX, clientY, dragged: false }
    // Must come before `extend`, which needs the followed row and does nothing without it. It also
    // drops the previous selection.
    selection.begin(absoluteRow)
    extend()
  }
  const move = ({ clientX, clientY }: MouseEvent): void => {
    if (!drag) return
    Object.assign(drag, { clientX, clientY })
    extend()
    autoScroll.updateAutoScroll(clientY)
  }
  const release = ({ button }: MouseEvent): void => {
    if (!drag || button !== 0) return
    autoScroll.stop()
    // After dragging by word, a quick press on the same cell starts a new chain instead of
    // selecting the line.
    if (drag.dragged && drag.mode !== "char" && chain) chain = { ...chain, consumed: true }
    drag = null
    const { text } = selection
    if (text !== "") onSelected(text)
  }
  /** The page around has its own use for double presses. */
  const keepDoublePress = (event: MouseEvent): void => {
    if (!isOurs(event)) return
    event.preventDefault()
    event.stopPropagation()
  }

  const stopPainting = paintSelection(terminal, selection)
  // Another width wraps all lines anew, and another buffer holds other lines.
  let { cols } = terminal
  const resizing = terminal.onResize((size) => {
    // A change of height alone keeps the selection.
    if (size.cols !== cols) selection.clear()
    cols = size.cols
  })
  const changing = terminal.buffer.onBufferChange(() => selection.clear())
  host.addEventListener("mousedown", press, true)
  host.addEventListener("dblclick", keepDoublePress, true)
  // On the document, so that a drag goes on, and ends, outside the terminal as well.
  document.addEventListener("mousemove", move, true)
  document.addEventListener("mouseup", release, true)
  return () => {
    host.removeEventListener("mousedown", press, true)
    host.removeEventListener("dblclick", keepDoublePress, true)
    document.removeEventListener("mousemove", move, true)
    document.removeEventListener("mouseup", release, true)
    resizing.dispose()
    changing.dispose()
    autoScroll.stop()
    // Clearing may ask for one more frame, which `stopPainting` then cancels.
    selection.clear()
    stopPainting()
  }
}
