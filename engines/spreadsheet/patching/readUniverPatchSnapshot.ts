/*
 * Rebuilds a patch source from a plain snapshot, so that code which asks a `WorkbookPatchSource`
 * needn't know whether a grid is behind it. Sheets, cells, rows and columns are put into maps
 * once; the getters then look places up or hand back the snapshot's own values. The touched places
 * are passed on beside the source, by sheet.
 */
import type { WorkbookPatchSource, WorksheetPatchSource } from "./PatchSource.ts"
import type {
  CellSnapshot,
  TouchedPlaces,
  UniverPatchSnapshot,
  WorksheetPatchSnapshot
} from "./UniverPatchSnapshot.ts"

interface ReadPatchSnapshot {
  /** The workbook as it is to be, where it was touched. */
  readonly source: WorkbookPatchSource
  /** By the name of the sheet. */
  readonly touched: Readonly<Record<string, TouchedPlaces>>
}

export const readUniverPatchSnapshot = (snapshot: UniverPatchSnapshot): ReadPatchSnapshot => ({
  source: createUniverWorkbookDataPatchSource(snapshot),
  touched: Object.fromEntries(
    Object.entries(snapshot.worksheets).map(([sheetName, { touched }]) => [sheetName, touched])
  )
})

/** Offers plain data as the open grid offers itself. */
export function createUniverWorkbookDataPatchSource({
  dateSystem,
  unimplementedFunctions,
  partFormulas = [],
  tableColumns = [],
  worksheets
}: UniverPatchSnapshot): WorkbookPatchSource {
  // A map finds only the names put into it, while a plain object would also answer to a sheet
  // called "constructor".
  const sources = new Map(
    Object.entries(worksheets).map(([sheetName, worksheet]) => [
      sheetName,
      createWorksheetSource(worksheet)
    ])
  )
  return {
    getDateSystem: () => dateSystem,
    getUnimplementedFunctions: () => unimplementedFunctions,
    getPartFormulas: () => partFormulas,
    getTableColumns: () => tableColumns,
    // Null also for a sheet that the workbook has but no change touched.
    getWorksheet: (sheetName) => sources.get(sheetName) ?? null
  }
}

function createWorksheetSource({
  cells,
  rows,
  columns,
  merges,
  isGridlinesShown,
  arrayFormulas,
  annotatedRanges = []
}: WorksheetPatchSnapshot): WorksheetPatchSource {
  // By row, then by column. If a place came twice, the later cell would replace the earlier one.
  const cellsByRow = new Map<number, Map<number, CellSnapshot>>()
  for (const cell of cells) {
    let row = cellsByRow.get(cell.row)
    if (!row) cellsByRow.set(cell.row, (row = new Map()))
    row.set(cell.column, cell)
  }
  const rowData = new Map(rows)
  const columnData = new Map(columns)
  return {
    // Null can mean that a cell is empty or that it wasn't read; only the touched places tell
    // these apart.
    getCellData: (row, column) => cellsByRow.get(row)?.get(column)?.data ?? null,
    getCellStyle: (row, column) => cellsByRow.get(row)?.get(column)?.style ?? null,
    getMergeData: () => merges,
    getRowData: (row) => rowData.get(row) ?? null,
    getColumnData: (column) => columnData.get(column) ?? null,
    isGridlinesShown: () => isGridlinesShown,
    getArrayFormulas: () => arrayFormulas,
    getAnnotatedRanges: () => annotatedRanges
  }
}
