import { endOfRun, parseCodeSpan } from "../inline/codeSpans.ts"
import { MissingClosers } from "../inline/MissingClosers.ts"
import type { TableAlignment } from "../MarkdownNode.ts"
import { isBlank } from "../spaces.ts"

/** The alignments that a delimiter row gives, or none when the line is no such row. */
export function parseTableDelimiterRow(text: string): TableAlignment[] | null {
  if (!/^[ \t]*[|:-][|: \t-]*$/.test(text) || !text.includes("|")) return null
  const align: TableAlignment[] = []
  for (const cell of getTableCells(text)) {
    const match = /^[ \t]*(:?)-+(:?)[ \t]*$/.exec(cell)
    if (!match) return null
    const [, start, end] = match
    align.push(start ? (end ? "center" : "left") : end ? "right" : null)
  }
  return align.length > 0 ? align : null
}

/** The cells of a complete row as they are written. */
export function getTableCells(row: string): string[] {
  const text = withoutFirstPipe(row)
  const cells: string[] = []
  const missing = new MissingClosers()
  for (let start = 0; !isBlank(text, start);) {
    const end = findCellEnd(text, start, true, missing)
    cells.push(text.slice(start, end))
    start = end + 1
  }
  return cells
}

export function withoutFirstPipe(row: string): string {
  return row.replace(/^[ \t]*\|/, "")
}

/**
 * The next pipe that is not escaped and not in code, or the end of the text. While more of the row may
 * come, also a backslash or a backtick before it whose meaning is open.
 */
export function findCellEnd(
  text: string,
  startIndex: number,
  isComplete: boolean,
  missing: MissingClosers
): number {
  let index = startIndex
  while (index < text.length) {
    const code = text.charCodeAt(index)
    if (code === 124) return index
    if (code === 92) {
      if (index + 1 === text.length) return isComplete ? text.length : index
      index += 2
    } else if (code === 96) {
      const span = parseCodeSpan(text, index, missing)
      if (!isComplete && (!span || span.nextIndex === text.length)) return index
      index = span ? span.nextIndex : endOfRun(text, index, 96)
    } else index++
  }
  return text.length
}
