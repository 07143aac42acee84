import type { IMarker, Terminal } from "@xterm/xterm"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { BufferPosition, SelectionRange } from "./positions.ts"
import { selectionTextOf } from "./selectionTextOf.ts"

/**
 * What is selected in a terminal. The oldest lines go while new ones are printed, and all rows get other
 * numbers: the emulator's marker follows the row that was pressed, and the selection goes by it.
 */
export class TerminalSelection {
  readonly #terminal: Terminal
  readonly #listeners = new Listeners()
  #marker: IMarker | undefined
  /** Rows are counted from the marked one. */
  #range: SelectionRange | null = null

  constructor(terminal: Terminal) {
    this.#terminal = terminal
  }

  /** Follows a row from now on. Nothing is selected yet. */
  begin(absoluteRow: number): void {
    const { baseY, cursorY } = this.#terminal.buffer.active
    this.#marker?.dispose()
    this.#marker = this.#terminal.registerMarker(absoluteRow - baseY - cursorY)
    this.#change(null)
  }

  /** Where the followed row is now; null when it is gone. */
  get anchorRow(): number | null {
    return this.#marker && !this.#marker.isDisposed ? this.#marker.line : null
  }

  get range(): SelectionRange | null {
    const { anchorRow } = this
    if (!this.#range || anchorRow === null) return null
    const { start, end } = shiftRows(this.#range, anchorRow)
    return end.absoluteRow < 0
      ? null
      : { start: start.absoluteRow < 0 ? { col: 0, absoluteRow: 0 } : start, end }
  }

  select(range: SelectionRange): void {
    const { anchorRow } = this
    if (anchorRow !== null) this.#change(shiftRows(range, -anchorRow))
  }

  selectAll(): void {
    const { active } = this.#terminal.buffer
    const last = active.baseY + active.cursorY
    this.begin(last)
    this.select({
      start: { col: 0, absoluteRow: 0 },
      end: { col: this.#terminal.cols - 1, absoluteRow: active.length - 1 }
    })
  }

  clear(): void {
    this.#marker?.dispose()
    this.#marker = undefined
    if (this.#range) this.#change(null)
  }

  get text(): string {
    const { range } = this
    return range ? selectionTextOf(this.#terminal.buffer.active, range.start, range.end) : ""
  }

  readonly subscribe = this.#listeners.subscribe

  #change(range: SelectionRange | null): void {
    this.#range = range
    this.#listeners.tell()
  }
}

function shiftRows({ start, end }: SelectionRange, by: number): SelectionRange {
  const shift = (position: BufferPosition) => ({
    ...position,
    absoluteRow: position.absoluteRow + by
  })
  return { start: shift(start), end: shift(end) }
}
