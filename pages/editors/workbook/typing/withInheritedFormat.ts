import {
  CellValueType,
  getNumfmtParseValueFilter,
  type ICellData,
  isDefaultFormat,
  isTextFormat
} from "@univerjs/core"
import type { ISheetLocation } from "@univerjs/sheets"
import { writeDigits } from "../numbers/writeDigits.ts"

/**
 * What is typed into a cell takes the number format of its column or row. The grid looks for one in the cell alone: a
 * postcode such as 01067 would lose its zero in a column of texts.
 */
export function withInheritedFormat(
  cell: ICellData,
  { workbook, worksheet, row, col }: ISheetLocation,
  locale: string
): ICellData {
  const own = workbook.getStyles().getStyleByCell(worksheet.getCellRaw(row, col))
  const { n } = worksheet.getComposedCellStyleByCellData(row, col, null)
  const isEmpty = (cell.v ?? cell.f ?? cell.p ?? null) === null
  if (own?.n || !n || isDefaultFormat(n.pattern) || isEmpty) return cell
  const s = { ...(typeof cell.s === "object" ? cell.s : null), n }
  if (isTextFormat(n.pattern)) {
    return cell.f ? cell : { ...cell, s, t: cell.t ?? CellValueType.FORCE_STRING }
  }
  const dateSystem = workbook.getDateSystem()
  const read =
    typeof cell.v === "string" && !cell.t
      ? getNumfmtParseValueFilter(cell.v, { locale, dateSystem })
      : null
  // Written in another format, it would bring that along.
  if (!read?.z || typeof read.v !== "number") return { ...cell, s }
  return { ...cell, s, v: writeDigits(read.v, locale) }
}
