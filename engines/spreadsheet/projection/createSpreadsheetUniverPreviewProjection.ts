/*
 * Reads a workbook into the data that the grid opens, together with what the grid has no place
 * for. Opening a session reads the settings and the parts that all sheets share into one context.
 * Each sheet is then read with that context and added to the session's lists, and `finish` puts
 * everything together. It has to come after the last sheet, because names, metrics and resources
 * are made from all sheets that were read.
 */
import type { IWorkbookData } from "@univerjs/core"
import { RELATIONSHIP_TYPES } from "../../office-files/index.ts"
import { univerValue } from "../base/univerValues.ts"
import { readWorksheet, type ReadWorksheet } from "../cells/readWorksheet.ts"
import type { WorksheetContext } from "../cells/WorksheetContext.ts"
import { readThemeColors } from "../colours/readThemeColors.ts"
import { readDynamicArrayCellMetadataIndexes } from "../formulas/metadataPart.ts"
import { listPartFormulas, type PartFormulas } from "../formulas/partFormulas.ts"
import type { XlsxModuleDefinition } from "../package/XlsxModuleRunner.ts"
import type { XlsxWorkbook } from "../package/XlsxWorkbook.ts"
import type { SpreadsheetPreviewMetrics } from "../preview-limits/SpreadsheetPreviewMetrics.ts"
import { digitWidthOf } from "../snapshot/digitWidth.ts"
import {
  createReadTotals,
  XLSX_READ_LIMITS,
  type XlsxReadLimits
} from "../snapshot/XlsxReadLimits.ts"
import { readStyles } from "../styles/readStyles.ts"
import { UniverStyles } from "../styles/UniverStyles.ts"
import { readSharedStrings } from "../texts/SharedStrings.ts"
import { createConditionalFormatsResource } from "./createConditionalFormatsResource.ts"
import { createDefinedNamesResource } from "./createDefinedNamesResource.ts"
import { createTableLooksResource } from "./createTableLooksResource.ts"
import { createUniverFormulaData, type UniverFormulaData } from "./createUniverFormulaData.ts"
import {
  readWorkbookSettings,
  type SourceDefinedName,
  type WorkbookSettings
} from "./readWorkbookSettings.ts"

/** A workbook as the grid opens it, and what the grid has no place for. */
export interface SpreadsheetUniverPreview {
  readonly workbookData: IWorkbookData
  /** Its arrays want `recordDynamicArrays`. */
  readonly formulaData: UniverFormulaData
  /**
   * The two sizes in bytes are left out, since they are measured on the archive and not on the
   * sheets.
   */
  readonly metrics: Omit<SpreadsheetPreviewMetrics, "decodedBytes" | "uncompressedBytes">
  /** In the order of their tabs. */
  readonly worksheets: readonly ReadWorksheet[]
  /** Of the sheet that its author left open. */
  readonly activeSheetId: string | undefined
  readonly dateSystem: WorkbookSettings["dateSystem"]
  readonly definedNames: readonly SourceDefinedName[]
  /** What the names stand for, as their part has it. */
  readonly nameFormulas: PartFormulas
  /** Of a digit in the workbook's font: widths of columns are written in digits. */
  readonly columnDigitWidthPixels: number
  /** Functions of this workbook that the grid can't compute, where `isImplementedFunction` says so. */
  readonly unimplementedFunctions: readonly string[]
}

export interface SpreadsheetReadOptions {
  /**
   * `XLSX_READ_LIMITS` when left out.
   */
  readonly limits?: XlsxReadLimits
  /** Whether the grid can compute a function. Without an answer, formulas that fill cells keep the file's results. */
  readonly isImplementedFunction?: (name: string) => boolean
  /**
   * This and the next two are off unless asked for, and reach the reading of the sheets through
   * the context.
   */
  readonly recordDynamicArrays?: boolean
  readonly recordMergedCells?: boolean
  readonly recordRowPlaces?: boolean
}

/** The grid has one workbook at a time. */
const WORKBOOK_ID = "workbook"

/** The label becomes the workbook's name in the grid. */
export function createSpreadsheetUniverPreviewProjection(
  label: string,
  options: SpreadsheetReadOptions = {}
): XlsxModuleDefinition<SpreadsheetUniverPreview> {
  return {
    failureMode: "required",
    createFallback: () => {
      throw new Error("A workbook has no fallback.")
    },
    async openSession(workbook) {
      // Comes before the context, which needs the date system.
      const settings = await readWorkbookSettings(workbook)
      const formulas = listPartFormulas(await workbook.part.text())
      const context = await createContext(workbook, settings, options)
      // These lists belong to one session, so the same definition can open several workbooks
      // without mixing their sheets.
      const worksheets: ReadWorksheet[] = []
      const sheetIds = new Map<number, string>()
      return {
        async readWorksheet(worksheet) {
          const finished = await readWorksheet(worksheet, context)
          // The order of these calls becomes the order of the tabs, as `sheetOrder` is made from
          // this list.
          worksheets.push(finished)
          // Defined names and the active tab point to a sheet by its place, so its id is kept
          // under that and not under its position in the list.
          sheetIds.set(worksheet.place, finished.data.id)
        },
        // If the active place belongs to no sheet that was read, `activeSheetId` is undefined. The
        // functions are sorted so that their order doesn't depend on which sheet used one first.
        finish: () => ({
          workbookData: createWorkbookData(label, { settings, context, worksheets, sheetIds }),
          formulaData: createUniverFormulaData(WORKBOOK_ID, worksheets),
          metrics: summarize(worksheets),
          worksheets,
          activeSheetId: sheetIds.get(settings.activePlace),
          dateSystem: settings.dateSystem,
          definedNames: settings.definedNames,
          nameFormulas: { partPath: workbook.part.name, formulas },
          columnDigitWidthPixels: context.digitWidth,
          unimplementedFunctions: Array.from(context.unimplementedFunctions).toSorted()
        })
      }
    }
  }
}

/**
 * Gathers what the reading of every sheet needs, so that styles and shared strings are read once
 * for each workbook.
 */
async function createContext(
  workbook: XlsxWorkbook,
  { dateSystem }: WorkbookSettings,
  {
    limits = XLSX_READ_LIMITS,
    isImplementedFunction,
    recordDynamicArrays = false,
    recordMergedCells = false,
    recordRowPlaces = false
  }: SpreadsheetReadOptions
): Promise<WorksheetContext> {
  const source = await readStyles(workbook)
  // `indexed` is left out, rather than set to undefined, when the workbook brings no such colours.
  const styles = new UniverStyles(source, {
    theme: await readThemeColors(workbook),
    ...(source.indexedColors && { indexed: source.indexedColors })
  })
  // The default style must have both: the `!` marks below check nothing when the code runs.
  const { ff, fs } = styles.defaultStyle
  // Only the first such part counts. A workbook without one gets an empty set, so none of its
  // cells is taken for a dynamic array by its metadata.
  const [metadata] = await workbook.package.linkedParts(
    workbook.part.name,
    RELATIONSHIP_TYPES.sheetMetadata
  )
  // The totals and the set of unimplemented functions are made anew here, so nothing carries over
  // from one workbook to the next. The set is read again in `finish`.
  return {
    package: workbook.package,
    sharedStrings: await readSharedStrings(workbook),
    styles,
    dateSystem,
    digitWidth: digitWidthOf(ff!, fs!),
    dynamicArrayIndexes: metadata
      ? readDynamicArrayCellMetadataIndexes(await metadata.text())
      : new Set(),
    limits,
    totals: createReadTotals(),
    isImplementedFunction,
    unimplementedFunctions: new Set(),
    recordDynamicArrays,
    recordMergedCells,
    recordRowPlaces
  }
}

interface ReadWorkbook {
  readonly settings: WorkbookSettings
  readonly context: WorksheetContext
  readonly worksheets: readonly ReadWorksheet[]
  readonly sheetIds: ReadonlyMap<number, string>
}

function createWorkbookData(
  name: string,
  { settings, context, worksheets, sheetIds }: ReadWorkbook
): IWorkbookData {
  // `sheetOrder`, the keys of `sheets` and the resources all go by `data.id`. They have to agree,
  // or the grid couldn't match a rule or a name to its sheet.
  return {
    id: WORKBOOK_ID,
    name,
    appVersion: "",
    locale: univerValue("enUS"),
    dateSystem: univerValue(`date${settings.dateSystem}`),
    calculationSettings: settings.calculationSettings,
    styles: context.styles.styles,
    sheetOrder: worksheets.map(({ data }) => data.id),
    sheets: Object.fromEntries(worksheets.map(({ data }) => [data.id, data])),
    resources: [
      createDefinedNamesResource(settings.definedNames, sheetIds),
      createConditionalFormatsResource(worksheets),
      createTableLooksResource(WORKBOOK_ID, worksheets, context.styles)
    ]
  }
}

/**
 * The largest sheet and the whole workbook are measured apart: sheets with 10 and 30 filled cells
 * give a maximum of 30 and a total of 40.
 */
function summarize(worksheets: readonly ReadWorksheet[]): SpreadsheetUniverPreview["metrics"] {
  const all = worksheets.map(({ metrics }) => metrics)
  return {
    sheetCount: worksheets.length,
    maxRowCount: most(all.map(({ rowCount }) => rowCount)),
    maxColumnCount: most(all.map(({ columnCount }) => columnCount)),
    maxNonEmptyCellsPerSheet: most(all.map(({ nonEmptyCellCount }) => nonEmptyCellCount)),
    totalNonEmptyCells: sum(all.map(({ nonEmptyCellCount }) => nonEmptyCellCount)),
    totalMergeRanges: sum(all.map(({ mergeRangeCount }) => mergeRangeCount)),
    totalMergedCells: sum(all.map(({ mergedCellCount }) => mergedCellCount)),
    maxMergedCellsPerRange: most(all.map(({ maxMergedCellsPerRange: count }) => count))
  }
}

/**
 * Starts from 0, so a workbook without sheets gives 0, where a bare `Math.max()` would give
 * -Infinity.
 */
const most = (counts: readonly number[]): number =>
  counts.reduce((largest, count) => Math.max(largest, count), 0)
const sum = (counts: readonly number[]): number => counts.reduce((total, count) => total + count, 0)
