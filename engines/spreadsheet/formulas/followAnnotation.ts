import { formatRangeReference } from "../base/cellReference.ts"
import { isRangeWithin } from "../base/worksheetPositions.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import { type CellMove, followEachCell, type SheetRange } from "./cellShifts.ts"
import { followCells } from "./followCells.ts"
import { shiftFormula } from "./shiftFormula.ts"

/** What belongs to cells beside their contents: a "validation" says what may be written there, a "format" colours them. */
export interface Annotation {
  readonly kind: "link" | "note" | "validation" | "format"
  readonly ranges: readonly SpreadsheetRange[]
  /** What it reads, such as the list of a dropdown. For many cells, they are written for the first one. */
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
  const isForEachCell = formulas.some((formula) => shiftFormula(formula, 1, 1) !== formula)
  const isLeft =
    isForEachCell &&
    move.overwritten !== undefined &&
    !own.every((range) => isRangeWithin(range, move.movable))
  const ranges = isLeft ? own : followRanges(own, { kind, isForEachCell }, move)
  const home = { before: sheetName, after: sheetName }
  const followed = formulas.map((formula) =>
    followCells(formula, home, move.shift, { isFixedOnly: isLeft })
  )
  const isBroken = followed.some(
    (formula, place) => formula.includes("#REF!") && formula !== formulas[place]
  )
  const isGone = !ranges || (ranges.length === 0 && own.length > 0)
  if (isGone || isBroken || ranges.some((range) => range.sheetName !== sheetName)) return null
  const isSame =
    toText(ranges) === toText(own) && followed.every((formula, at) => formula === formulas[at])
  return isSame ? annotation : { kind, ranges, formulas: followed }
}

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
