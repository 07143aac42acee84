import { columnName } from "../../office-files/index.ts"
import { parseCellReference, parseRangeReference } from "../base/cellReference.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import { type FormulaToken, type FormulaTokenKind, tokenizeFormula } from "./tokenizeFormula.ts"

/** Cells that a formula names. */
export interface FormulaReference {
  /** As it is written, such as 'My data'. Undefined for the sheet that the formula stands on. */
  readonly sheet: string | undefined
  /** Such as "$B$2", or "B" for a whole column. A single cell has one. */
  readonly corners: readonly string[]
  readonly range: SpreadsheetRange
}

/** A piece of a formula: a token, or all those that name cells together. */
export interface FormulaPart {
  readonly kind: FormulaTokenKind | "reference"
  /** As written. All parts together are the formula. */
  readonly text: string
  readonly reference?: FormulaReference
}

export function splitFormula(formula: string): readonly FormulaPart[] {
  const tokens = tokenizeFormula(formula)
  const parts: FormulaPart[] = []
  let start = 0
  while (start < tokens.length) {
    const first = skipSheet(tokens, start)
    const last = findLastCorner(tokens, first)
    const reference = last === undefined ? undefined : readReference(tokens, { start, first, last })
    if (reference) {
      const text = writeOut(tokens.slice(start, last! + 1))
      parts.push({ kind: "reference", text, reference })
      start = last! + 1
    } else {
      // Behind the name of a sheet may be that of something else.
      const end = Math.max(first, start + 1)
      parts.push(...tokens.slice(start, end))
      start = end
    }
  }
  return parts
}

/** Writes others in place of the cells that a formula names. Those without an answer stay as they are written. */
export const replaceReferences = (
  formula: string,
  replace: (reference: FormulaReference) => string | undefined
): string =>
  splitFormula(formula)
    .map(({ text, reference }) => (reference && replace(reference)) ?? text)
    .join("")

const writeOut = (tokens: readonly FormulaToken[]): string =>
  tokens.map(({ text }) => text).join("")

function readReference(
  tokens: readonly FormulaToken[],
  { start, first, last }: Readonly<Record<"start" | "first" | "last", number>>
): FormulaReference | undefined {
  const corners = (last === first ? [first] : [first, last]).map((at) => tokens[at]!.text)
  const range = parseRangeReference(corners.join(":").replaceAll("$", ""))
  const sheet = first > start ? writeOut(tokens.slice(start, first - 1)) : undefined
  return range && { sheet, corners, range }
}

/** The place behind the "!" of a sheet, also in [1]Data!A1 and January:March!A1. */
function skipSheet(tokens: readonly FormulaToken[], start: number): number {
  let at = start
  if (tokens[at]?.kind === "brackets") at++
  if (isSheet(tokens[at]) && tokens[at + 1]?.text === ":" && tokens[at + 3]?.text === "!") at += 2
  return isSheet(tokens[at]) && tokens[at + 1]?.text === "!" ? at + 2 : start
}

const isSheet = (token: FormulaToken | undefined): boolean =>
  token?.kind === "name" || token?.kind === "sheet"

const isCell = (text: string): boolean => parseCellReference(text) !== undefined
const isColumn = (text: string): boolean => /^\$?[A-Z]{1,3}$/i.test(text)
const isRow = (text: string): boolean => /^\$?\d{1,7}$/.test(text)

/** The place of the other corner, or of the only one. Nothing when no cells are named here. */
function findLastCorner(tokens: readonly FormulaToken[], first: number): number | undefined {
  if (!isAlone(tokens, first)) return undefined
  const colon = skipSpaces(tokens, first + 1)
  const last = skipSheet(tokens, skipSpaces(tokens, colon + 1))
  const isRange =
    tokens[colon]?.text === ":" &&
    isAlone(tokens, last) &&
    [isCell, isColumn, isRow].some(
      (isCorner) => isCorner(tokens[first]!.text) && isCorner(tokens[last]!.text)
    )
  if (isRange) return last
  return isCell(tokens[first]!.text) ? first : undefined
}

/** Neither a function nor a table nor a sheet. */
const isAlone = (tokens: readonly FormulaToken[], at: number): boolean =>
  (tokens[at]?.kind === "name" || tokens[at]?.kind === "number") &&
  !/^[([!]/.test(tokens[at + 1]?.text ?? "")

function skipSpaces(tokens: readonly FormulaToken[], start: number): number {
  let at = start
  while (tokens[at]?.kind === "space") at++
  return at
}

/** Another place for a column or a row. A dollar before it says that it is fixed. */
export type PlaceChange = (index: number, isFixed: boolean) => number

/** The corner keeps its dollars. */
export function moveCorner(corner: string, toColumn: PlaceChange, toRow: PlaceChange): string {
  const [, columnDollar = "", letters, rowDollar = "", digits] = CORNER.exec(corner) ?? []
  const { column, row } = parseCellReference(`${letters ?? "A"}${digits ?? 1}`)!
  const columnText = letters && columnDollar + columnName(toColumn(column, columnDollar !== "") + 1)
  const rowText = digits && rowDollar + (toRow(row, rowDollar !== "") + 1)
  return `${columnText ?? ""}${rowText ?? ""}`
}

const CORNER = /^(?:(\$?)([A-Z]+))?(?:(\$?)(\d+))?$/i
