/*
 * Reads one worksheet into a grid snapshot, together with its tables, links, locks, annotations
 * and special ranges. A scan of the sheet's part feeds a reading object that shares the snapshot
 * and gathers merges, columns and the like. Merges are applied after that scan, and then the
 * snapshot is finished. The row and column counts of the finished data are what column data,
 * hidden rows and conditional formats are built with, so these steps can't move ahead of it.
 */
import type { ICellData, IStyleData } from "@univerjs/core"
import { EXCEL_LIMITS } from "../base/excelLimits.ts"
import { SHEET_STATES, YES } from "../base/univerValues.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import {
  type FinishedConditionalFormatting,
  finishConditionalFormatting
} from "../conditional-formats/finishConditionalFormatting.ts"
import { scanXlsxPart } from "../package/scanXlsxPart.ts"
import type { XlsxWorksheet } from "../package/XlsxWorkbook.ts"
import { applyMerge, type StyleResolver } from "../snapshot/applyMerge.ts"
import { countCellWork } from "../snapshot/putCell.ts"
import {
  createWorksheetSnapshot,
  type FinishedWorksheet,
  finishWorksheetSnapshot
} from "../snapshot/WorksheetSnapshot.ts"
import type { UniverStyles } from "../styles/UniverStyles.ts"
import type { CellAnnotation } from "./AnnotationReading.ts"
import type { CellLock } from "./cellLocks.ts"
import { findCellLinks, type SpreadsheetCellLink } from "./findCellLinks.ts"
import { readPivotRanges } from "./readPivotRanges.ts"
import { readTables, type SpreadsheetTable } from "./readTables.ts"
import type { WorksheetContext } from "./WorksheetContext.ts"
import { type RowPlace, XlsxWorksheetReading } from "./XlsxWorksheetReading.ts"

export interface ReadWorksheet extends FinishedWorksheet {
  readonly partPath: string
  /** Rows without a written height whose texts may need more than the usual one, from 0. */
  readonly rowsToFit: readonly number[]
  /** With `recordRowPlaces`, if the rows have numbers and stand in their order. */
  readonly rowPlaces: readonly RowPlace[] | undefined
  readonly tables: readonly SpreadsheetTable[]
  readonly pivotRanges: readonly SpreadsheetRange[]
  /** Lists whose hidden rows are hidden by a filter. */
  readonly filteredRanges: readonly SpreadsheetRange[]
  readonly conditionalFormatting: FinishedConditionalFormatting
  readonly links: readonly SpreadsheetCellLink[]
  readonly annotations: readonly CellAnnotation[]
  /** Of a protected sheet. */
  readonly locks: readonly CellLock[] | undefined
}

export async function readWorksheet(
  worksheet: XlsxWorksheet,
  context: WorksheetContext
): Promise<ReadWorksheet> {
  const { name, place, state, part } = worksheet
  const { styles, digitWidth, limits, totals } = context
  const snapshot = createWorksheetSnapshot(name, place, {
    hidden: SHEET_STATES[state],
    defaultStyleId: styles.defaultStyleId,
    digitWidthPixels: digitWidth
  })
  // Read before the sheet itself, because the reading below takes the tables in its constructor.
  const tables = await readTables(context.package, worksheet)
  const reading = new XlsxWorksheetReading(snapshot, part.name, context, tables)
  await scanXlsxPart(part, reading)

  // Looks into `reading` at the time of the call. It gives full answers only once the scan above
  // has gathered the rows and columns.
  const resolveStyle: StyleResolver = (row, column, cell) =>
    resolveCellStyle(reading, styles, row, column, cell)
  const countWork = (): void => countCellWork(snapshot, limits, totals)
  // Waits for the end of the scan, since the merges must all be known before they can be sorted
  // and cleared of overlaps.
  for (const merge of withoutOverlaps(reading.merges)) {
    applyMerge(snapshot, merge, styles, resolveStyle, context.recordMergedCells, countWork)
    await part.budget.pause()
  }
  const finished = finishWorksheetSnapshot(snapshot, limits)
  const { data } = finished
  data.columnData = reading.columns.toColumnData(data.columnCount, digitWidth, (format) =>
    styles.projectInheritedStyleId(format)
  )
  // When the reading has such a set, rows outside it are hidden. With 4 rows of which 0 and 2 are
  // named, rows 1 and 3 get an entry that holds nothing but `hd`, replacing whatever was there.
  if (reading.namedRows) {
    for (let row = 0; row < data.rowCount; row++) {
      if (!reading.namedRows.has(row)) data.rowData[row] = { hd: YES }
    }
  }
  const conditionalFormatting = finishConditionalFormatting(reading.conditionalFormats.reading, {
    styles,
    colors: styles.palette,
    limits,
    totals,
    rowCount: data.rowCount,
    columnCount: data.columnCount
  })
  const links = await findCellLinks(context.package, part.name, reading.links)
  // `flatMap` makes a new array, so the sheet's own filtered range can be added below without
  // touching `tables`.
  const filteredRanges = tables.flatMap(({ isFiltered, range }) => (isFiltered ? [range] : []))
  if (reading.filteredRange) filteredRanges.push(reading.filteredRange)
  return {
    ...finished,
    partPath: part.name,
    rowsToFit: reading.rowsToFit,
    rowPlaces: reading.rowPlaces,
    tables,
    pivotRanges: await readPivotRanges(context.package, worksheet),
    filteredRanges,
    conditionalFormatting,
    links,
    annotations: reading.annotated.annotations,
    locks: reading.locks.finish()
  }
}

/** What a cell shows: its own style before that of its row, its column and the sheet. Rows and columns count from 0. */
export function resolveCellStyle(
  { snapshot, columns }: XlsxWorksheetReading,
  styles: UniverStyles,
  row: number,
  column: number,
  cell: ICellData | undefined
): IStyleData | undefined {
  const styleOf = (id: unknown): IStyleData | undefined => styles.styles[id as string]
  // Later spreads win property by property: a cell that sets only its font keeps the fill of its
  // row, or else of its column. An id that is undefined or unknown finds no style, and spreading
  // undefined adds nothing.
  const style = {
    ...styles.defaultStyle,
    ...styleOf(styles.projectInheritedStyleId(columns.formatOf(column))),
    ...styleOf(snapshot.data.rowData[row]?.s),
    ...styleOf(cell?.s)
  }
  // Undefined stands for no style at all, so callers don't have to check for an empty object.
  return Object.keys(style).length > 0 ? style : undefined
}

/** The grid can't draw two merges over one cell. The upper one stays. */
function withoutOverlaps(merges: readonly SpreadsheetRange[]): readonly SpreadsheetRange[] {
  // For each column, the last row that a kept merge covers, or -1. Since merges come sorted by
  // their first row, this one number per column is enough to find an overlap.
  const lastRows = new Int32Array(EXCEL_LIMITS.columns).fill(-1)
  return merges
    .toSorted((one, other) => one.startRow - other.startRow || one.startColumn - other.startColumn)
    .filter(({ startRow, startColumn, endRow, endColumn }) => {
      // A merge of one cell joins nothing. It is dropped before it can claim its column and push
      // out a real one.
      if (startRow === endRow && startColumn === endColumn) return false
      for (let column = startColumn; column <= endColumn; column++) {
        // After a merge of rows 0 to 2 in columns 0 and 1, one that starts at row 2 in column 1 is
        // dropped, and one that starts at row 3 stays. An exact duplicate is dropped as well.
        if (lastRows[column]! >= startRow) return false
      }
      // Runs only when the whole width is free, so a dropped merge blocks no others.
      lastRows.fill(endRow, startColumn, endColumn + 1)
      return true
    })
}
