import { countSpreadsheetFeatures, listPresentFeatures } from "#engines/spreadsheet/index.ts"
import { decodeWorkbookBase64 } from "../../../../documents/canvas-records/index.ts"

/** Whether a library that knows cells and little more can write a workbook anew without losing anything. */
export function holdsOnlyCells(workbookBase64: string): boolean {
  const census = countSpreadsheetFeatures(decodeWorkbookBase64(workbookBase64))
  return census !== null && listPresentFeatures(census).every((kind) => kind === "sheet")
}
