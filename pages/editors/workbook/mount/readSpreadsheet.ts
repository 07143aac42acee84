/*
 * Turns the bytes of an XLSX file into what is needed to show it: the grid's workbook, its
 * drawings, its links and a list of warnings. The archive is measured first, then one validation
 * call gives both the cell data and the drawings found beside it. The size check stands before the
 * charts are parsed, so a workbook that is too large costs no work on them.
 */
import {
  assertSpreadsheetPreviewFits,
  createConditionalFormattingWarnings,
  createDrawingDiscovery,
  createSpreadsheetDrawingDiscoveryWarnings,
  createSpreadsheetImagesFromDisplayMetadata,
  createSpreadsheetUniverPreviewProjection,
  fitDrawingAnchor,
  inspectSpreadsheetArchiveForPreview,
  shouldRecalculateOnLoad,
  type SpreadsheetChart,
  type SpreadsheetImage,
  type SpreadsheetImportWarning,
  type SpreadsheetPreviewMetrics,
  type SpreadsheetTextBox,
  validateXlsxPackage
} from "#engines/spreadsheet/index.ts"
import { parseSpreadsheetWorkbookCharts } from "../charts/parseWorkbookCharts.ts"
import { isImplementedFunction } from "../grid/createGrid.ts"
import type { CellLinks } from "../links/useCellLink.ts"
import type { OpenedWorkbook } from "./mountSpreadsheet.ts"

export interface ReadSpreadsheet {
  readonly workbook: OpenedWorkbook
  readonly metrics: SpreadsheetPreviewMetrics
  readonly charts: readonly SpreadsheetChart[]
  readonly images: readonly SpreadsheetImage[]
  readonly textBoxes: readonly SpreadsheetTextBox[]
  readonly links: CellLinks
  /** What of it isn't shown. */
  readonly importWarnings: readonly SpreadsheetImportWarning[]
}

/** Throws for what is damaged or too large. Functions that the grid lacks keep the results that the file has. */
export async function readSpreadsheet(bytes: Uint8Array, label: string): Promise<ReadSpreadsheet> {
  const archiveMetrics = inspectSpreadsheetArchiveForPreview(bytes)
  const { projections, extensions } = await validateXlsxPackage(bytes, {
    projections: {
      univer: createSpreadsheetUniverPreviewProjection(label, {
        isImplementedFunction,
        recordDynamicArrays: true
      })
    },
    extensions: { drawings: createDrawingDiscovery() }
  })
  const { workbookData, formulaData, metrics, unimplementedFunctions } = projections.univer
  const { activeSheetId, dateSystem, worksheets } = projections.univer
  // Where both have a figure of the same name, the one from the workbook's data wins, as it is
  // spread last.
  const allMetrics = { ...archiveMetrics, ...metrics }
  assertSpreadsheetPreviewFits(allMetrics)
  // `requested` is fixed to true here, so the answer hangs on the workbook and on the functions
  // that the grid lacks.
  const isRecalculated = shouldRecalculateOnLoad({
    requested: true,
    unimplementedFunctions,
    workbookData
  })
  // A failed search for drawings doesn't end the reading at this point: `status` becomes a warning
  // further down.
  const { output: drawings, status } = extensions.drawings
  const { charts, importWarnings } = parseSpreadsheetWorkbookCharts(drawings)
  // By name and not by id, since a chart tells its sheet by `sheetName`.
  const sheets = new Map(worksheets.map(({ data }) => [data.name, data]))
  // Needs the chart's sheet to be among `worksheets`. It makes a new chart, so the parsed one
  // keeps its own anchor.
  const place = (chart: SpreadsheetChart): SpreadsheetChart => ({
    ...chart,
    anchor: fitDrawingAnchor(chart.anchor, sheets.get(chart.sheetName)!)
  })
  // Charts go out twice: this list has anchors fitted to their sheets, the one in `workbook` has
  // them as parsed. Links are found by a sheet's name, but rows to fit and filtered ranges by its
  // id. A sheet without filtered ranges has no entry, rather than an empty list.
  return {
    metrics: allMetrics,
    charts: charts.map(place),
    images: createSpreadsheetImagesFromDisplayMetadata(drawings),
    textBoxes: drawings.textBoxes,
    links: new Map(worksheets.map(({ data, links }) => [data.name, links])),
    importWarnings: [
      ...createSpreadsheetDrawingDiscoveryWarnings({
        extensionFailed: status.status === "failed",
        warnings: drawings.warnings
      }),
      ...importWarnings,
      ...createConditionalFormattingWarnings(
        worksheets.flatMap(({ conditionalFormatting }) => conditionalFormatting.issues)
      )
    ],
    workbook: {
      data: workbookData,
      charts,
      activeSheetId,
      dateSystem,
      unimplementedFunctions,
      isRecalculated,
      formulaData,
      rowsToFit: new Map(worksheets.map(({ data, rowsToFit }) => [data.id, rowsToFit])),
      filteredRanges: new Map(
        worksheets.flatMap(({ data, filteredRanges }) =>
          filteredRanges.length > 0 ? [[data.id, filteredRanges] as const] : []
        )
      )
    }
  }
}
