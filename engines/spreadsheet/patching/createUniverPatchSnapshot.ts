/*
 * Turns a list of changes into plain data about the places they touched. The changes are first
 * gathered by sheet into ranges and flags; then each of those sheets is read once, as the grid
 * stands at the call, so a cell that was changed twice is told once, with its last state. Cells,
 * rows and columns are read only where they were touched, but merges, gridlines, array formulas
 * and annotated ranges for the whole sheet.
 */
import { type IndexRange, iterateIndexesInRanges } from "../base/indexRanges.ts"
import { haveCommonCells } from "../base/worksheetPositions.ts"
import { getChangedRange } from "../changes/getChangedRange.ts"
import type {
  SpreadsheetRange,
  SpreadsheetWorkbookChange
} from "../changes/SpreadsheetWorkbookChange.ts"
import type { ArrayFormula, WorkbookPatchSource, WorksheetPatchSource } from "./PatchSource.ts"
import type {
  CellSnapshot,
  UniverPatchSnapshot,
  WorksheetPatchSnapshot
} from "./UniverPatchSnapshot.ts"

/** Reads the grid where it was changed, as it is at this moment. */
export function createUniverPatchSnapshot(
  patchSource: WorkbookPatchSource,
  changes: readonly SpreadsheetWorkbookChange[]
): UniverPatchSnapshot {
  const worksheets: Record<string, WorksheetPatchSnapshot> = {}
  for (const [sheetName, touched] of collectTouchedPlaces(changes)) {
    const worksheet = patchSource.getWorksheet(sheetName)
    // One missing sheet ends the whole call, so nobody gets a snapshot that silently lacks some of
    // the changes.
    if (!worksheet) throw new Error("A sheet that was changed is no longer in the grid.")
    worksheets[sheetName] = readWorksheet(worksheet, touched)
  }
  return {
    dateSystem: patchSource.getDateSystem(),
    unimplementedFunctions: patchSource.getUnimplementedFunctions(),
    partFormulas: patchSource.getPartFormulas(),
    tableColumns: patchSource.getTableColumns(),
    worksheets
  }
}

interface Collected {
  readonly contents: SpreadsheetRange[]
  readonly styles: SpreadsheetRange[]
  readonly rows: IndexRange[]
  readonly columns: IndexRange[]
  hasMerges: boolean
  hasGridlines: boolean
}

function collectTouchedPlaces(
  changes: readonly SpreadsheetWorkbookChange[]
): ReadonlyMap<string, Collected> {
  const sheets = new Map<string, Collected>()
  for (const change of changes) {
    let sheet = sheets.get(change.sheetName)
    if (!sheet) {
      sheet = {
        contents: [],
        styles: [],
        rows: [],
        columns: [],
        hasMerges: false,
        hasGridlines: false
      }
      // The sheet is entered before its change is looked at. One that was only cleared, or only
      // had a range moved, is therefore still read, with its merges and array formulas but without
      // cells.
      sheets.set(change.sheetName, sheet)
    }
    collect(change, sheet)
  }
  return sheets
}

function collect(change: SpreadsheetWorkbookChange, sheet: Collected): void {
  switch (change.type) {
    case "set-cell-content":
      sheet.contents.push(getChangedRange(change))
      return
    case "set-cell-style":
      sheet.styles.push(getChangedRange(change))
      return
    case "set-column-width":
      // A single column is a range that starts and ends with it: column 3 becomes { start: 3, end:
      // 3 }.
      sheet.columns.push({ start: change.column, end: change.column })
      return
    case "set-row-height":
      sheet.rows.push({ start: change.row, end: change.row })
      return
    case "set-column-visibility":
      sheet.columns.push({ start: change.startColumn, end: change.endColumn })
      return
    case "set-row-visibility":
      sheet.rows.push({ start: change.startRow, end: change.endRow })
      return
    case "set-sheet-gridlines":
      sheet.hasGridlines = true
      return
    case "add-merged-cells":
      // A flag is enough, since the merges of a sheet are read whole later.
      sheet.hasMerges = true
      return
    case "remove-merged-cells":
      sheet.hasMerges = true
      // The file has looks for cells that nobody could see.
      sheet.styles.push(...change.ranges)
      return
    case "clear-all":
    case "move-range":
      // What became of the cells is told beside them.
      return
    default:
      // A new type of change doesn't compile until it has a case above.
      change satisfies never
  }
}

function readWorksheet(
  worksheet: WorksheetPatchSource,
  touched: Collected
): WorksheetPatchSnapshot {
  // The ranges are spelled out as single indexes, which serve twice: as the touched rows and as
  // the keys of the row data.
  const rows = [...iterateIndexesInRanges(touched.rows)]
  const columns = [...iterateIndexesInRanges(touched.columns)]
  return {
    touched: { ...touched, rows, columns },
    cells: readCells(worksheet, [...touched.contents, ...touched.styles]),
    rows: rows.map((row) => [row, worksheet.getRowData(row)]),
    columns: columns.map((column) => [column, worksheet.getColumnData(column)]),
    merges: worksheet.getMergeData().map(({ startRow, startColumn, endRow, endColumn }) => ({
      startRow,
      startColumn,
      endRow,
      endColumn
    })),
    isGridlinesShown: worksheet.isGridlinesShown(),
    annotatedRanges: worksheet.getAnnotatedRanges(),
    arrayFormulas: worksheet
      .getArrayFormulas()
      .map((array) => (isTouched(array, touched.contents) ? array : withoutResults(array)))
  }
}

/** Results come with the cell of their formula. */
const isTouched = (
  { startRow, startColumn }: ArrayFormula,
  contents: readonly SpreadsheetRange[]
): boolean => {
  // Only the cell with the formula counts. For an array that starts at row 4, column 2, a change
  // of row 5 alone leaves it untouched, even if its results reach that row.
  const own = { startRow, startColumn, endRow: startRow, endColumn: startColumn }
  return contents.some((range) => haveCommonCells(own, range))
}

/** There may be many, and they would all go to the worker. */
function withoutResults(array: ArrayFormula): ArrayFormula {
  // The rest is a new object, so the array that the source handed out keeps its results.
  const { results: _, ...rest } = array
  return rest
}

function readCells(
  worksheet: WorksheetPatchSource,
  ranges: readonly SpreadsheetRange[]
): readonly CellSnapshot[] {
  const cells: CellSnapshot[] = []
  // Ranges may overlap, above all when a cell got both a content and a style. With rows 0 to 1 and
  // rows 1 to 2 of one column, row 1 is read once, which makes three cells and not four.
  const seen = new Map<number, Set<number>>()
  for (const { startRow, startColumn, endRow, endColumn } of ranges) {
    for (let row = startRow; row <= endRow; row++) {
      let columns = seen.get(row)
      if (!columns) seen.set(row, (columns = new Set()))
      for (let column = startColumn; column <= endColumn; column++) {
        if (columns.has(column)) continue
        columns.add(column)
        const data = worksheet.getCellData(row, column)
        const style = worksheet.getCellStyle(row, column)
        // A cell with neither is left out to keep the snapshot small. That it was emptied can
        // still be told, since the touched ranges cover it.
        if (data || style) cells.push({ row, column, data, style })
      }
    }
  }
  return cells
}
