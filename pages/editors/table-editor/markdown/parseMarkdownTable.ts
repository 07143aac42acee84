/*
 * Looks for a line followed by a ruler with as many cells, and reads the lines below as rows up to
 * the first without a table sign. Without such a pair the table is empty.
 */
import { createTable, emptyTable, type TableData } from "../table/TableData.ts"
import { findTableLines, hasTableSign, readRuler, readTableLine } from "./tableLines.ts"

/** The first table of a text, which may still be arriving. */
export function parseMarkdownTable(markdown: string): TableData {
  const lines = findTableLines(markdown).map(({ start, end }) => markdown.slice(start, end))
  for (const [index, line] of lines.slice(0, -1).entries()) {
    const alignments = readRuler(lines[index + 1]!)
    const names = alignments ? readTableLine(line) : []
    if (!alignments || names.length === 0 || names.length !== alignments.length) continue
    const below = lines.slice(index + 2)
    const end = below.findIndex((line) => !hasTableSign(line))
    // An end of -1 means that the rows run to the last line; as a slice bound it would drop that
    // line.
    const rows = below.slice(0, end < 0 ? undefined : end).map(readTableLine)
    return createTable(
      names,
      rows.filter((cells) => cells.length > 0),
      alignments
    )
  }
  return emptyTable
}
