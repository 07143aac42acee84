import type { Workbook } from "@cj-tech-master/excelts"
import { shiftFormula } from "#engines/spreadsheet/index.ts"

/**
 * Gives each cell its own formula. The library has one that several share in their first cell alone: the others would
 * follow whatever somebody writes there.
 */
export function spellOutSharedFormulas({ worksheets }: Workbook): void {
  for (const sheet of worksheets) {
    sheet.eachRow((row) =>
      row.eachCell((cell) => {
        const { value } = cell
        const isCovered = cell.isMerged && cell.master !== cell
        if (isCovered || typeof value !== "object" || !value || !("sharedFormula" in value)) return
        const first = sheet.getCell(value.sharedFormula)
        if (!first.formula) return
        const formula = shiftFormula(first.formula, cell.row - first.row, cell.col - first.col)
        cell.value = { formula, ...(value.result !== undefined && { result: value.result }) }
      })
    )
  }
}
