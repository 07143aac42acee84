import type { Row, Worksheet } from "@cj-tech-master/excelts"
import { formatExcelCellValue } from "./formatExcelCellValue.ts"

/**
 * A sheet as a table, with tabs between its cells: first the letters of the columns that hold anything,
 * then each row after its number. A row that is longer than that ends early.
 */
export function* sheetLines(worksheet: Worksheet, maxLineLength: number): Generator<string> {
  const letters = new Map<number, string>()
  worksheet.eachRow((row) =>
    row.eachCell(({ address }, column) => {
      if (!letters.has(column)) letters.set(column, address.replace(/\d+$/, ""))
    })
  )
  const columns = [...letters].toSorted(([left], [right]) => left - right)
  if (columns.length === 0) return
  yield `\t${columns.map(([, letter]) => letter).join("\t")}\n`

  const places = new Map(columns.map(([column], index) => [column, index + 1]))
  for (let number = 1; number <= worksheet.rowCount; number++) {
    const row = worksheet.findRow(number)
    if (row?.hasValues) yield `${formatRow(row, places, maxLineLength)}\n`
  }
}

function formatRow(row: Row, places: ReadonlyMap<number, number>, maxLength: number): string {
  let line = String(row.number)
  let lastPlace = 0
  row.eachCell((cell, column) => {
    if (line.length > maxLength) return
    const place = places.get(column) ?? lastPlace
    line += "\t".repeat(place - lastPlace) + formatCell(formatExcelCellValue(cell.value))
    lastPlace = place
  })
  return line
}

function formatCell(text: string): string {
  return /[\t\r\n]/.test(text) ? JSON.stringify(text) : text
}
