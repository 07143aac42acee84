import { columnName } from "../../office-files/index.ts"
import { parseCellReference } from "../base/cellReference.ts"
import { EXCEL_LIMITS } from "../base/excelLimits.ts"
import { tokenizeFormula } from "./tokenizeFormula.ts"

const CELL = /^(\$?)([A-Z]{1,3})(\$?)(\d{1,7})$/i
const COLUMN = /^(\$?)([A-Z]{1,3})$/i
const ROW = /^(\$?)(\d{1,7})$/

/** A formula as it reads so many rows below and columns beside the cell that it was written for. */
export function shiftFormula(formula: string, rows: number, columns: number): string {
  const tokens = tokenizeFormula(formula)
  return tokens
    .map(({ kind, text }, at) => {
      if ((kind !== "name" && kind !== "number") || tokens[at + 1]?.text === "(") return text
      // No sheet has a column YTD, so YTD2024 is a name.
      const cell = kind === "name" && parseCellReference(text) ? CELL.exec(text) : null
      if (cell) {
        const column = shiftColumn(cell[1]!, cell[2]!, columns)
        const row = shiftRow(cell[3]!, cell[4]!, rows)
        return column === undefined || row === undefined ? "#REF!" : column + row
      }
      const isInRange = tokens[at + 1]?.text === ":" || tokens[at - 1]?.text === ":"
      const column = isInRange ? COLUMN.exec(text) : null
      if (column) return shiftColumn(column[1]!, column[2]!, columns) ?? "#REF!"
      const row = isInRange ? ROW.exec(text) : null
      return row ? (shiftRow(row[1]!, row[2]!, rows) ?? "#REF!") : text
    })
    .join("")
}

function shiftColumn(fixed: string, letters: string, columns: number): string | undefined {
  if (fixed) return fixed + letters
  const number = Array.from(letters.toUpperCase()).reduce(
    (sum, letter) => 26 * sum + letter.charCodeAt(0) - 64,
    0
  )
  // Beyond the last one it begins again, as other programs have it.
  const shifted = wrap(number + columns, EXCEL_LIMITS.columns)
  return columnName(shifted)
}

const shiftRow = (fixed: string, digits: string, rows: number): string | undefined =>
  fixed ? fixed + digits : String(wrap(Number(digits) + rows, EXCEL_LIMITS.rows))

const wrap = (number: number, count: number): number =>
  ((((number - 1) % count) + count) % count) + 1
