import type { CellPlace } from "../base/cellReference.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import { shiftFormula } from "./shiftFormula.ts"

/** A file has one formula for all cells of a rule: that for the corner of its ranges together. */
export const findCorner = (ranges: readonly SpreadsheetRange[]): CellPlace => ({
  row: Math.min(...ranges.map(({ startRow }) => startRow)),
  column: Math.min(...ranges.map(({ startColumn }) => startColumn))
})

/** A formula that is written for one cell, as it reads for another one. */
export const restateFormula = (formula: string, from: CellPlace, to: CellPlace): string =>
  from.row === to.row && from.column === to.column
    ? formula
    : shiftFormula(formula, to.row - from.row, to.column - from.column)
