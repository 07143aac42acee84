import type { IBufferLine } from "@xterm/xterm"
import type { BufferPosition } from "./positions.ts"

/** Paths, addresses and options stay whole; quotes, brackets and the borders of panes part them. */
const SEPARATORS = " \u00A0()[]{}<>'\",`│|"

export interface WordBounds {
  readonly start: number
  readonly end: number
}

/** The second half of a wide character belongs to the word of the first. */
function isWordCell(line: IBufferLine, col: number): boolean {
  const cell = line.getCell(col)
  if (!cell) return false
  if (cell.getWidth() === 0) return col > 0 && isWordCell(line, col - 1)
  const text = cell.getChars()
  return text !== "" && !SEPARATORS.includes(text)
}

/** The word at a cell; null between words. */
export function findWordBounds(line: IBufferLine, col: number): WordBounds | null {
  if (!isWordCell(line, col)) return null
  return { start: firstCellOfWord(line, col), end: lastCellOfWord(line, col) }
}

/** Moves the end that follows the pointer to the edge of its word. */
export function snapWordHead(
  head: BufferPosition,
  forward: boolean,
  line: IBufferLine | undefined
): BufferPosition {
  if (!line) return head
  if (!forward) return { ...head, col: firstCellOfWord(line, head.col) }
  return isWordCell(line, head.col) ? { ...head, col: lastCellOfWord(line, head.col) } : head
}

function firstCellOfWord(line: IBufferLine, col: number): number {
  let start = col
  while (start > 0 && isWordCell(line, start - 1)) start--
  return start
}

function lastCellOfWord(line: IBufferLine, col: number): number {
  let end = col
  while (end < line.length - 1 && isWordCell(line, end + 1)) end++
  return end
}
