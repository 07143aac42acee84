import { readDelimitedRows } from "../../../parts/previews/index.ts"
import type { TableWriting } from "../table/TableWriting.ts"
import { quoteField } from "./quoteField.ts"

/** Fields that one character parts. Whoever put a field into quotes finds it in quotes again. */
export const delimitedWriting = (delimiter: string): TableWriting => ({
  places: (text) => readDelimitedRows(text, delimiter),
  split(row) {
    const { value } = readDelimitedRows(row, delimiter).next()
    const cells = value ? value.fields.map(({ start, end }) => row.slice(start, end)) : [row]
    return { opening: [], cells, closing: [] }
  },
  join: ({ cells }) => cells.join(delimiter),
  writeCell: (text, before = "") =>
    quoteField(text, delimiter, text !== "" && before.length > 2 && before.startsWith('"')),
  rulerCell: ""
})
