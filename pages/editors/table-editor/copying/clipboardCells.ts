import { readDelimitedRows } from "../../../parts/previews/index.ts"
import { quoteField } from "../delimited/quoteField.ts"

// Spreadsheets give each other cells as a text: tabs between them, a line for each row.

export const writeClipboardCells = (rows: readonly (readonly string[])[]): string =>
  rows.map((cells) => cells.map(writeCell).join("\t")).join("\n")

/** Without quotes where it reads as the same, since a single cell may go into a letter. */
const writeCell = (text: string): string =>
  /^"|[\t\r\n]/.test(text) ? quoteField(text, "\t", true) : text

export function readClipboardCells(text: string): readonly (readonly string[])[] {
  const rows = Array.from(readDelimitedRows(text, "\t"), ({ fields }) =>
    fields.map(({ value, start, end }) => {
      const written = text.slice(start, end)
      // Texts that others have written may begin with a quotation.
      return written.startsWith('"') && !/^"(?:[^"]|"")*"$/.test(written) ? written : value
    })
  )
  return rows.length > 0 ? rows : [[""]]
}
