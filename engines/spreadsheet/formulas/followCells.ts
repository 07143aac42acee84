import { formatRangeReference } from "../base/cellReference.ts"
import type { CellShift } from "./cellShifts.ts"
import { formatSheetName, readSheetName } from "./formatSheetName.ts"
import { moveCorner, replaceReferences } from "./replaceReferences.ts"

/** The sheet that a formula stands on. It may have been moved to another one itself. */
export interface FormulaHome {
  readonly before: string
  readonly after: string
}

/** $B$2 is the same cell wherever a formula is copied to. */
const isFixed = (corner: string): boolean => /^\$[A-Z]+\$\d+$/i.test(corner)

/** A formula that names the same cells as before, wherever they are now. */
export const followCells = (
  formula: string,
  home: FormulaHome,
  shift: CellShift,
  { isFixedOnly = false } = {}
): string =>
  replaceReferences(formula, ({ sheet, corners, range }) => {
    if (isFixedOnly && !corners.every(isFixed)) return undefined
    // In another file, or on several sheets at once.
    if (sheet && /[[:]/.test(sheet)) return undefined
    const before = { ...range, sheetName: sheet === undefined ? home.before : readSheetName(sheet) }
    const after = shift(before)
    if (!after) return "#REF!"
    const { sheetName } = after
    const isNamed = sheet !== undefined && sheetName === before.sheetName
    const isUnmoved = formatRangeReference(after) === formatRangeReference(before)
    if (isUnmoved && (isNamed || sheetName === home.after)) return undefined
    const place = isNamed ? sheet : sheetName === home.after ? "" : formatSheetName(sheetName)
    const cells = corners.map((corner) =>
      moveCorner(
        corner,
        (column) => (column === range.startColumn ? after.startColumn : after.endColumn),
        (row) => (row === range.startRow ? after.startRow : after.endRow)
      )
    )
    return `${place && `${place}!`}${cells.join(":")}`
  })
