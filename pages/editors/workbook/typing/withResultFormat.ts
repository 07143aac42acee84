import { type ICellData, isDefaultFormat } from "@univerjs/core"
import type { ISheetLocation } from "@univerjs/sheets"
import { parseCellReference } from "#engines/spreadsheet/index.ts"
import { readNumber } from "./readNumber.ts"

/** One cell, or one call, and at most a number that is added to it. */
const CELL =
  /^=(?:(?:'((?:[^']|'')+)'|([\p{L}_][\p{L}\p{N}_.]*))!)?(\$?[a-z]+\$?\d+)(?:[+-]\d+)?$/iu
const CALL = /^=([A-Z.]+)\((.*)\)(?:[+-]\d+)?$/i
const DATES: ReadonlySet<string> = new Set([
  "DATE",
  "EDATE",
  "EOMONTH",
  "NOW",
  "TODAY",
  "WORKDAY",
  "WORKDAY.INTL"
])

/** A formula for a day shows a day, and one that names a cell looks like that: from the start, and also in the file. */
export function withResultFormat(
  cell: ICellData,
  place: ISheetLocation,
  locale: string
): ICellData {
  const style = typeof cell.s === "object" ? cell.s : null
  const { worksheet, row, col } = place
  const shown = style?.n ?? worksheet.getComposedCellStyle(row, col).n
  if (!isDefaultFormat(shown?.pattern)) return cell
  const pattern = findFormat(cell.f ?? "", place, locale)
  return pattern === undefined ? cell : { ...cell, s: { ...style, n: { pattern } } }
}

function findFormat(
  formula: string,
  { workbook, worksheet }: ISheetLocation,
  locale: string
): string | undefined {
  const [, name = "", content = ""] = CALL.exec(formula) ?? []
  if (DATES.has(name.toUpperCase()) && isOneArgumentList(content)) {
    const day = getDayFormat(locale)
    return name.toUpperCase() === "NOW" ? `${day} hh:mm` : day
  }
  const [, quoted, plain, reference = ""] = CELL.exec(formula) ?? []
  const place = parseCellReference(reference)
  const sheetName = quoted?.replaceAll("''", "'") ?? plain
  const sheet = sheetName === undefined ? worksheet : workbook.getSheetBySheetName(sheetName)
  const pattern = place && sheet?.getComposedCellStyle(place.row, place.column).n?.pattern
  return isDefaultFormat(pattern) ? undefined : pattern
}

/** As somebody would write the day into a cell. */
function getDayFormat(locale: string): string {
  const today = new Date().toLocaleDateString(locale, { numberingSystem: "latn" })
  return readNumber(today, locale)?.pattern ?? "yyyy-mm-dd"
}

/** Not what stands between two calls. */
function isOneArgumentList(text: string): boolean {
  let depth = 0
  for (const character of text) {
    if (character === "(") depth++
    if (character === ")" && --depth < 0) return false
  }
  return true
}
