import type { IBuffer, IBufferLine } from "@xterm/xterm"
import { cellText } from "./cellText.ts"
import { orderPositions, type BufferPosition } from "./positions.ts"

/** The text between two places, whichever comes first. A wrapped line is one line. */
export function selectionTextOf(
  buffer: Pick<IBuffer, "getLine">,
  one: BufferPosition,
  other: BufferPosition
): string {
  const { start, end } = orderPositions(one, other)
  const parts: string[] = []
  for (let row = start.absoluteRow; row <= end.absoluteRow; row++) {
    const line = buffer.getLine(row)
    if (!line) continue
    const from = row === start.absoluteRow ? start.col : 0
    const to = row === end.absoluteRow ? end.col : line.length - 1
    const next = row < end.absoluteRow ? buffer.getLine(row + 1) : undefined
    if (next?.isWrapped) parts.push(textOfCells(line, from, lastUsedCell(line, next, to)))
    else {
      parts.push(textOfCells(line, from, to).trimEnd())
      if (row < end.absoluteRow) parts.push("\n")
    }
  }
  return parts.join("")
}

function textOfCells(line: IBufferLine, from: number, to: number): string {
  let text = ""
  for (let col = from; col <= Math.min(to, line.length - 1); col++) {
    const cell = line.getCell(col)
    if (cell) text += cellText(cell)
  }
  return text
}

/** A wide character that no longer fitted has left the last cell of its row empty. */
function lastUsedCell(line: IBufferLine, next: IBufferLine, to: number): number {
  const isLeftOver = line.getCell(to)?.getChars() === "" && line.getCell(to)?.getWidth() === 1
  return isLeftOver && next.getCell(0)?.getWidth() === 2 ? to - 1 : to
}
