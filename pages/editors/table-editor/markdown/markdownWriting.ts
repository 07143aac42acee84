import type { TableWriting, WrittenRow } from "../table/TableWriting.ts"
import { escapeCell } from "./serializeToMarkdown.ts"
import { splitWrittenTableCells } from "./splitUnescapedTableCells.ts"
import { findTableLines } from "./tableLines.ts"

/** Each line keeps its blanks and outer signs, and a cell its width where the text fits. */
export const markdownWriting: TableWriting = {
  places(text) {
    const lines = findTableLines(text)
    const ruler = lines[1]
    return ruler ? lines.with(1, { ...ruler, isRuler: true }) : lines
  },
  split(row) {
    const pieces = splitWrittenTableCells(row)
    const isOpened = pieces[0] === ""
    const isClosed = pieces.length > 1 && pieces.at(-1) === ""
    return {
      opening: isOpened ? [""] : [],
      cells: pieces.slice(isOpened ? 1 : 0, isClosed ? -1 : undefined),
      closing: isClosed ? [""] : []
    }
  },
  join: joinCells,
  joinHeader: joinCells,
  writeCell(text, before = "  ") {
    const written = escapeCell(text.trim())
    const start = before.length - before.trimStart().length
    const end = before.length - before.trimEnd().length
    const left = start > 0 ? " " : ""
    // Right before a sign, a backslash would belong to the sign.
    const right = end > 0 || written.endsWith("\\") ? " " : ""
    const room = " ".repeat(
      Math.max(0, before.length - left.length - written.length - right.length)
    )
    return start > end ? left + room + written + right : left + written + room + right
  },
  rulerCell: " --- "
}

function joinCells({ opening, cells, closing }: WrittenRow): string {
  // Without its signs a row that begins or ends with an empty cell would be another one.
  const isOpen = opening.length > 0 || cells.length < 2 || cells[0]!.trim() === ""
  const isClosed = closing.length > 0 || cells.length < 2 || cells.at(-1)!.trim() === ""
  return `${isOpen ? "|" : ""}${cells.join("|")}${isClosed ? "|" : ""}`
}
