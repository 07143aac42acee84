import { tokenizeFormula } from "./tokenizeFormula.ts"

/** Files write it before functions that came after the format. */
const PREFIX = /^_xl(?:fn|ws|pm|eta)\.(?:_xl(?:ws|fn)\.)?/i

export const withoutFunctionPrefix = (name: string): string => name.replace(PREFIX, "")

export interface FormulaNeeds {
  /** In upper case, as people type them. */
  readonly functions: readonly string[]
  /** Whether it refers to tables or other workbooks. */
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
      ({ kind, text }) => kind === "brackets" || (kind === "sheet" && text.includes("["))
    )
  }
}
