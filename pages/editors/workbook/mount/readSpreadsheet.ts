import {
  assertSpreadsheetPreviewFits,
  createSpreadsheetUniverPreviewProjection,
  inspectSpreadsheetArchiveForPreview,
  shouldRecalculateOnLoad,
  type SpreadsheetPreviewMetrics,
  validateXlsxPackage
} from "#engines/spreadsheet/index.ts"
import { isImplementedFunction } from "../grid/createGrid.ts"
import type { OpenedWorkbook } from "./mountSpreadsheet.ts"

export interface ReadSpreadsheet {
  readonly workbook: OpenedWorkbook
  readonly metrics: SpreadsheetPreviewMetrics
}

/** Throws for what is damaged or too large. Functions that the grid lacks keep the results that the file has. */
export async function readSpreadsheet(bytes: Uint8Array, label: string): Promise<ReadSpreadsheet> {
  const archiveMetrics = inspectSpreadsheetArchiveForPreview(bytes)
  const { projections } = await validateXlsxPackage(bytes, {
    projections: {
      univer: createSpreadsheetUniverPreviewProjection(label, {
        isImplementedFunction,
        recordDynamicArrays: true
      })
    },
    extensions: {}
  })
  const { workbookData, formulaData, metrics, unimplementedFunctions } = projections.univer
  const { activeSheetId, dateSystem, worksheets } = projections.univer
  const allMetrics = { ...archiveMetrics, ...metrics }
  assertSpreadsheetPreviewFits(allMetrics)
  const isRecalculated = shouldRecalculateOnLoad({
    requested: true,
    unimplementedFunctions,
    workbookData
  })
  return {
    metrics: allMetrics,
    workbook: {
      data: workbookData,
      activeSheetId,
      dateSystem,
      unimplementedFunctions,
      isRecalculated,
      formulaData,
      rowsToFit: new Map(worksheets.map(({ data, rowsToFit }) => [data.id, rowsToFit]))
    }
  }
}
