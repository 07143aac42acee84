import { chooseDelimiter, delimiters, readDelimitedRows } from "../../../parts/previews/index.ts"
import type { TableWriting } from "../table/TableWriting.ts"
import { quoteField } from "./quoteField.ts"

/** Fields that one character parts. Whoever put a field into quotes finds it in quotes again. */
export const delimitedWriting = (path: string, delimiter: string): TableWriting => ({
  places: (text) => readDelimitedRows(text, delimiter),
  split(row) {
    const { value } = readDelimitedRows(row, delimiter).next()
    const cells = value ? value.fields.map(({ start, end }) => row.slice(start, end)) : [row]
    return { opening: [], cells, closing: [] }
  },
  join: ({ cells }) => cells.join(delimiter),
  joinHeader({ cells }) {
    const header = cells.join(delimiter)
    if (chooseDelimiter(path, header) === delimiter) return header
    // Whoever opens the file next would take the signs in these names for what parts the fields.
    return cells
      .map((name) => {
        const isUnclear = !name.startsWith('"') && delimiters.some((sign) => name.includes(sign))
        return isUnclear ? quoteField(name, delimiter, true) : name
      })
      .join(delimiter)
  },
  writeCell: (text, before = "") =>
    quoteField(text, delimiter, text !== "" && before.length > 2 && before.startsWith('"')),
  rulerCell: ""
})
