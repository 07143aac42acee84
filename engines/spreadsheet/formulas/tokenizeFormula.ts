export type FormulaTokenKind =
  | "space"
  | "number"
  /** In double quotes. */
  | "text"
  | "error"
  /** A cell, a function, a name, a table, or a sheet before "!". */
  | "name"
  /** A sheet in single quotes. */
  | "sheet"
  /** Columns of a table, or the number of another file: everything up to the bracket that closes the first. */
  | "brackets"
  | "operator"

export interface FormulaToken {
  readonly kind: FormulaTokenKind
  /** As written. All tokens together are the formula. */
  readonly text: string
}

/** Cuts a formula into what it is made of. Any text can be cut, also one that is no formula. */
export function tokenizeFormula(formula: string): readonly FormulaToken[] {
  const tokens: FormulaToken[] = []
  let at = 0
  while (at < formula.length) {
    const { kind, end } = readToken(formula, at)
    tokens.push({ kind, text: formula.slice(at, end) })
    at = end
  }
  return tokens
}

const NUMBER = /(?:\d+\.?\d*|\.\d+)(?:E[+-]?\d+)?(?![\w.])/iy
const ERROR =
  /#(?:NULL!|DIV\/0!|VALUE!|REF!|NAME\?|NUM!|N\/A|GETTING_DATA|SPILL!|CALC!|FIELD!|BLOCKED!|CONNECT!|UNKNOWN!)/iy

function readToken(
  formula: string,
  at: number
): { readonly kind: FormulaTokenKind; readonly end: number } {
  const first = formula[at]!
  if (first === '"') return { kind: "text", end: findQuoteEnd(formula, at) }
  if (first === "'") return { kind: "sheet", end: findQuoteEnd(formula, at) }
  if (first === "[") return { kind: "brackets", end: findBracketsEnd(formula, at) }
  if (isIn(SPACES, first)) return { kind: "space", end: skip(SPACES, formula, at) }
  const isDigit = first >= "0" && first <= "9"
  const number = isDigit || first === "." ? match(NUMBER, formula, at) : at
  if (number > at) return { kind: "number", end: number }
  const error = first === "#" ? match(ERROR, formula, at) : at
  if (error > at) return { kind: "error", end: error }
  if (isIn(NAMES, first)) return { kind: "name", end: skip(NAMES, formula, at) }
  const next = formula[at + 1]
  const isDouble = first === "<" ? next === "=" || next === ">" : first === ">" && next === "="
  return { kind: "operator", end: at + (isDouble ? 2 : 1) }
}

const SPACES = asciiMatching(/\s/)
const NAMES = asciiMatching(/[\w$\\.?]/)

function asciiMatching(pattern: RegExp): readonly boolean[] {
  return Array.from({ length: 128 }, (_, code) => pattern.test(String.fromCharCode(code)))
}

/** Letters of other alphabets belong to names. */
const isIn = (set: readonly boolean[], character: string): boolean =>
  set[character.charCodeAt(0)] ?? set === NAMES

function skip(set: readonly boolean[], formula: string, from: number): number {
  let at = from
  while (at < formula.length && isIn(set, formula[at]!)) at++
  return at
}

function match(pattern: RegExp, formula: string, at: number): number {
  pattern.lastIndex = at
  return pattern.test(formula) ? pattern.lastIndex : at
}

/** A quote within is written twice. */
function findQuoteEnd(formula: string, start: number): number {
  const quote = formula[start]!
  for (let at = formula.indexOf(quote, start + 1); at !== -1;) {
    if (formula[at + 1] !== quote) return at + 1
    at = formula.indexOf(quote, at + 2)
  }
  return formula.length
}

/** In the name of a column, an apostrophe stands before each bracket that belongs to it. */
function findBracketsEnd(formula: string, start: number): number {
  let depth = 0
  for (let at = start; at < formula.length; at++) {
    const character = formula[at]
    if (character === "'") at++
    else if (character === "[") depth++
    else if (character === "]" && --depth === 0) return at + 1
  }
  return formula.length
}
