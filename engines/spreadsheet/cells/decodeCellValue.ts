/*
 * Turns the raw parts of one worksheet cell into text, a number, a boolean, an error or nothing.
 * An inline string wins over the rest. A number that is already parsed comes next and is returned
 * or used as a shared string index; what remains is read as text by the cell's type. Content that
 * doesn't fit its type ends in `refuse`, which throws.
 */
import { XlsxRefusalError } from "../../office-files/index.ts"
import type { CellText } from "../texts/CellText.ts"
import { decodeText } from "../texts/decodeText.ts"
import type { SharedStrings } from "../texts/SharedStrings.ts"
import { parseXmlBoolean } from "../xml/parseXmlBoolean.ts"
import type { XlsxCellReading } from "./XlsxCellReading.ts"

export type DecodedCellValue = CellText | number | boolean | { readonly error: string }

/** Nothing for a cell without a value. */
export function decodeCellValue(
  { type, hasValue, valueNumber, valueText, inlineString }: XlsxCellReading,
  sharedStrings: SharedStrings,
  dateSystem: "1900" | "1904" = "1900"
): DecodedCellValue | undefined {
  if (inlineString !== undefined) return inlineString
  if (valueNumber !== undefined) {
    if (type === undefined || type === "n") return valueNumber
    if (type === "s") return sharedStrings[valueNumber] ?? refuseIndex(String(valueNumber))
  }
  const text = valueNumber === undefined ? valueText : String(valueNumber)
  // Comes before the type is looked at, so an empty cell of an unknown type gives nothing instead
  // of a refusal.
  if (!hasValue || text === "") return undefined
  switch (type) {
    case undefined:
    case "n":
      return readNumber(text)
    case "s":
      // The pattern is needed because `Number(" ")` is 0 and would pick the first string. Index -1
      // finds nothing and so leads to the refusal.
      return sharedStrings[/^\s*\d+\s*$/.test(text) ? Number(text) : -1] ?? refuseIndex(text)
    case "b":
      return parseXmlBoolean(text) ?? refuse("Boolean cell value is required.")
    case "d":
      return readDate(text, dateSystem)
    case "e":
      return { error: text }
    case "inlineStr":
    case "str":
      return decodeText(text)
    default:
      return refuse(`Unsupported worksheet cell type: ${type}.`)
  }
}

const refuseIndex = (text: string): never => refuse(`Shared string index is invalid: ${text}.`)

function readNumber(text: string): number {
  // Narrower than `Number`, which would also take "0x10" or blanks. "1E999" passes the pattern but
  // becomes Infinity and is refused below.
  const isNumber = /^\s*[-+]?(?:\d+\.?\d*|\.\d+)(?:E[-+]?\d+)?\s*$/i.test(text)
  const number = isNumber ? Number(text) : NaN
  return Number.isFinite(number) ? number : refuse(`Numeric cell value is invalid: ${text}.`)
}

const DAY = 86_400_000
const DATE =
  /^\s*(?:(\d{4})-(\d\d)-(\d\d))?(?:T?(\d\d):(\d\d)(?::(\d\d(?:\.\d+)?))?)?(?:Z|[-+]\d\d:\d\d)?\s*$/

/** As the number of days that other cells have. A time alone is a part of a day. */
function readDate(text: string, dateSystem: "1900" | "1904"): number {
  const match = DATE.exec(text)
  // Each part of the pattern is optional, so blank text matches too and has to be turned away
  // here.
  if (!match || text.trim() === "") return refuse(`Date cell value is invalid: ${text}.`)
  const [, year, month, day, hours = 0, minutes = 0, seconds = 0] = match
  const time = (Number(hours) * 3600 + Number(minutes) * 60 + Number(seconds)) / 86_400
  if (year === undefined) return time
  const days = Date.UTC(Number(year), Number(month) - 1, Number(day)) / DAY
  if (dateSystem === "1904") return days - Date.UTC(1904, 0, 1) / DAY + time
  // Day 60 stands for 29 February 1900, which never was.
  const serial = days - Date.UTC(1899, 11, 31) / DAY
  // 28 February 1900 is 59 days after 31 December 1899 and stays 59; 1 March is 60 and becomes 61.
  return serial + (serial >= 60 ? 1 : 0) + time
}

function refuse(message: string): never {
  throw new XlsxRefusalError("malformed_source", message)
}
