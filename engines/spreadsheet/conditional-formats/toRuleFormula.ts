import { formatCellReference } from "../base/cellReference.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import { findCorner, restateFormula } from "../formulas/restateFormula.ts"
import { tokenizeFormula } from "../formulas/tokenizeFormula.ts"

/** A formula as the file writes it, for the first of a rule's cells: the grid reads it from there. */
export function toRuleFormula(formula: string, ranges: readonly SpreadsheetRange[]): string {
  const first = findFirstCell(ranges)
  const shifted = restateFormula(formula, findCorner(ranges), first)
  return /\b(?:ROW|COLUMN)\(/i.test(shifted) ? nameOwnCell(shifted, first.name) : shifted
}

/** The uppermost cell, and of those the leftmost. */
export function findFirstCell(ranges: readonly SpreadsheetRange[]) {
  const [{ startRow: row, startColumn: column } = { startRow: 0, startColumn: 0 }] =
    ranges.toSorted(
      (one, other) => one.startRow - other.startRow || one.startColumn - other.startColumn
    )
  return { row, column, name: formatCellReference(column, row) }
}

/** In a rule, the grid doesn't know the row and column that a formula stands in. */
function nameOwnCell(formula: string, cell: string): string {
  const tokens = tokenizeFormula(formula)
  return tokens
    .map(({ text }, at) => {
      const isOwn = text === "(" && /^(?:ROW|COLUMN)$/i.test(tokens[at - 1]?.text ?? "")
      const next = tokens.slice(at + 1, at + 3).find(({ kind }) => kind !== "space")
      return isOwn && next?.text === ")" ? `(${cell}` : text
    })
    .join("")
}
