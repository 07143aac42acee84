import type { SheetRange } from "./cellShifts.ts"
import { readSheetName } from "./formatSheetName.ts"
import { replaceReferences } from "./replaceReferences.ts"

/** Cells that a formula names with dollars, as $B$2: the same ones wherever it is copied to. */
export function findFixedCells(formula: string, ownSheet: string): readonly SheetRange[] {
  const found: SheetRange[] = []
  replaceReferences(formula, ({ sheet, corners, range }) => {
    const sheetName = sheet === undefined ? ownSheet : readSheetName(sheet)
    if (corners.every((corner) => /^\$[A-Z]+\$\d+$/i.test(corner)))
      found.push({ ...range, sheetName })
    return undefined
  })
  return found
}
