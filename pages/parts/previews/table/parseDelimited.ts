import { limitTable, MAX_TABLE_COLUMNS, MAX_TABLE_ROWS, type ParsedTable } from "./ParsedTable.ts"

/**
 * Reads a text of fields that one character parts. No text fails: a quote that nobody closes takes the rest.
 * One row too many is enough to know that there are more.
 */
export function parseDelimited(text: string, delimiter: string): ParsedTable {
  const rows: string[][] = []
  let row: string[] = []
  let field = ""
  let index = text.startsWith("\uFEFF") ? 1 : 0
  const endField = () => {
    // One column too many tells as much as a million.
    if (row.length <= MAX_TABLE_COLUMNS) row.push(field)
    field = ""
  }
  const endRow = () => {
    endField()
    rows.push(row)
    row = []
  }
  while (index < text.length && rows.length <= MAX_TABLE_ROWS) {
    const character = text.charAt(index)
    if (character === '"' && field === "") {
      const quoted = readQuoted(text, index + 1)
      field = quoted.value
      index = quoted.nextIndex
      // What follows the closing quote belongs to the field, even when nothing stood in the quotes.
      const end = findFieldEnd(text, index, delimiter)
      field += text.slice(index, end)
      index = end
    } else if (character === delimiter) {
      endField()
      index++
    } else if (character === "\n" || character === "\r") {
      endRow()
      index += text.startsWith("\r\n", index) ? 2 : 1
    } else {
      const end = findFieldEnd(text, index, delimiter)
      field += text.slice(index, end)
      index = end
    }
  }
  if (field !== "" || row.length > 0) endRow()
  return limitTable(rows)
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
