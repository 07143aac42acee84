import type { TableAlignment } from "../table/TableData.ts"
import type { RowPlace } from "../table/TableWriting.ts"
import { splitUnescapedTableCells } from "./splitUnescapedTableCells.ts"

/** All lines that hold something, without the blanks around them. */
export function findTableLines(text: string): readonly RowPlace[] {
  return Array.from(text.matchAll(/[^\n]*\n|[^\n]+$/g)).flatMap(({ 0: line, index: from }) => {
    const content = line.trim()
    const start = from + line.indexOf(content)
    const place = { from, to: from + line.length, start, end: start + content.length }
    return content === "" ? [] : [place]
  })
}

/** The texts of a line's cells. None for a line that has only a sign. */
export function readTableLine(line: string): readonly string[] {
  const pieces = splitUnescapedTableCells(line.trim())
  const first = pieces[0] === "" ? 1 : 0
  const last = pieces.length > 1 && pieces.at(-1) === "" ? -1 : undefined
  return pieces.slice(first, last).map((cell) => cell.trim().replace(/<br\s*\/?>/gi, "\n"))
}

export const hasTableSign = (line: string): boolean => /(?<!\\)\|/.test(line)

/** How the columns stand, as the line below the header says. Null for another line. */
export function readRuler(line: string): readonly (TableAlignment | null)[] | null {
  const cells = readTableLine(line)
  if (cells.length === 0 || !cells.every((cell) => /^:?-+:?$/.test(cell))) return null
  return cells.map((cell) => {
    if (cell.endsWith(":")) return cell.startsWith(":") ? "center" : "right"
    return cell.startsWith(":") ? "left" : null
  })
}
