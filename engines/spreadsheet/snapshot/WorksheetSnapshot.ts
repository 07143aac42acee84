import type { ICellData, IWorksheetData } from "@univerjs/core"
import { NO, SHEET_STATES, YES } from "../base/univerValues.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import { defaultColumnWidth, DEFAULT_ROW_HEIGHT } from "./sheetSizes.ts"
import type { XlsxReadLimits } from "./XlsxReadLimits.ts"

/** What of a sheet's size counts. Rows and columns are counted from 1. */
export interface WorksheetMetrics {
  columnCount: number
  maxMergedCellsPerRange: number
  mergedCellCount: number
  mergeRangeCount: number
  nonEmptyCellCount: number
  rowCount: number
}

/** Rows and columns are counted from 0. */
export type CellMatrix = Record<number, Record<number, ICellData>>

/** A formula that fills its neighbours, and that the grid computes. */
export interface DynamicArray {
  readonly range: SpreadsheetRange
  /** The cell with the formula, as the file has it. */
  readonly master: ICellData | undefined
  /** The others of the range, by their `cellKey`. */
  readonly spilledCells: Readonly<Record<string, ICellData | undefined>>
}

/** One that the grid can't compute, and whose cells have the results of the file. */
export interface CachedDynamicArray {
  readonly range: SpreadsheetRange
  /** What the grid lacks, in the order of the alphabet. */
  readonly functions: readonly string[]
  /** Whether the formula refers to tables or other workbooks. */
  readonly refersOutside: boolean
}

export type DynamicArrays = Map<
  string,
  Omit<DynamicArray, "master" | "spilledCells"> & {
    master: ICellData | undefined
    readonly spilledCells: Map<string, ICellData | undefined>
  }
>

/** The grid's sheet, and what is kept about it, while a worksheet is read. */
export interface XlsxWorksheetSnapshot {
  readonly data: IWorksheetData & { readonly cellData: CellMatrix }
  /** How far merges reach, from 1. */
  readonly extent: { maximumMergeColumn: number; maximumMergeRow: number }
  readonly cachedDynamicArrays: Map<string, CachedDynamicArray>
  readonly dynamicArrays: DynamicArrays
  /** The cells of merges as they were before, when they are recorded. */
  readonly mergedCells: Map<string, ICellData>
  metricsNeedRecalculation: boolean
  /** The last row and column that held something, from 1. */
  readonly nonEmptyExtent: { row: number; column: number }
  /** Cell elements, the empty ones too. */
  cellWorkCount: number
  readonly metrics: WorksheetMetrics
}

/** Row and column from 0. */
export const cellKey = (row: number, column: number): string => `${row}:${column}`

export interface WorksheetSnapshotOptions {
  readonly hidden?: IWorksheetData["hidden"]
  readonly defaultStyleId?: string
  readonly digitWidthPixels?: number
}

export function createWorksheetSnapshot(
  name: string,
  place: number,
  { hidden = SHEET_STATES.visible, defaultStyleId, digitWidthPixels }: WorksheetSnapshotOptions = {}
): XlsxWorksheetSnapshot {
  return {
    data: {
      id: worksheetId(name, place),
      name,
      tabColor: "",
      hidden,
      rowCount: 0,
      columnCount: 0,
      cellData: {},
      rowData: {},
      columnData: {},
      ...(defaultStyleId !== undefined && { defaultStyle: defaultStyleId }),
      zoomRatio: 1,
      scrollTop: 0,
      scrollLeft: 0,
      defaultColumnWidth: defaultColumnWidth(digitWidthPixels),
      defaultRowHeight: DEFAULT_ROW_HEIGHT,
      freeze: { xSplit: 0, ySplit: 0, startRow: 0, startColumn: 0 },
      mergeData: [],
      rowHeader: { width: 46 },
      columnHeader: { height: 24 },
      showGridlines: YES,
      rightToLeft: NO
    },
    extent: { maximumMergeColumn: 0, maximumMergeRow: 0 },
    cachedDynamicArrays: new Map(),
    dynamicArrays: new Map(),
    mergedCells: new Map(),
    metricsNeedRecalculation: false,
    nonEmptyExtent: { row: 0, column: 0 },
    cellWorkCount: 0,
    metrics: {
      columnCount: 0,
      maxMergedCellsPerRange: 0,
      mergedCellCount: 0,
      mergeRangeCount: 0,
      nonEmptyCellCount: 0,
      rowCount: 0
    }
  }
}

/** Other records name a sheet by it, so it is the same in each read of the workbook. */
export const worksheetId = (name: string, place: number): string =>
  `sheet-${place + 1}-${name.toLowerCase().replaceAll(/[^a-z\d]+/g, "-")}`

/** A cell that says something, or computes it. */
export const isNonEmptyCell = ({ v, f, si, p }: ICellData): boolean =>
  (v !== undefined && v !== null) || Boolean(f) || Boolean(si) || Boolean(p)

export interface FinishedWorksheet {
  readonly cachedDynamicArrays: Readonly<Record<string, CachedDynamicArray>>
  readonly data: IWorksheetData
  readonly dynamicArrays: Readonly<Record<string, DynamicArray>>
  readonly mergedCells: Readonly<Record<string, ICellData>>
  readonly metrics: Readonly<WorksheetMetrics>
}

export function finishWorksheetSnapshot(
  snapshot: XlsxWorksheetSnapshot,
  limits: XlsxReadLimits
): FinishedWorksheet {
  const { data, extent, metrics, nonEmptyExtent } = snapshot
  // Styled cells alone no longer count, and what merges have removed lay within them.
  const used = snapshot.metricsNeedRecalculation
    ? nonEmptyExtent
    : { row: metrics.rowCount, column: metrics.columnCount }
  metrics.rowCount = Math.max(extent.maximumMergeRow, used.row)
  metrics.columnCount = Math.max(extent.maximumMergeColumn, used.column)
  data.rowCount = Math.min(
    limits.maximumRowCount,
    Math.max(
      limits.minimumRowCount,
      metrics.rowCount + limits.spareRowCount,
      data.freeze.startRow + limits.spareRowCount
    )
  )
  data.columnCount = Math.min(
    limits.maximumColumnCount,
    Math.max(
      limits.minimumColumnCount,
      metrics.columnCount + limits.spareColumnCount,
      data.freeze.startColumn + limits.spareColumnCount
    )
  )
  const dynamicArrays = Array.from(
    snapshot.dynamicArrays,
    ([key, array]) =>
      [key, { ...array, spilledCells: Object.fromEntries(array.spilledCells) }] as const
  )
  return {
    cachedDynamicArrays: Object.fromEntries(snapshot.cachedDynamicArrays),
    data,
    dynamicArrays: Object.fromEntries(dynamicArrays),
    mergedCells: Object.fromEntries(snapshot.mergedCells),
    metrics
  }
}
