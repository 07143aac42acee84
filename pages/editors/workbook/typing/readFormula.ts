import type { FunctionNames } from "../grid/univerLocales.ts"

export interface TypedFormula {
  readonly text: string
  /** In English. It may have been there before, and somebody has changed only some of it. */
  readonly before?: string | undefined
  /** A semicolon has come between its arguments, see `separateByCommas`. */
  readonly hasSemicolons: boolean
  /** Whoever typed it knows in which language. What is copied is in English unless it shows another one. */
  readonly isCopied?: boolean
}

export interface FormulaLanguage {
  readonly decimal: string
  readonly functionNames: FunctionNames
}

export interface SheetCell {
  readonly sheetId: string
  readonly row: number
  readonly column: number
}

export interface FormulaReader extends FormulaLanguage {
  /** Whether other programs can read a formula. What they can't stays a text, or the file would be a damaged one. */
  readonly isWhole: (formula: string) => boolean
  /** Whether the workbook has a name for some cells or a number. */
  readonly isDefinedName: (name: string) => boolean
  /** The grid wants each column of a table with the table's name, and knows no "@" before one. */
  readonly nameColumns: (formula: string, cell: SheetCell) => string
}

/** Texts, names of sheets, lists of constants and columns of tables: all that no language writes in its own way. */
const FIXED = /("(?:[^"]|"")*"?|'(?:[^']|'')*'?|\{[^}]*\}?|\[[^\]]*\]?)/
const NAME = /(?<![\p{L}\p{N}_.$!])[\p{L}_][\p{L}\p{N}_.]*(?![\p{L}\p{N}_.!:])(\(?)/gu
/** Such as "1,5", and neither the end of "A1,5" nor some of "1,2,3". */
const DECIMAL = /(?<![\p{L}\p{N}_.$:]|(?<! ),)\d+,\d+(?:E[+-]?\d+)?(?![\p{L}\p{N}_.:(]|,\d)/giu

const mapCode = (formula: string, change: (code: string) => string): string =>
  formula
    .split(FIXED)
    .map((part, index) => (index % 2 === 0 ? change(part) : part))
    .join("")

/**
 * What stands between arguments in most languages, in English: the grid knows no semicolon there, and would take the
 * next click for the end of the formula. The blank tells such a comma from that of "1,5".
 */
export function separateByCommas(before: string, typed: string): string {
  if (!(before || typed).startsWith("=")) return typed
  const marked = mapCode(before + typed, (code) => code.replaceAll(";", "\0"))
  return marked.slice(before.length).replaceAll("\0", " ,")
}

/** What was typed, with the semicolons that it had. */
export const separateBySemicolons = (formula: string): string =>
  mapCode(formula, (code) => code.replaceAll(" ,", ";"))

/**
 * A formula in English, as the grid and files want it, from one in the person's language. Who writes "SUM(A1,5,2)"
 * means it in English, whatever the language; only in a formula without any such comma is "1,5" one number.
 */
export function readFormula(
  { text, before = "", hasSemicolons, isCopied = false }: TypedFormula,
  { decimal, functionNames }: FormulaLanguage
): string {
  let isOwn = false
  const named = mapCode(text, (code) =>
    code.replaceAll(NAME, (written: string, bracket: string) => {
      const name = functionNames[written.slice(0, written.length - bracket.length).toUpperCase()]
      if (!name || (!bracket && name !== "TRUE" && name !== "FALSE")) return written
      isOwn = true
      return name + bracket
    })
  )
  const readNumber = (number: string): string =>
    decimal !== "," || before.includes(number) ? number : number.replace(",", ".")
  const own = mapCode(named, (code) => code.replaceAll(DECIMAL, readNumber))
  if (hasSemicolons) return mapCode(own, (code) => code.replaceAll(" ,", ","))
  const isEnglish =
    isCopied || own.split(FIXED).some((part, index) => index % 2 === 0 && part.includes(","))
  return isOwn || !isEnglish ? own : named
}

export function readCopiedFormula(formula: string, language: FormulaLanguage): string {
  const text = separateByCommas("", formula)
  return readFormula({ text, hasSemicolons: text !== formula, isCopied: true }, language)
}
