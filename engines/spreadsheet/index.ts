export { XlsxRefusalError, isXlsxRefusal } from "../office-files/index.ts"
export { EXCEL_LIMITS } from "./base/excelLimits.ts"
export {
  getCommonCells,
  haveCommonCells,
  isRangeWithin,
  isZeroBasedWorksheetRange,
  toCellRange
} from "./base/worksheetPositions.ts"
export {
  type CellPlace,
  formatCellReference,
  formatRangeReference,
  parseCellReference,
  parseRangeReference
} from "./base/cellReference.ts"
export {
  isSpreadsheetErrorCode,
  SPREADSHEET_CELL_ERROR_CUSTOM_KEY
} from "./changes/spreadsheetErrors.ts"
export { countSpreadsheetRepresentedCells } from "./changes/countSpreadsheetRepresentedCells.ts"
export { getChangedRange } from "./changes/getChangedRange.ts"
export { SPREADSHEET_CHANGE_LIMITS } from "./changes/changeLimits.ts"
export type {
  SpreadsheetCellBorder,
  SpreadsheetCellContent,
  SpreadsheetCellStyle,
  SpreadsheetRange,
  SpreadsheetRichTextRun,
  SpreadsheetWorkbookChange
} from "./changes/SpreadsheetWorkbookChange.ts"
export { validateXlsxPackage } from "./package/validateXlsxPackage.ts"
export {
  SPREADSHEET_PREVIEW_LIMITS,
  SpreadsheetPreviewTooLargeError,
  type SpreadsheetPreviewTooLargeReason,
  assertSpreadsheetPreviewFits
} from "./preview-limits/assertSpreadsheetPreviewFits.ts"
export {
  EMPTY_PREVIEW_METRICS,
  type SpreadsheetPreviewMetrics
} from "./preview-limits/SpreadsheetPreviewMetrics.ts"
export { inspectSpreadsheetArchiveForPreview } from "./preview-limits/inspectSpreadsheetArchiveForPreview.ts"
export type {
  ChartBearingDrawing,
  ImageBearingDrawing,
  SpreadsheetDrawings,
  SpreadsheetChartPart,
  SpreadsheetDrawingAnchor,
  SpreadsheetDrawingWarning,
  SpreadsheetImagePart,
  SpreadsheetTextBox
} from "./drawings/SpreadsheetDrawings.ts"
export {
  type CellMove,
  type CellShift,
  insertCells,
  moveCells,
  removeCells,
  type SheetRange
} from "./formulas/cellShifts.ts"
export { type Annotation, followAnnotation } from "./formulas/followAnnotation.ts"
export { followCells } from "./formulas/followCells.ts"
export { listPartFormulas, type PartFormulas } from "./formulas/partFormulas.ts"
export { formatSheetName } from "./formulas/formatSheetName.ts"
export {
  type ArgumentCounts,
  type FormulaSurroundings,
  isWholeFormula
} from "./formulas/isWholeFormula.ts"
export {
  type AuthorsLanguage,
  readAuthorsFormat,
  translateFormatLetters,
  translateFormatSeparators
} from "./formulas/numberFormatLanguage.ts"
export { readFormulaLink } from "./formulas/readFormulaLink.ts"
export { renameColumns } from "./formulas/renameColumns.ts"
export { findCorner, restateFormula } from "./formulas/restateFormula.ts"
export { type FormulaPart, splitFormula } from "./formulas/replaceReferences.ts"
export { shiftFormula } from "./formulas/shiftFormula.ts"
export { toStoredFormula } from "./formulas/toStoredFormula.ts"
export { toUniverFormula } from "./formulas/toUniverFormula.ts"
export { NEUTRAL_STYLE } from "./styles/UniverStyles.ts"
export { digitWidthOf } from "./snapshot/digitWidth.ts"
export { findFirstCell } from "./conditional-formats/toRuleFormula.ts"
export { type CellLock, hasLockedCells } from "./cells/cellLocks.ts"
export type { SpreadsheetCellLink } from "./cells/findCellLinks.ts"
export type {
  TextBoxParagraph,
  TextBoxRunStyle,
  TextBoxStyle
} from "./text-boxes/SpreadsheetTextBox.ts"
export {
  createSpreadsheetImagesFromDisplayMetadata,
  type SpreadsheetImage
} from "./drawings/createSpreadsheetImages.ts"
export { fitDrawingAnchor } from "./drawings/fitDrawingAnchor.ts"
export { createDrawingDiscovery } from "./drawings/createDrawingDiscovery.ts"
export {
  type ArrowDirection,
  getCellAfterSpreadsheetChartArrow
} from "./drawings/getCellAfterSpreadsheetChartArrow.ts"
export type {
  ChartDisplayModel,
  ChartDisplayWarning,
  ChartSeries,
  SpreadsheetChart
} from "./charts/SpreadsheetChart.ts"
export { createSpreadsheetChartsFromDisplayMetadata } from "./charts/createSpreadsheetCharts.ts"
export { parseChartReference } from "./charts/parseChartReference.ts"
export {
  type ChartFormulaResolver,
  resolveSpreadsheetChartFormulas
} from "./charts/resolveSpreadsheetChartFormulas.ts"
export {
  createSpreadsheetCategoryRows,
  createSpreadsheetStockData,
  createSpreadsheetWaterfallData
} from "./chart-data/categoryRows.ts"
export { FIRST_DAY } from "./chart-data/createValueScale.ts"
export type { ValueUnit } from "./chart-data/getValueUnit.ts"
export {
  createSpreadsheetBoxPlotData,
  createSpreadsheetFunnelChartData,
  createSpreadsheetHistogramValues,
  createSpreadsheetPieChartData
} from "./chart-data/namedValues.ts"
export {
  getAutomaticSeriesColor,
  getColorOnDark,
  getPointColors,
  getSupportedSeriesColor,
  type PreferredSeriesColor
} from "./chart-data/seriesColors.ts"
export {
  readSpreadsheetChartText,
  SPREADSHEET_CHART_CATEGORY_KEY
} from "./chart-data/seriesNames.ts"
export { createSpreadsheetTreemapChartData } from "./chart-data/treemapData.ts"
export { createMeasuredScatterChartData } from "./chart-data/xyData.ts"
export { compareSpreadsheetFeatures } from "./feature-check/compareSpreadsheetFeatures.ts"
export {
  countSpreadsheetFeatures,
  listPresentFeatures,
  type SpreadsheetFeatureCensus,
  type SpreadsheetFeatureKind
} from "./feature-check/countSpreadsheetFeatures.ts"
export {
  SPREADSHEET_IMPORT_WARNING_CODES,
  type SpreadsheetImportWarning,
  createConditionalFormattingWarnings,
  createSpreadsheetDrawingDiscoveryWarnings
} from "./import-warnings/importWarnings.ts"
export {
  type SpreadsheetManualEdit,
  getManualChangeActions
} from "./manual-edits/getManualEditAction.ts"
export type { UniverFormulaData } from "./projection/createUniverFormulaData.ts"
export {
  createSpreadsheetUniverPreviewProjection,
  type SpreadsheetReadOptions,
  type SpreadsheetUniverPreview
} from "./projection/createSpreadsheetUniverPreviewProjection.ts"
export { lacksResults, shouldRecalculateOnLoad } from "./recalculation/shouldRecalculateOnLoad.ts"
export type {
  ArrayFormula,
  DateSystem,
  TableColumns,
  WorkbookPatchSource,
  WorksheetPatchSource
} from "./patching/PatchSource.ts"
export { createUniverPatchSnapshot } from "./patching/createUniverPatchSnapshot.ts"
export { createUniverWorkbookDataPatchSource } from "./patching/readUniverPatchSnapshot.ts"
export type { UniverPatchSnapshot } from "./patching/UniverPatchSnapshot.ts"
export type {
  SpreadsheetFeatureCountRequest,
  UniverExportAnswer,
  UniverExportRequest
} from "./patching/UniverExportRequest.ts"
export { executeUniverExportWorkerRequest } from "./rewriting/executeUniverExportWorkerRequest.ts"
export { rewriteUniverEdits } from "./rewriting/rewriteUniverEdits.ts"
