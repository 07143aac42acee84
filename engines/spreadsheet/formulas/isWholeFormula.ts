import { withoutFunctionPrefix } from "./formulaFunctions.ts"
import { type FormulaToken, tokenizeFormula } from "./tokenizeFormula.ts"

export interface ArgumentCounts {
  readonly least: number
  readonly most: number
}

/** The columns of tables, by the tables' names in capitals. */
export type FormulaTables = ReadonlyMap<string, readonly string[]>

export interface FormulaSurroundings {
  /** In capitals. */
  readonly sheetNames: ReadonlySet<string>
  readonly tables: FormulaTables
  /** Of a function by its name in capitals. Nothing where any number may be right. */
  readonly getArgumentCounts?: (name: string) => ArgumentCounts | undefined
}

interface Bracket {
  readonly kind: "call" | "group" | "list"
  readonly counts?: ArgumentCounts | undefined
  commas: number
}

interface Place {
  readonly before: FormulaToken | undefined
  /** A blank stands between them. */
  readonly isApart: boolean
  readonly within: Bracket["kind"] | undefined
}

/** Of a text within a formula. */
const MOST_TEXT = 255

/** Files know each other by numbers. */
const OTHER_FILE = /^\[\d+\]/
const NAME = /^[\p{L}_\\$?][\p{L}\p{M}\p{N}_.\\$?]*$/u
const BETWEEN = /^(?:[*/^&=<>:!]|<=|>=|<>)$/

/**
 * Whether other programs can read a formula, be it as people type it or as files write it. One half-typed formula, or
 * one about a sheet that isn't there, and they call the whole file damaged.
 */
export function isWholeFormula(formula: string, surroundings: FormulaSurroundings): boolean {
  const tokens = tokenizeFormula(formula.trim().replace(/^=/, ""))
  const brackets: Bracket[] = []
  let before: FormulaToken | undefined
  let isApart = false
  for (const [at, token] of tokens.entries()) {
    if (token.kind === "space") {
      isApart = true
      continue
    }
    const isWritten =
      tokens[at + 1]?.text === "!"
        ? isKnownSheet(token, before, surroundings.sheetNames)
        : isWholeToken(token) && isKnownTable(tokens, at, surroundings.tables)
    const within = brackets.at(-1)
    if (!isWritten || !canFollow(token, { before, isApart, within: within?.kind })) return false
    if (token.text === "(") {
      const isCall = endsOperand(before)
      const name = withoutFunctionPrefix(before?.text ?? "").toUpperCase()
      const counts = isCall ? surroundings.getArgumentCounts?.(name) : undefined
      brackets.push({ kind: isCall ? "call" : "group", counts, commas: 0 })
    } else if (token.text === "{") brackets.push({ kind: "list", commas: 0 })
    else if (token.text === "," && within) within.commas++
    else if (token.text === ")" || token.text === "}") {
      const { counts, commas } = brackets.pop()!
      const count = before?.text === "(" ? 0 : commas + 1
      if (counts && (count < counts.least || count > counts.most)) return false
    }
    before = token
    isApart = false
  }
  return brackets.length === 0 && endsOperand(before)
}

function isKnownSheet(
  { kind, text }: FormulaToken,
  before: FormulaToken | undefined,
  sheetNames: ReadonlySet<string>
): boolean {
  if (kind === "brackets") return OTHER_FILE.test(text)
  if (before?.kind === "brackets") return OTHER_FILE.test(before.text)
  if (kind !== "sheet" && !NAME.test(text)) return false
  const name = kind === "sheet" ? text.slice(1, -1).replaceAll("''", "'") : text
  // A colon leads from one sheet to another.
  return (
    OTHER_FILE.test(name) || name.split(":").every((part) => sheetNames.has(part.toUpperCase()))
  )
}

/** Columns stand behind the name of their table. Those of another file can't be known. */
function isKnownTable(tokens: readonly FormulaToken[], at: number, tables: FormulaTables): boolean {
  const { kind, text } = tokens[at]!
  if (kind !== "brackets") return true
  const before = tokens[at - 1]
  if (before?.kind !== "name") return OTHER_FILE.test(text)
  if (tokens[at - 2]?.text === "!") return true
  const columns = tables.get(before.text.toUpperCase())
  return columns !== undefined && namedColumns(text).every((name) => hasColumn(columns, name))
}

const hasColumn = (columns: readonly string[], name: string): boolean =>
  columns.some((column) => column.trim().toLowerCase() === name.trim().toLowerCase())

const NAMED_COLUMN = /\[((?:'.|[^'[\]])*)\]/gs

/** Of "[Unit]", "[@Unit]" or "[[#This Row],[Unit]:[Total]]". */
function namedColumns(brackets: string): readonly string[] {
  const ofAnyRow = brackets.replace(/^\[\s*@/, "[")
  return Array.from(ofAnyRow.matchAll(NAMED_COLUMN), ([, name = ""]) => name)
    .filter((name) => name.trim() !== "" && !name.trim().startsWith("#"))
    .map((name) => name.replaceAll(/'(.)/gs, "$1"))
}

function isWholeToken({ kind, text }: FormulaToken): boolean {
  if (kind === "text") {
    const length = text.replaceAll('""', '"').length - 2
    return text.length > 1 && text.endsWith('"') && length <= MOST_TEXT
  }
  if (kind === "brackets") return text.endsWith("]")
  return kind === "name" ? NAME.test(text) : kind !== "sheet"
}

function canFollow(token: FormulaToken, place: Place): boolean {
  const { kind, text } = token
  return kind === "operator" && text !== "(" && text !== "{"
    ? canOperatorFollow(text, place)
    : canOperandFollow(token, place)
}

function canOperatorFollow(operator: string, { before, within }: Place): boolean {
  const isAfterOperand = endsOperand(before)
  // An argument may be missing.
  const isAfterArgument =
    isAfterOperand || (within === "call" && (before?.text === "(" || before?.text === ","))
  switch (operator) {
    case "+":
    case "-":
      return true
    case "@":
      return !isAfterOperand
    case "%":
    case "#":
      return isAfterOperand
    case ")":
      return isAfterArgument && (within === "call" || within === "group")
    case "}":
    case ";":
      return isAfterOperand && within === "list"
    case ",":
      return within === "call" || within === "list" ? isAfterArgument : isReference(before)
    default:
      return isAfterOperand && BETWEEN.test(operator)
  }
}

function canOperandFollow(token: FormulaToken, { before, isApart, within }: Place): boolean {
  const isJoined = before?.text === "," && within !== "call" && within !== "list"
  if (!endsOperand(before)) return !isJoined || isReference(token)
  if (token.text === "(" && (before?.kind === "name" || before?.text === ")")) return true
  // What two ranges have in common.
  if (isApart) return isReference(before) && isReference(token)
  if (token.kind === "brackets") return before?.kind === "name" || before?.kind === "brackets"
  // Such as "[1]Sheet1!A1" and "#REF!A1".
  return (before?.kind === "brackets" || before?.kind === "error") && token.kind === "name"
}

const endsOperand = (token: FormulaToken | undefined): boolean =>
  token !== undefined && (token.kind !== "operator" || /^[)}%#]$/.test(token.text))

/** Cells, or what may come to them. */
const isReference = (token: FormulaToken | undefined): boolean =>
  token !== undefined &&
  (token.kind === "operator" ? /^[()#]$/.test(token.text) : !/^(?:number|text)$/.test(token.kind))
