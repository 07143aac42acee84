import { limitTable, MAX_TABLE_COLUMNS, MAX_TABLE_ROWS, type ParsedTable } from "./ParsedTable.ts"

/** `start` and `end` are its place in the text, with its quotes. */
export interface DelimitedField {
  readonly value: string
  readonly start: number
  readonly end: number
}

export interface DelimitedRow {
  readonly fields: readonly DelimitedField[]
  /** Its place in the text, with its line end. */
  readonly from: number
  readonly to: number
  /** The place of its fields. */
  readonly start: number
  readonly end: number
}

/**
 * Reads a text of fields that one character parts. No text fails: a quote that nobody closes takes the rest.
 * One row too many is enough to know that there are more, and so is one column.
 */
export function parseDelimited(text: string, delimiter: string): ParsedTable {
  const rows: string[][] = []
  for (const { fields } of readDelimitedRows(text, delimiter, MAX_TABLE_COLUMNS + 1)) {
    rows.push(fields.map(({ value }) => value))
    if (rows.length > MAX_TABLE_ROWS) break
  }
  return limitTable(rows)
}

/** All rows, each with its first fields, as many as are wanted. */
export function* readDelimitedRows(
  text: string,
  delimiter: string,
  mostFields = Infinity
): Generator<DelimitedRow, undefined> {
  let start = text.startsWith("\uFEFF") ? 1 : 0
  while (start < text.length) {
    const fields: DelimitedField[] = []
    let end = start
    for (;;) {
      const field = readField(text, end, delimiter)
      if (fields.length < mostFields) fields.push(field)
      ;({ end } = field)
      if (text.charAt(end) !== delimiter) break
      end++
    }
    // Behind the last line end stands nothing.
    if (end === text.length && fields.length === 1 && fields[0]!.value === "") return
    const to = end + (text.startsWith("\r\n", end) ? 2 : end < text.length ? 1 : 0)
    yield { fields, from: start, to, start, end }
    start = to
  }
}

function readField(text: string, start: number, delimiter: string): DelimitedField {
  const quoted = text.charAt(start) === '"' ? readQuoted(text, start + 1) : null
  // What follows the closing quote belongs to the field, even when nothing stood in the quotes.
  const next = quoted?.nextIndex ?? start
  const end = findFieldEnd(text, next, delimiter)
  return { value: (quoted?.value ?? "") + text.slice(next, end), start, end }
}

/** Two quotes in a row are one of the text. */
function readQuoted(text: string, startIndex: number): { value: string; nextIndex: number } {
  const parts: string[] = []
  for (let index = startIndex; ;) {
    const quote = text.indexOf('"', index)
    if (quote < 0) return { value: parts.join("") + text.slice(index), nextIndex: text.length }
    parts.push(text.slice(index, quote))
    if (text.charAt(quote + 1) !== '"') return { value: parts.join(""), nextIndex: quote + 1 }
    parts.push('"')
    index = quote + 2
  }
}

function findFieldEnd(text: string, startIndex: number, delimiter: string): number {
  let index = startIndex
  while (index < text.length) {
    const character = text.charAt(index)
    if (character === delimiter || character === "\n" || character === "\r") break
    index++
  }
  return index
}
