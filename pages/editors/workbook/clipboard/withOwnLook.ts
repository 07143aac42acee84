import {
  CellValueType,
  type ICellData,
  isDefaultFormat,
  isTextFormat,
  type Worksheet
} from "@univerjs/core"
import { readNumber } from "../numbers/readNumber.ts"
import { getNumberFormat } from "../univer/getNumberFormat.ts"

/** In which the grid reads whatever is pasted. */
const GRID_LOCALE = "en"

/**
 * Plain text has no look: the cell that it comes into keeps its own. How a number is written comes along only where the
 * cell doesn't say it.
 */
export function withOwnLook(
  pasted: ICellData,
  sheet: Worksheet,
  row: number,
  column: number
): ICellData {
  const style = sheet.getCellRaw(row, column)?.s
  const own = typeof style === "string" ? sheet.getStyleDataByHash(style) : style
  const n = getNumberFormat(sheet, row, column)
  const isText = typeof pasted.v === "string" && isTextFormat(n?.pattern)
  const cell = isText ? { ...pasted, t: CellValueType.STRING } : withNumber(pasted)
  const brought = typeof cell.s === "object" ? cell.s?.n : undefined
  return { ...cell, s: { ...own, n: isDefaultFormat(n?.pattern) ? brought : n } }
}

/** The grid reads a number only where a cell has no format yet. */
function withNumber(cell: ICellData): ICellData {
  const number = typeof cell.v === "string" && !cell.t ? readNumber(cell.v, GRID_LOCALE) : null
  if (!number) return cell
  const { value: v, pattern } = number
  return { ...cell, v, t: CellValueType.NUMBER, s: pattern ? { n: { pattern } } : null }
}
