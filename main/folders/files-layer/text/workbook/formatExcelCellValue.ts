import type { CellValue } from "@cj-tech-master/excelts"

/** Plain values as they are, all others as JSON; of a formula, what it came to. */
export function formatExcelCellValue(value: CellValue): string {
  if (value === null || value === undefined) return ""
  if (value instanceof Date) return formatDate(value)
  if (typeof value !== "object") return String(value)
  // Most formulas of a column refer to the first one's.
  const formula =
    ("formula" in value && value.formula) || ("sharedFormula" in value && value.sharedFormula)
  if (!formula) return JSON.stringify(value)
  const result = "result" in value ? value.result : undefined
  return JSON.stringify(result ?? formula)
}

function formatDate(date: Date): string {
  // A cell can hold a number that is no day.
  return Number.isNaN(date.getTime()) ? String(date) : date.toISOString()
}
