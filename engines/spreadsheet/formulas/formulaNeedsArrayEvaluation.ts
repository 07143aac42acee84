/*
 * Decides from a formula's tokens alone whether some part yields several values in a place that
 * isn't known to take them. The main loop walks from left to right, measures each reference or
 * call that may be several cells, and looks outwards from it to the function and argument around
 * it. Names bound by LET are noted in a shared map when the walk reaches that LET, before its
 * arguments are visited, so later uses can be looked up. Positions are token indexes, and each end
 * is exclusive.
 */
import { parseRangeReference } from "../base/cellReference.ts"
import { withoutFunctionPrefix } from "./formulaFunctions.ts"
import {
  ARRAY_FUNCTIONS,
  RANGE_ACCEPTING_ARGUMENTS,
  REFERENCE_FUNCTIONS
} from "./rangeAcceptingArguments.ts"
import { type FormulaToken, tokenizeFormula } from "./tokenizeFormula.ts"

/** Names in upper case, and whether all that they stand for is one cell. */
export type OneCellNames = ReadonlyMap<string, boolean>

type Tokens = readonly FormulaToken[]

/**
 * Whether a formula, stored like any other, would come to something else: other programs take one value of a range
 * where they expect one, and the grid computes all of them.
 */
export function formulaNeedsArrayEvaluation(formula: string, oneCellNames: OneCellNames): boolean {
  // Blanks are dropped because all helpers look at direct neighbours, such as the token before a
  // name or after a call.
  const tokens = tokenizeFormula(formula.trim().replace(/^=/, "")).filter(
    ({ kind }) => kind !== "space"
  )
  const letNames = new Map<string, boolean>()
  const context: Context = { tokens, letNames, oneCellNames }
  for (let at = 0; at < tokens.length; at++) {
    const name = calledFunction(tokens, at)
    if (name !== undefined) {
      if (ARRAY_FUNCTIONS.has(name)) return true
      if (name === "LET") readLetNames(context, at + 1)
      const end = findReferenceEnd(tokens, at)
      // A call that ends before its reference does has a colon behind it, as in INDEX(A:A,2):B5,
      // and so is a corner of a range whatever the function is.
      const isRange = end > findCallEnd(tokens, at + 1)
      // The other corner was looked at with the first.
      const isReference = (isRange || REFERENCE_FUNCTIONS.has(name)) && tokens[at - 1]?.text !== ":"
      if (isReference && !isInArrayAcceptingPosition(tokens, at, end)) return true
      // Moves on by one token only, so that the call's own arguments are looked at next.
      continue
    }
    if (tokens[at]!.text === "#") return true
    // The name in LET(x,…) is only being defined there, so it must not count as a use, even if the
    // workbook has a name x for many cells.
    const end = isNameOfLet(tokens, at) ? undefined : readMultiCellReference(context, at)
    if (end === undefined) continue
    if (!isInArrayAcceptingPosition(tokens, at, end)) return true
    // Where the other corner is a call, its arguments come next.
    at = tokens[end - 1]!.text === ")" ? at + 1 : end - 1
  }
  return false
}

interface Context {
  /**
   * One map serves the whole formula. Its keys are in upper case, and readLetNames adds to it
   * while the walk goes on.
   */
  readonly tokens: Tokens
  /** Whether what LET binds is several values. */
  readonly letNames: Map<string, boolean>
  readonly oneCellNames: OneCellNames
}

function calledFunction(tokens: Tokens, at: number): string | undefined {
  const token = tokens[at]
  if (token?.kind !== "name" || tokens[at + 1]?.text !== "(") return undefined
  return withoutFunctionPrefix(token.text).toUpperCase()
}

/** Just past the ")" that belongs to the "(" at `open`. */
function findCallEnd(tokens: Tokens, open: number): number {
  let depth = 0
  for (let at = open; at < tokens.length; at++) {
    if (tokens[at]!.text === "(") depth++
    else if (tokens[at]!.text === ")" && --depth === 0) return at + 1
  }
  // Without a closing bracket, the call reaches to the end of the formula.
  return tokens.length
}

/** Just past a reference, either corner of which may be a call or name its sheet. */
function findReferenceEnd(tokens: Tokens, start: number): number {
  let at = start
  // Steps over "Data" and "!" to the cell or call behind them.
  while (tokens[at + 1]?.text === "!") at += 2
  const end = calledFunction(tokens, at) === undefined ? at + 1 : findCallEnd(tokens, at + 1)
  // Goes on from the other corner, so Data!A1:INDEX(B:B,3) is measured up to the last bracket.
  return tokens[end]?.text === ":" ? findReferenceEnd(tokens, end + 1) : end
}

/** Just past a reference to several cells that starts here. */
function readMultiCellReference(
  { tokens, letNames, oneCellNames }: Context,
  at: number
): number | undefined {
  const token = tokens[at]!
  if (token.kind === "brackets") {
    return isOneCellStructuredReference(token.text) ? undefined : at + 1
  }
  if (token.kind !== "name" && token.kind !== "number") return undefined
  // Numbers get this far because whole rows are written 2:5. A1:A1 is still one cell, while a
  // range whose text can't be parsed, as when its other corner is a call, counts as several.
  if (tokens[at + 1]?.text === ":" && tokens[at + 2]) {
    const range = parseRangeReference(`${token.text}:${tokens[at + 2]!.text}`)
    const isOneCell =
      range && range.startRow === range.endRow && range.startColumn === range.endColumn
    return isOneCell ? undefined : findReferenceEnd(tokens, at)
  }
  if (token.kind === "number" || parseRangeReference(token.text)) return undefined
  // A sheet or a table stands before what is meant of it.
  const next = tokens[at + 1]
  if (next?.text === "!" || /^(?:TRUE|FALSE)$/i.test(token.text)) return undefined
  if (next?.kind === "brackets") {
    return isOneCellStructuredReference(next.text) ? undefined : at + 2
  }
  const name = token.text.toUpperCase()
  // A name bound by LET hides one of the workbook. A name found in neither map counts as one
  // value.
  const isArray = letNames.get(name) ?? oneCellNames.get(name) === false
  return isArray ? at + 1 : undefined
}

/** Of an expression up to a token that no longer belongs to it. */
export function isInArrayAcceptingPosition(tokens: Tokens, start: number, end: number): boolean {
  let first = start
  let last = end
  // The sheet belongs to the reference.
  while (tokens[first - 1]?.text === "!") first -= 2
  // Peels off brackets that only group. In (A1:A3) the second round finds nothing on either side,
  // so the range is the whole formula and is accepted. The "(" of a call ends the peeling, since
  // its argument must be judged by the function.
  for (;;) {
    const before = tokens[first - 1]
    const after = tokens[last]
    if (before?.text === "@" || (!before && !after)) return true
    const isGrouped = before?.text === "(" && after?.text === ")"
    if (!isGrouped || tokens[first - 2]?.kind === "name") break
    first--
    last++
  }
  // Here the range needn't be a whole argument: SUMPRODUCT(A1:A3*2) is accepted.
  if (enclosingFunctionName(tokens, first) === "SUMPRODUCT") return true
  const call = enclosingFunctionArgument(tokens, first)
  if (!call) return false
  const before = tokens[first - 1]?.text
  const after = tokens[last]?.text
  // In SUM(A1:A3+1) a plus follows the range, so it isn't a whole argument, and what SUM takes no
  // longer matters.
  const isWhole = (before === "(" || before === ",") && (after === ")" || after === ",")
  return isWhole && (RANGE_ACCEPTING_ARGUMENTS.get(call.name)?.(call.argument) ?? false)
}

/** Looks through brackets that only group. */
export function enclosingFunctionName(tokens: Tokens, index: number): string | undefined {
  let depth = 0
  for (let at = index - 1; at >= 0; at--) {
    const { text } = tokens[at]!
    if (text === ")" || text === "}") depth++
    else if (text === "(" || text === "{") {
      if (depth > 0) depth--
      else if (text === "{") return undefined
      else {
        const name = calledFunction(tokens, at - 1)
        if (name !== undefined) return name
      }
    }
  }
  return undefined
}

/**
 * Unlike enclosingFunctionName, it gives up at a bracket that only groups. Walking left, it counts
 * the commas outside inner brackets, so arguments start at 0: for C1 in IF(A1,SUM(B1,B2),C1) it
 * passes two such commas and returns argument 2 of IF.
 */
export function enclosingFunctionArgument(
  tokens: Tokens,
  index: number
): { readonly name: string; readonly argument: number; readonly open: number } | undefined {
  let depth = 0
  let argument = 0
  for (let at = index - 1; at >= 0; at--) {
    const { text } = tokens[at]!
    if (text === ")" || text === "}") depth++
    else if (text === "(" || text === "{") {
      if (depth > 0) depth--
      else {
        const name = text === "(" ? calledFunction(tokens, at - 1) : undefined
        return name === undefined ? undefined : { name, argument, open: at }
      }
    } else if (text === "," && depth === 0) argument++
  }
  return undefined
}

/** Where LET gives a name, and doesn't use it. */
function isNameOfLet(tokens: Tokens, at: number): boolean {
  if (tokens[at + 1]?.text !== ",") return false
  const call = enclosingFunctionArgument(tokens, at)
  // Names have even places and their values odd ones. The last argument is even, too, but no comma
  // follows it.
  return call?.name === "LET" && call.argument % 2 === 0
}

function readLetNames(context: Context, open: number): void {
  const { tokens, letNames } = context
  // The opening bracket stands in for a comma before the first name. LET(x,A1:A3,y,2,x*y) gives
  // five entries, and the loop below reads x at place 0 and y at place 2, leaving out the final
  // expression.
  const commas: number[] = [open]
  let depth = 0
  const end = findCallEnd(tokens, open)
  for (let at = open; at < end; at++) {
    const { text } = tokens[at]!
    if (text === "(" || text === "{") depth++
    else if (text === ")" || text === "}") depth--
    else if (text === "," && depth === 1) commas.push(at)
  }
  for (let place = 0; place + 2 < commas.length; place += 2) {
    const name = tokens[commas[place]! + 1]
    // Read before the name is set, and in order, so that y in LET(x,A1:A3,y,x,…) is known as
    // several values through x.
    const isArray = isArrayExpression(context, commas[place + 1]! + 1, commas[place + 2]!)
    if (name?.kind === "name") letNames.set(name.text.toUpperCase(), isArray)
  }
}

/**
 * The array must fill the whole expression. A1:A3*2 gives false here, but the main loop meets that
 * range by itself and finds it isn't a whole argument.
 */
export function isArrayExpression(context: Context, start: number, end: number): boolean {
  const { tokens } = context
  if (start >= end) return false
  if (tokens[start]!.text === "{") return true
  if (tokens[start]!.text === "(" && findCallEnd(tokens, start) === end) {
    return isArrayExpression(context, start + 1, end - 1)
  }
  const name = calledFunction(tokens, start)
  if (name !== undefined) {
    const isWhole = findCallEnd(tokens, start + 1) === end
    return isWhole && (ARRAY_FUNCTIONS.has(name) || REFERENCE_FUNCTIONS.has(name))
  }
  if (tokens[end - 1]!.text === "#") return true
  if (tokens[start + 1]?.text === "!") return isArrayExpression(context, start + 2, end)
  return readMultiCellReference(context, start) === end
}

/** Of a table: one column in this row. */
export function isOneCellStructuredReference(bracketed: string): boolean {
  const inner = bracketed.slice(1, -1).trim()
  if (inner.startsWith("@")) {
    const column = inner.slice(1).trim()
    // "[@]" names no column and "[@[Unit]:[Total]]" names a range of them, so neither is one cell.
    return column !== "" && !hasOutside(column, ":")
  }
  const parts = splitOutside(inner, ",").map((part) => part.trim())
  // What starts with "[#" says which rows are meant, and the rest are columns. "[[#This
  // Row],[Qty]]" leaves one column and passes; "[Qty]" has no row and doesn't.
  const columns = parts.filter((part) => !part.startsWith("[#"))
  return (
    parts.some((part) => /^\[#this row\]$/i.test(part)) &&
    columns.length === 1 &&
    !hasOutside(columns[0]!, ":")
  )
}

function splitOutside(text: string, separator: string): readonly string[] {
  const parts = [""]
  let depth = 0
  for (const character of text) {
    if (character === "[") depth++
    else if (character === "]") depth--
    // Only separators outside brackets cut, so a comma or colon within a column's name stays part
    // of it.
    if (character === separator && depth === 0) parts.push("")
    else parts[parts.length - 1] += character
  }
  return parts
}

const hasOutside = (text: string, character: string): boolean =>
  splitOutside(text, character).length > 1
