import type { ICellData } from "@univerjs/core"
import { parseCellReference } from "#engines/spreadsheet/index.ts"
import { isImplementedFunction } from "../grid/createGrid.ts"
import { readNumber } from "../numbers/readNumber.ts"
import { type FormulaReader, readFormula, separateByCommas } from "./readFormula.ts"

/** With a sign before it, and more than one number. */
const SIGNED = /^[+-](?!\s*[\d.,]+(?:E[+-]?\d+)?$)/i
/** Such as +49-170-1234567, with nine digits or more. */
const PHONE_NUMBER = /^\+\d{1,3}(?=(?:\D?\d){6})(?:[-/]\d{2,})+$/
const TIME = /(?<![\p{L}\p{N}$])\d+:\d/u
/** Texts, sheets, columns of tables and those of a sheet, such as "A:C". */
const OTHERS = /"(?:[^"]|"")*"|'(?:[^']|'')*'|(?<=\[)[^\]]*\]|(?<!\w)\$?[A-Z]+:\$?[A-Z]+(?!\w)/gi
const NAMES = /(?<![\p{L}\p{N}_.$])[\p{L}_$][\p{L}\p{N}_.$]*[(![]?/gu

/** Spreadsheets take "+5+3" and "-A1*2" for formulas. Words, numbers and phone numbers stay what they are. */
export function asCalculation(cell: ICellData, reader: FormulaReader, locale: string): ICellData {
  if (typeof cell.v !== "string" || cell.t) return cell
  const text = cell.v.trim()
  if (!SIGNED.test(text) || PHONE_NUMBER.test(text) || TIME.test(text)) return cell
  if (readNumber(text, locale)) return cell
  const typed = `=${text}`
  const separated = separateByCommas("", typed)
  const formula = readFormula({ text: separated, hasSemicolons: separated !== typed }, reader)
  const names = formula.replaceAll(OTHERS, "").match(NAMES) ?? []
  const areKnown = names.every((name) => isKnown(name) || reader.isDefinedName(name))
  return areKnown && reader.isWhole(formula) ? { ...cell, v: null, f: typed } : cell
}

/** Sheets and tables are known to whoever reads the whole. Other names may be any word of a list with dashes. */
const isKnown = (name: string): boolean =>
  /[![]$/.test(name) ||
  (name.endsWith("(")
    ? isImplementedFunction(name.slice(0, -1).toUpperCase())
    : parseCellReference(name) !== undefined)
