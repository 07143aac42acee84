import { createTable, emptyTable, type TableData } from "../table/TableData.ts"
import { findTableLines, hasTableSign, readRuler, readTableLine } from "./tableLines.ts"

export type MalformedTableReason =
  /** The text does not begin with the header of a table. */
  | "no_header"
  /** Nothing parts the header from the rows. */
  | "no_ruler"
  /** The line that does has more cells than the header, or fewer. */
  | "column_count"
  /** There is more than the table. */
  | "other_text"

export type MarkdownTableResult =
  | { readonly status: "valid" | "empty"; readonly data: TableData }
  | { readonly status: "malformed"; readonly reason: MalformedTableReason }

/** Reads a text that is one table and nothing else. */
export function parseMarkdownTableWithStatus(markdown: string): MarkdownTableResult {
  const [header, ruler, ...rows] = findTableLines(markdown).map(({ start, end }) =>
    markdown.slice(start, end)
  )
  if (header === undefined) return { status: "empty", data: emptyTable }
  if (!hasTableSign(header)) return { status: "malformed", reason: "no_header" }
  const alignments = ruler === undefined ? null : readRuler(ruler)
  if (!alignments) return { status: "malformed", reason: "no_ruler" }
  const names = readTableLine(header)
  if (names.length !== alignments.length) return { status: "malformed", reason: "column_count" }
  if (!rows.every(hasTableSign)) return { status: "malformed", reason: "other_text" }
  const data = createTable(names, rows.map(readTableLine), alignments)
  return { status: rows.length > 0 ? "valid" : "empty", data }
}
