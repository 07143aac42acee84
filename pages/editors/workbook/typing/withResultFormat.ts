import { type ICellData, isDefaultFormat, isTextFormat, numfmt } from "@univerjs/core"
import type { ISheetLocation } from "@univerjs/sheets"
import { parseRangeReference } from "#engines/spreadsheet/index.ts"
import { readNumber } from "../numbers/readNumber.ts"
import { getNumberFormat } from "../univer/getNumberFormat.ts"

/** With a number that may be added. */
const CALL = /^([A-Z.]+)\((.*)\)(?:[+-]\d+)?$/i
/** Not within the name of a sheet. */
const PLUS_OR_MINUS = /[+-](?=(?:[^']*'[^']*')*[^']*$)/
const CELLS = /^(?:(?:'((?:[^']|'')+)'|([\p{L}_][\p{L}\p{N}_.]*))!)?([$a-z\d:]+)$/iu
const NUMBER = /^\d+$/
const DATES: ReadonlySet<string> = new Set([
  "DATE",
  "EDATE",
  "EOMONTH",
  "NOW",
  "TODAY",
  "WORKDAY",
  "WORKDAY.INTL"
])
/** They come to something of the same kind as their cells. */
const TOTALS: ReadonlySet<string> = new Set(["AVERAGE", "MAX", "MIN", "SUM"])
/** Nobody looks at more of a long list. */
const MOST_ROWS = 1000

/**
 * A formula for a day shows a day, one that names a cell looks like that, and a total like its cells: from the
 * start, and also in the file.
 */
export function withResultFormat(
  cell: ICellData,
  place: ISheetLocation,
  locale: string
): ICellData {
  const style = typeof cell.s === "object" ? cell.s : null
  const { worksheet, row, col } = place
  const shown = style?.n ?? getNumberFormat(worksheet, row, col)
  if (!isDefaultFormat(shown?.pattern)) return cell
  const pattern = findFormat(cell.f?.replace(/^=[+-]?/, "") ?? "", place, locale)
  return pattern === undefined ? cell : { ...cell, s: { ...style, n: { pattern } } }
}

function findFormat(formula: string, place: ISheetLocation, locale: string): string | undefined {
  const [, written = "", content = ""] = CALL.exec(formula) ?? []
  const name = isOneArgumentList(content) ? written.toUpperCase() : ""
  if (DATES.has(name)) {
    const day = getDayFormat(locale)
    return name === "NOW" ? `${day} hh:mm` : day
  }
  if (name === "TIME") return "hh:mm"
  const parts = TOTALS.has(name) ? content.split(",") : formula.split(PLUS_OR_MINUS)
  const formats = parts.filter((part) => !NUMBER.test(part)).map((part) => listFormats(part, place))
  return formats.every((list) => list !== null) ? chooseFormat(name, formats) : undefined
}

/** For what comes of cells with these formats. Each part of a sum has its own. */
function chooseFormat(name: string, parts: readonly (readonly string[])[]): string | undefined {
  const formats = parts.flat()
  const exact = formats.find((pattern) => pattern.includes(".0")) ?? formats[0]
  if (exact === undefined || name === "MIN" || name === "MAX") return exact
  const { day, hours } = numfmt.getFormatDateInfo(exact)
  if (name === "AVERAGE") return day || hours || exact.includes(".0") ? exact : undefined
  const isSum = name === "SUM" || parts.length > 1
  // Between two days lies a number of them, and hours of several days may be more than 24.
  if (day) return name === "SUM" || formats.length > 1 ? undefined : exact
  if (hours) return isSum ? "[h]:mm" : exact
  const kinds = new Set(formats.map((pattern) => pattern.replace(/\.0+/, "")))
  return kinds.size === 1 ? exact : undefined
}

/** Those that say something, each once. Null for what names no cells. */
function listFormats(
  part: string,
  { workbook, worksheet }: ISheetLocation
): readonly string[] | null {
  const [, quoted, plain, reference = ""] = CELLS.exec(part) ?? []
  const range = parseRangeReference(reference)
  const sheetName = quoted?.replaceAll("''", "'") ?? plain
  const sheet = sheetName === undefined ? worksheet : workbook.getSheetBySheetName(sheetName)
  if (!range || !sheet) return null
  const endRow = Math.min(range.endRow, sheet.getRowCount() - 1, range.startRow + MOST_ROWS)
  const endColumn = Math.min(range.endColumn, sheet.getColumnCount() - 1)
  const formats = new Set<string>()
  for (let row = range.startRow; row <= endRow; row++) {
    for (let column = range.startColumn; column <= endColumn; column++) {
      const pattern = getNumberFormat(sheet, row, column)?.pattern
      // Of a text, it would make the formula one, too, when somebody writes in it again.
      if (pattern && !isDefaultFormat(pattern) && !isTextFormat(pattern)) formats.add(pattern)
    }
  }
  return Array.from(formats)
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
