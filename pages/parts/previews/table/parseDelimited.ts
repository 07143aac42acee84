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
 * Rows behind the limit are only counted, and one column too many is enough to know that there are more.
 */
export function parseDelimited(text: string, delimiter: string): ParsedTable {
  const rows: string[][] = []
  let totalRows = 0
  for (const { fields } of readDelimitedRows(text, delimiter, MAX_TABLE_COLUMNS + 1)) {
    if (totalRows++ < MAX_TABLE_ROWS) rows.push(fields.map(({ value }) => value))
  }
  return limitTable(rows, totalRows)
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
  if (text.charAt(start) !== '"') {
    const end = findFieldEnd(text, start, delimiter)
    return { value: text.slice(start, end), start, end }
  }
  // What follows the closing quote belongs to the field, even when nothing stood in the quotes.
  const { value, nextIndex } = readQuoted(text, start + 1)
  const end = findFieldEnd(text, nextIndex, delimiter)
  return { value: value + text.slice(nextIndex, end), start, end }
}

/** Two quotes in a row are one of the text. */
function readQuoted(text: string, startIndex: number): { value: string; nextIndex: number } {
  let value = ""
  for (let index = startIndex; ;) {
    const quote = text.indexOf('"', index)
    if (quote < 0) return { value: value + text.slice(index), nextIndex: text.length }
    if (text.charAt(quote + 1) !== '"') {
      return { value: value + text.slice(index, quote), nextIndex: quote + 1 }
    }
    value += text.slice(index, quote + 1)
    index = quote + 2
  }
}

const [lineFeed, carriageReturn] = [10, 13]

function findFieldEnd(text: string, startIndex: number, delimiter: string): number {
  const delimiterCode = delimiter.charCodeAt(0)
  let index = startIndex
  while (index < text.length) {
    const code = text.charCodeAt(index)
    if (code === delimiterCode || code === lineFeed || code === carriageReturn) break
    index++
  }
  return index
}
