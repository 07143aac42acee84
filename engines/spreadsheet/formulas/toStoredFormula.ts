/*
 * Rewrites a typed formula into the form that files store. The text becomes tokens, names bound by
 * LET and LAMBDA are collected from them, the signs @ and # become function calls, and only then
 * is all written out, so that the inserted function names go through the same prefixing as typed
 * ones.
 */
import { futureFunctionPrefix } from "./futureFunctions.ts"
import { type FormulaToken, tokenizeFormula } from "./tokenizeFormula.ts"

/** A formula as files write it, of one as people type it. */
export function toStoredFormula(formula: string): string {
  const typed = formula.trim().replace(/^=/, "")
  const tokens = tokenizeFormula(typed)
  // Compares whole tokens, so a sign inside a longer one, such as a quoted text, does not count.
  const needsSigns = tokens.some(({ text }) => text === "@" || text === "#")
  const bound = findBoundNames(tokens)
  return write(needsSigns ? replaceSigns(tokens) : tokens, bound)
}

/**
 * In LET(x,2,x*3), both x become _xlpm.x, while LET gets whatever prefix its name calls for.
 */
function write(tokens: readonly FormulaToken[], bound: ReadonlySet<string>): string {
  return tokens
    .map(({ kind, text }, at) => {
      if (kind === "brackets") return writeColumns(text)
      if (kind !== "name") return text
      const name = text.toUpperCase()
      // A bound name can be called as well when it holds a LAMBDA, so it goes before the
      // functions.
      if (tokens[at + 1]?.text === "(") {
        return bound.has(name) ? `_xlpm.${text}` : futureFunctionPrefix(name) + text
      }
      return bound.has(name) ? `_xlpm.${text}` : text
    })
    .join("")
}

/** People write @ for the row that the formula stands in. */
function writeColumns(brackets: string): string {
  const [, columns] = /^\[\s*@(.*)\]$/s.exec(brackets) ?? []
  if (columns === undefined) return brackets
  const named = columns.trim()
  if (named === "") return "[#This Row]"
  return `[[#This Row],${named.startsWith("[") ? named : `[${named}]`}]`
}

/** Names that LET and LAMBDA give to values within the formula. */
function findBoundNames(tokens: readonly FormulaToken[]): ReadonlySet<string> {
  const names = new Set<string>()
  for (const [at, { kind, text }] of tokens.entries()) {
    const name = text.toUpperCase()
    if (kind !== "name" || tokens[at + 1]?.text !== "(") continue
    if (name !== "LET" && name !== "LAMBDA") continue
    const parts = readArguments(tokens, at + 1)
    // The last argument is the calculation and names nothing. LET alternates names and values, so
    // only even places count there, while LAMBDA has names in all the others.
    for (const [place, part] of parts.slice(0, -1).entries()) {
      const [only, ...more] = part.filter((token) => token.kind !== "space")
      const isName = only?.kind === "name" && more.length === 0
      if (isName && (name === "LAMBDA" || place % 2 === 0)) names.add(only.text.toUpperCase())
    }
  }
  return names
}

/** Of a call whose "(" stands at `open`. */
export function readArguments(
  tokens: readonly FormulaToken[],
  open: number
): readonly (readonly FormulaToken[])[] {
  const parts: FormulaToken[][] = [[]]
  let depth = 0
  for (const token of tokens.slice(open)) {
    const { text } = token
    // Braces count, too, so that the commas in {1,2} do not split an argument.
    if (text === "(" || text === "{") depth++
    else if (text === ")" || text === "}") depth--
    // The call's own closing sign ends the reading and is not part of the last argument. If it is
    // missing, what was read so far is returned.
    if (depth === 0) return parts
    if (text === "," && depth === 1) parts.push([])
    else if (!(text === "(" && depth === 1 && parts.length === 1 && parts[0]!.length === 0)) {
      parts.at(-1)!.push(token)
    }
  }
  return parts
}

/** Files have functions in place of two signs: SINGLE for @ before an operand, and ANCHORARRAY for # behind one. */
function replaceSigns(tokens: readonly FormulaToken[]): readonly FormulaToken[] {
  const written: FormulaToken[] = []
  for (let at = 0; at < tokens.length; at++) {
    const token = tokens[at]!
    if (token.text === "@") {
      const end = findOperandEnd(tokens, at + 1)
      written.push(...callOf("SINGLE", replaceSigns(tokens.slice(at + 1, end))))
      at = end - 1
    } else if (token.text === "#") {
      // Looks back in what is already written, not in the original tokens, and the splice takes
      // the operand out so that it stands only within the call.
      const start = findOperandStart(written)
      written.push(...callOf("ANCHORARRAY", written.splice(start)))
    } else written.push(token)
  }
  return written
}

const callOf = (name: string, operand: readonly FormulaToken[]): readonly FormulaToken[] => [
  { kind: "name", text: name },
  { kind: "operator", text: "(" },
  ...operand,
  { kind: "operator", text: ")" }
]

/** An operand is a name or a value, with what is in its brackets and the other corner of its range. */
function findOperandEnd(tokens: readonly FormulaToken[], start: number): number {
  let at = start
  let depth = 0
  for (; at < tokens.length; at++) {
    const { kind, text } = tokens[at]!
    if (text === "(") depth++
    else if (text === ")") {
      // This bracket closes a call around the operand, not one within it.
      if (depth === 0) break
      depth--
    } else if (depth === 0 && (kind === "space" || /^(?:[-+*/^&=<>,;}]|<=|>=|<>)$/.test(text)))
      break
  }
  return at
}

/**
 * In 1+A1:B2# it walks back over B2, the colon and A1 and stops at the plus, so the whole range is
 * wrapped.
 */
function findOperandStart(tokens: readonly FormulaToken[]): number {
  let at = tokens.length
  while (at > 0 && (/^[:!]$/.test(tokens[at - 1]!.text) || isOperand(tokens[at - 1]!))) at--
  return at
}

const isOperand = ({ kind }: FormulaToken): boolean =>
  kind === "name" || kind === "sheet" || kind === "brackets"
