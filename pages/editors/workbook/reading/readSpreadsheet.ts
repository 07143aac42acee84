/*
 * Turns the bytes of an xlsx file into the data for the grid and into what goes with it: charts,
 * images, text boxes and links. The archive is measured first, then one validating pass yields the
 * cell data and the drawings, and the combined metrics are checked before charts are built. Errors
 * from these checks reach the caller, while trouble with charts, drawings or conditional formats
 * is collected as import warnings. Functions the grid doesn't implement come out of the same pass
 * and bear on whether the workbook is recalculated.
 */
import type { IWorkbookData } from "@univerjs/core"
import {
  assertSpreadsheetPreviewFits,
  type CellLock,
  createConditionalFormattingWarnings,
  createDrawingDiscovery,
  createSpreadsheetDrawingDiscoveryWarnings,
  createSpreadsheetImagesFromDisplayMetadata,
  createSpreadsheetUniverPreviewProjection,
  type DateSystem,
  fitDrawingAnchor,
  inspectSpreadsheetArchiveForPreview,
  lacksResults,
  listPartFormulas,
  type PartFormulas,
  shouldRecalculateOnLoad,
  type SpreadsheetCellLink,
  type SpreadsheetChart,
  type SpreadsheetImage,
  type SpreadsheetImportWarning,
  type SpreadsheetPreviewMetrics,
  type SpreadsheetRange,
  type SpreadsheetTextBox,
  type UniverFormulaData,
  validateXlsxPackage
} from "#engines/spreadsheet/index.ts"
import { isImplementedFunction } from "../grid/createGrid.ts"
import type { SheetAnnotations } from "../grid/formulas/followingAnnotations.ts"
import { parseSpreadsheetWorkbookCharts } from "./parseWorkbookCharts.ts"

/** A workbook as it was read. */
export interface OpenedWorkbook {
  readonly data: IWorkbookData
  readonly activeSheetId: string | undefined
  readonly dateSystem: DateSystem
  readonly unimplementedFunctions: readonly string[]
  readonly isRecalculated: boolean
  readonly formulaData: UniverFormulaData
  /** Whose heights the file leaves to their texts, by the sheets' ids. */
  readonly rowsToFit: ReadonlyMap<string, readonly number[]>
  /** Lists of which a filter hides some rows, by the sheets' ids. */
  readonly filteredRanges: ReadonlyMap<string, readonly SpreadsheetRange[]>
  /** What pivot tables fill, by the sheets' ids. */
  readonly pivotRanges: ReadonlyMap<string, readonly SpreadsheetRange[]>
  /** Which cells of protected sheets are locked, by the sheets' ids. */
  readonly locks: ReadonlyMap<string, readonly CellLock[]>
  readonly partFormulas: readonly PartFormulas[]
  /** By the names of the sheets. */
  readonly annotations: ReadonlyMap<string, SheetAnnotations>
}

/** By the names of their sheets. */
export type CellLinks = ReadonlyMap<string, readonly SpreadsheetCellLink[]>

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
  const { activeSheetId, dateSystem, nameFormulas, worksheets } = projections.univer
  // On a name that both have, the figure from the reading pass wins over the one from the archive.
  const allMetrics = { ...archiveMetrics, ...metrics }
  // Throws for a workbook that is too large, before any chart is parsed; loadSpreadsheet turns
  // that into a refusal.
  assertSpreadsheetPreviewFits(allMetrics)
  // A workbook that lacks results is recalculated in any case; otherwise the functions the grid
  // doesn't implement have a say.
  const isRecalculated =
    lacksResults(workbookData) ||
    shouldRecalculateOnLoad({ requested: true, unimplementedFunctions, workbookData })
  const { output: drawings, status } = extensions.drawings
  // A failure in here doesn't end the reading: the charts come back as an empty list with a
  // warning.
  const { charts, importWarnings } = parseSpreadsheetWorkbookCharts(drawings)
  // Charts know their sheet by its name, not by its id, hence the key.
  const sheets = new Map(worksheets.map(({ data }) => [data.name, data]))
  // Needs each chart's sheet to be among the worksheets, since the lookup takes that for granted.
  const place = (chart: SpreadsheetChart): SpreadsheetChart => ({
    ...chart,
    anchor: fitDrawingAnchor(chart.anchor, sheets.get(chart.sheetName)!)
  })
  // The maps differ in their keys: links and annotations go by sheet name, the others by sheet id.
  // A sheet without filtered ranges or locks has no entry in those maps, while rows to fit and
  // pivot ranges have one for each sheet, whatever it holds.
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
      partFormulas: [
        nameFormulas,
        ...drawings.chartParts.map(({ partPath, xml }) => ({
          partPath,
          formulas: listPartFormulas(xml)
        }))
      ],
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
      ),
      annotations: new Map(
        worksheets.map(({ data, partPath, annotations }) => {
          // Notes come with the drawings of the whole workbook, so each sheet picks its own by
          // name. They become annotations over one range without formulas, put after those the
          // sheet itself has.
          const notes = drawings.notes
            .filter(({ sheetName }) => sheetName === data.name)
            .map((cell) => ({ kind: "note", ranges: [cell], formulas: [] }) as const)
          return [data.name, { partPath, all: [...annotations, ...notes] }]
        })
      ),
      pivotRanges: new Map(worksheets.map(({ data, pivotRanges }) => [data.id, pivotRanges])),
      locks: new Map(
        worksheets.flatMap(({ data, locks }) => (locks ? [[data.id, locks] as const] : []))
      )
    }
  }
}
