import { type CellPlace, formatCellReference, formatRangeReference } from "../base/cellReference.ts"
import { isRangeWithin, toCellRange } from "../base/worksheetPositions.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import { type CellMove, type CellShift, followEachCell, type SheetRange } from "./cellShifts.ts"
import { followCells } from "./followCells.ts"
import { replaceReferences } from "./replaceReferences.ts"
import { findCorner, restateFormula } from "./restateFormula.ts"
import { shiftFormula } from "./shiftFormula.ts"

/** What belongs to cells beside their contents: a "validation" says what may be written there, a "format" colours them. */
export interface Annotation {
  readonly kind: "link" | "note" | "validation" | "format"
  readonly ranges: readonly SpreadsheetRange[]
  /** What it reads, such as the list of a dropdown. For many cells, they are written for their corner. */
  readonly formulas: readonly string[]
}

export interface AnnotatedMove extends CellMove {
  /** Whether some of the moved cells have a validation. No cell of a file has two. */
  readonly bringsValidation?: boolean
}

/**
 * An annotation that has stayed with its cells: itself when nothing of it has moved. Null when it would have to go with
 * them, or lose what it reads.
 */
export function followAnnotation(
  annotation: Annotation,
  sheetName: string,
  move: AnnotatedMove
): Annotation | null {
  const { kind, formulas } = annotation
  const own = annotation.ranges.map((range) => ({ ...range, sheetName }))
  if (own.length === 0) return annotation
  const corner = findCorner(own)
  const isOneCell = own.every(
    ({ endRow, endColumn }) => endRow === corner.row && endColumn === corner.column
  )
  const isForEachCell = !isOneCell && formulas.some((formula) => readsNeighbours(formula, corner))
  const isLeft = staysBehind(own, isForEachCell, move)
  const ranges = isLeft ? own : followRanges(own, { kind, isForEachCell }, move)
  if (!ranges || ranges.length === 0) return null
  const home = { before: sheetName, after: sheetName }
  const follow = ([before, after]: CellStep): readonly string[] =>
    formulas.map((formula) => {
      const restated = restateFormula(formula, corner, before)
      const moved = followCells(restated, home, move.shift, {
        isFixedOnly: isLeft && !isOneCell
      })
      return restateFormula(moved, after, findCorner(ranges))
    })
  const steps = isLeft ? [[corner, corner] as const] : listSteps(own, corner, move.shift)
  const [followed = formulas, ...others] = (isForEachCell ? steps : steps.slice(0, 1)).map(follow)
  const isOne = others.every((other) => other.every((formula, at) => formula === followed[at]))
  const isBroken = followed.some(
    (formula, place) => formula.includes("#REF!") && formula !== formulas[place]
  )
  if (!isOne || isBroken || ranges.some((range) => range.sheetName !== sheetName)) return null
  const isSame =
    toText(ranges) === toText(own) && followed.every((formula, at) => formula === formulas[at])
  return isSame ? annotation : { kind, ranges, formulas: followed }
}

/** Whether only some of its cells move, and it can't go with them: it is the same for all, and on one sheet. */
const staysBehind = (
  ranges: readonly SheetRange[],
  isForEachCell: boolean,
  { movable, overwritten }: CellMove
): boolean =>
  overwritten !== undefined &&
  (isForEachCell || overwritten.sheetName !== movable.sheetName) &&
  !ranges.every((range) => range.sheetName === movable.sheetName && isRangeWithin(range, movable))

/** Whether a formula reads other cells for each one, and not only that one itself. */
function readsNeighbours(formula: string, corner: CellPlace): boolean {
  const name = formatCellReference(corner.column, corner.row)
  const others = replaceReferences(formula, ({ sheet, corners }) =>
    sheet === undefined && corners.join(":").toUpperCase() === name ? "0" : undefined
  )
  return shiftFormula(others, 1, 1) !== others
}

/** Where a cell was, and where it is. */
type CellStep = readonly [before: CellPlace, after: CellPlace]

/** Of one cell in each range that is still there. The corner is the first of them when it is one. */
const listSteps = (
  ranges: readonly SheetRange[],
  corner: CellPlace,
  shift: CellShift
): readonly CellStep[] =>
  ranges
    .toSorted((one, other) => distanceTo(corner, one) - distanceTo(corner, other))
    .flatMap((range) => {
      const { startRow, startColumn, endRow, endColumn } = range
      for (const cell of [toCellRange(startRow, startColumn), toCellRange(endRow, endColumn)]) {
        const moved = shift({ ...range, ...cell })
        if (moved) return [[toPlace(cell), toPlace(moved)] as const]
      }
      return []
    })

const distanceTo = ({ row, column }: CellPlace, range: SpreadsheetRange): number =>
  range.startRow - row + range.startColumn - column

const toPlace = ({ startRow, startColumn }: SpreadsheetRange): CellPlace => ({
  row: startRow,
  column: startColumn
})

/** Null when one that reads the neighbours of each cell would come apart. */
function followRanges(
  ranges: readonly SheetRange[],
  { kind, isForEachCell }: Pick<Annotation, "kind"> & { readonly isForEachCell: boolean },
  move: AnnotatedMove
): readonly SheetRange[] | null {
  const whole = ranges.flatMap((range) => move.shift(range) ?? [])
  if (kind === "link" || kind === "note") return whole
  // Whatever comes into a coloured cell, or one with a dropdown, it stays one.
  const { shift, movable } = move
  const isReplaced = kind === "validation" && move.bringsValidation === true
  const pieces = ranges.flatMap((range) =>
    followEachCell(range, isReplaced ? move : { shift, movable })
  )
  return isForEachCell && toText(pieces) !== toText(whole) ? null : pieces
}

const toText = (ranges: readonly SpreadsheetRange[]): string =>
  ranges.map(formatRangeReference).join(" ")
