import type { IBuffer } from "@xterm/xterm"
import {
  orderPositions,
  type BufferPosition,
  type Granularity,
  type SelectionRange
} from "./positions.ts"
import { snapWordHead, type WordBounds } from "./words.ts"

export interface DragStart {
  readonly mode: Granularity
  readonly anchor: BufferPosition
  /** With the mode "word". */
  readonly anchorWord: WordBounds | null
}

/** What is selected from the press to where the pointer is now. */
export function extendRange(
  { mode, anchor, anchorWord }: DragStart,
  head: BufferPosition,
  buffer: IBuffer
): SelectionRange {
  const { start, end } = orderPositions(anchor, head)
  if (mode === "line") return wholeLines(start.absoluteRow, end.absoluteRow, buffer)
  if (mode === "char" || !anchorWord) return { start, end }
  const forward = start === anchor
  const snapped = snapWordHead(head, forward, buffer.getLine(head.absoluteRow))
  const wordStart = { ...anchor, col: anchorWord.start }
  const wordEnd = { ...anchor, col: anchorWord.end }
  return forward
    ? { start: wordStart, end: orderPositions(wordEnd, snapped).end }
    : { start: orderPositions(wordStart, snapped).start, end: wordEnd }
}

/** With all the rows over which the first and the last line are wrapped. */
function wholeLines(firstRow: number, lastRow: number, buffer: IBuffer): SelectionRange {
  let first = firstRow
  while (first > 0 && buffer.getLine(first)?.isWrapped) first--
  let last = lastRow
  while (buffer.getLine(last + 1)?.isWrapped) last++
  const cols = buffer.getLine(last)?.length ?? 1
  return { start: { col: 0, absoluteRow: first }, end: { col: cols - 1, absoluteRow: last } }
}
