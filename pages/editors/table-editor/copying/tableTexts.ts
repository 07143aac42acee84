/*
 * Writes the same headers and rows as CSV, HTML or Markdown; only the HTML uses a cell's own
 * markup, the others take its text.
 */
import { quoteField } from "../delimited/quoteField.ts"
import { serializeToMarkdown } from "../markdown/serializeToMarkdown.ts"
import { createTable } from "../table/TableData.ts"
import type { RichTableContent } from "./RichTableContent.ts"

/**
 * Spreadsheets recognize UTF-8 by it.
 */
const BYTE_ORDER_MARK = "\uFEFF"

export interface CsvOptions {
  /** Puts a sign before what a spreadsheet would run as a formula. It becomes a part of the text. */
  readonly sanitizeData: boolean
}

export function getTableDataAsCsv(
  { headers, rows }: RichTableContent,
  { sanitizeData }: CsvOptions
): string {
  // The sign has to come before the quoting, or a leading quote would hide the formula: =A1,2
  // becomes '=A1,2 and then "'=A1,2". A plain -5 stays as it is, but -A1 gets the sign.
  const writeRow = (texts: readonly string[]) =>
    texts.map((text) => quoteField(sanitizeData ? withoutFormula(text) : text, ",")).join(",")
  const lines = rows.map((cells) => writeRow(cells.map(({ text }) => text)))
  return `${BYTE_ORDER_MARK}${writeRow(headers)}\n${lines.join("\n")}`
}

/** Numbers begin with the same signs. */
const withoutFormula = (text: string): string =>
  /^[=@\t\r]|^[+-](?![\d.,\s]*$)/.test(text) ? `'${text}` : text

export function getTableDataAsHtml({ headers, rows }: RichTableContent): string {
  const lines = [
    "<table>",
    "  <thead>",
    "    <tr>",
    ...headers.map((header) => `      <th>${escapeHtml(header)}</th>`),
    "    </tr>",
    "  </thead>",
    "  <tbody>",
    ...rows.flatMap((cells) => [
      "    <tr>",
      ...cells.map(({ text, html }) => `      <td>${html ?? escapeHtml(text)}</td>`),
      "    </tr>"
    ]),
    "  </tbody>",
    "</table>"
  ]
  return lines.join("\n")
}

const htmlSigns: Readonly<Record<string, string>> = {
  "&": "&amp;",
  "<": "&lt;",
  ">": "&gt;",
  '"': "&quot;",
  "'": "&#39;"
}

/**
 * One pass over the text, so the & of an entity just written is not escaped again. Each sign in
 * the pattern needs its entry in htmlSigns.
 */
const escapeHtml = (text: string): string => text.replace(/[&<>"']/g, (sign) => htmlSigns[sign]!)

export function getTableDataAsMarkdown({ headers, rows }: RichTableContent): string {
  const texts = rows.map((cells) => cells.map(({ text }) => text))
  const table = serializeToMarkdown(createTable(headers, texts))
  return rows.length > 0 ? table : `${table}\n`
}
