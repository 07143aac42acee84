import { EXCEL_LIMITS } from "../base/excelLimits.ts"
import { moveCorner, type PlaceChange, replaceReferences } from "./replaceReferences.ts"

/**
 * A formula as it reads so many rows below and columns beside the cell that it was written for. Beyond the last cell,
 * those that share a formula begin again with the first, as other programs have it. Who copies a formula loses them.
 */
export const shiftFormula = (
  formula: string,
  rows: number,
  columns: number,
  beyondEnd: "wrap" | "lose" = "wrap"
): string =>
  replaceReferences(formula, ({ sheet, corners }) => {
    let isLost = false
    const shiftBy =
      (distance: number, count: number): PlaceChange =>
      (index, isFixed) => {
        const shifted = isFixed ? index : index + distance
        isLost ||= shifted < 0 || shifted >= count
        return ((shifted % count) + count) % count
      }
    const cells = corners.map((corner) =>
      moveCorner(corner, shiftBy(columns, EXCEL_LIMITS.columns), shiftBy(rows, EXCEL_LIMITS.rows))
    )
    if (isLost && beyondEnd === "lose") return "#REF!"
    return `${sheet === undefined ? "" : `${sheet}!`}${cells.join(":")}`
  })
