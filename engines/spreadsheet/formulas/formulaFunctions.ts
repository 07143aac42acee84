import { type FormulaToken, tokenizeFormula } from "./tokenizeFormula.ts"

/** Files write it before functions that came after the format. */
const PREFIX = /^_xl(?:fn|ws|pm|eta)\.(?:_xl(?:ws|fn)\.)?/i

export const withoutFunctionPrefix = (name: string): string => name.replace(PREFIX, "")

export interface FormulaNeeds {
  /** In upper case, as people type them. */
  readonly functions: readonly string[]
  /** Whether it refers to other workbooks. */
  readonly refersOutside: boolean
}

/** What a program must know to compute a formula. */
export function readFormulaNeeds(formula: string): FormulaNeeds {
  const tokens = tokenizeFormula(formula)
  const functions = tokens.flatMap(({ kind, text }, index) =>
    kind === "name" && tokens[index + 1]?.text === "("
      ? [withoutFunctionPrefix(text).toUpperCase()]
      : []
  )
  return {
    // The grid has a sign in its place.
    functions: functions.filter((name) => name !== "SINGLE"),
    refersOutside: tokens.some(
      ({ kind, text }, index) =>
        (kind === "sheet" && text.includes("[")) ||
        (kind === "brackets" && isFileNumber(text, tokens[index + 1]))
    )
  }
}

/** Of another workbook. Columns of tables stand in brackets, too, but before no name. */
const isFileNumber = (brackets: string, next: FormulaToken | undefined): boolean =>
  /^\[\d+\]$/.test(brackets) && (next?.kind === "name" || next?.text === "!")
