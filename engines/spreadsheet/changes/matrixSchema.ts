import { z } from "zod"
import { SPREADSHEET_CHANGE_LIMITS } from "./changeLimits.ts"

/** Rows of cells, each as long as the first. */
export function createRectangularMatrixSchema<Cell extends z.ZodType>(cell: Cell) {
  return z
    .array(z.array(cell).min(1).readonly())
    .min(1)
    .refine(isRectangular, { error: "Spreadsheet cell matrices must be rectangular." })
    .readonly()
}

function isRectangular(rows: readonly (readonly unknown[])[]): boolean {
  return rows.every((row) => row.length === rows[0]?.length)
}

interface PlacedMatrix {
  readonly startRow: number
  readonly startColumn: number
  readonly cells: readonly (readonly unknown[])[]
}

/** Adds to the issues that a change reaches past the last row or column there can be. */
export function validateMatrixBounds(change: PlacedMatrix, issues: z.core.$ZodRawIssue[]): void {
  const add = (message: string) =>
    issues.push({ code: "custom", input: change.cells, path: ["cells"], message })
  if (change.startRow + change.cells.length > SPREADSHEET_CHANGE_LIMITS.maxRows) {
    add("Spreadsheet cell matrix exceeds the maximum row coordinate.")
  }
  const width = change.cells[0]?.length ?? 0
  if (change.startColumn + width > SPREADSHEET_CHANGE_LIMITS.maxColumns) {
    add("Spreadsheet cell matrix exceeds the maximum column coordinate.")
  }
}
