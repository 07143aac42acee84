/*
 * Writes a markdown table as markdown, HTML or CSV. Each writer goes row by row and hands the
 * content of cells to the functions for phrasing, then adds what its own format asks for: escaped
 * pipes, tags or quotes. For markdown and HTML a table without a header row gives an empty string.
 */
import type { MarkdownNode, Table, TableRow } from "#engines/markdown/index.ts"
import {
  phrasingToHtml,
  phrasingToMarkdown,
  serializePhrasingContentToText
} from "./phrasingText.ts"

const alignmentMarks = { left: ":---", center: ":---:", right: "---:" }

export function serializeMarkdownTableToMarkdown(table: Table): string {
  const [header, ...rows] = table.children
  if (!header) return ""
  // The header sets how many marks there are. A column without an alignment gets plain dashes.
  const alignment = header.children.map((_, index) => {
    const side = table.align[index]
    return side ? alignmentMarks[side] : "---"
  })
  return [rowToMarkdown(header), toLine(alignment), ...rows.map(rowToMarkdown)].join("\n")
}

function rowToMarkdown({ children }: TableRow): string {
  return toLine(children.map(cellToMarkdown))
}

function toLine(cells: readonly string[]): string {
  return `| ${cells.join(" | ")} |`
}

function cellToMarkdown(cell: MarkdownNode): string {
  // A bare pipe would begin a new cell and a line break would end the row, so one is escaped and
  // the other becomes a space. Breaks in the content are <br> by now and stay.
  return phrasingToMarkdown(cell)
    .replaceAll("|", "\\|")
    .replace(/\s*\n\s*/g, " ")
}

export function serializeMarkdownTableToHtml(table: Table): string {
  const [header, ...rows] = table.children
  if (!header) return ""
  return [
    "<table>",
    "  <thead>",
    rowToHtml(header, "th"),
    "  </thead>",
    "  <tbody>",
    rows.map((row) => rowToHtml(row, "td")).join("\n"),
    "  </tbody>",
    "</table>"
  ].join("\n")
}

function rowToHtml({ children }: TableRow, tagName: "td" | "th"): string {
  const cells = children.map((cell) => `      <${tagName}>${phrasingToHtml(cell)}</${tagName}>`)
  return ["    <tr>", ...cells, "    </tr>"].join("\n")
}

const SEPARATOR = ","

/** Spreadsheets take the byte order mark at its beginning as a sign of UTF-8. */
export function serializeMarkdownTableToCsv(table: Table): string {
  const lines = table.children.map(({ children }) =>
    children
      .map((cell) => escapeCsvValue(serializePhrasingContentToText(cell), SEPARATOR))
      .join(SEPARATOR)
  )
  return `\uFEFF${lines.join("\r\n")}`
}

export function escapeCsvValue(value: string, separator: string): string {
  // The apostrophe comes before the quoting, so it ends up inside: =A,1 becomes "'=A,1".
  const text = startsLikeFormula(value) ? `'${value}` : value
  const isPlain = !text.includes(separator) && !/["\n\r]/.test(text)
  return isPlain ? text : `"${text.replaceAll('"', '""')}"`
}

/** A spreadsheet would run it. A number with its sign is none. */
function startsLikeFormula(value: string): boolean {
  // After a plus or minus, just digits, dots, commas, spaces and a final percent sign may follow:
  // -5 and a lone - pass, -1+2 counts as a formula.
  return /^[=@\t\r]|^[+-](?![\d.,\s]*%?$)/.test(value)
}
