/*
 * Reads a workbook's bytes into the state that edits are compared with: touched sheets with cells
 * and styles, plus workbook-wide facts such as sheet names, tables and names that stand for one
 * cell. The order is fixed: a projection session opens, takes the touched sheets one by one and is
 * finished, and then its results are paired with those sheets by position. Each pair is wrapped so
 * that a cell can be asked for with a formula of its own and with the style that it inherits. Of
 * other sheets, just names and tables are gathered.
 */
import type { ICellData, IStyleData, IWorksheetData } from "@univerjs/core"
import { parseRangeReference } from "../base/cellReference.ts"
import { readTables } from "../cells/readTables.ts"
import type { ReadWorksheet } from "../cells/readWorksheet.ts"
import type { OneCellNames } from "../formulas/formulaNeedsArrayEvaluation.ts"
import type { FormulaTables } from "../formulas/isWholeFormula.ts"
import { shiftFormula } from "../formulas/shiftFormula.ts"
import { XlsxPackage } from "../package/XlsxPackage.ts"
import { readXlsxWorkbook, type XlsxWorkbook, type XlsxWorksheet } from "../package/XlsxWorkbook.ts"
import { createSpreadsheetUniverPreviewProjection } from "../projection/createSpreadsheetUniverPreviewProjection.ts"
import type { SourceDefinedName } from "../projection/readWorkbookSettings.ts"
import type { CellMatrix } from "../snapshot/WorksheetSnapshot.ts"
import { readStyles } from "../styles/readStyles.ts"

/** A sheet as the file has it, read as the grid got it. */
export interface BaselineWorksheet extends ReadWorksheet {
  readonly worksheet: XlsxWorksheet
  /** With its own formula, also where several cells share one. */
  getCell(row: number, column: number): ICellData | undefined
  /** All that a cell takes from its row, its column and the sheet. */
  getInheritedStyle(row: number, column: number): IStyleData
  /**
   * Takes an id into the workbook's styles or a style object itself, and gives undefined for null.
   */
  getStyle(id: unknown): IStyleData | undefined
}

export interface SourceBaseline {
  readonly workbook: XlsxWorkbook
  /**
   * By the sheet's name as the file spells it, and only for touched sheets.
   */
  readonly worksheets: ReadonlyMap<string, BaselineWorksheet>
  readonly columnDigitWidthPixels: number
  readonly storedFontNames: ReadonlySet<string>
  readonly oneCellNames: OneCellNames
  /** In capitals. */
  readonly sheetNames: ReadonlySet<string>
  /**
   * Column names of the tables in all sheets, by the table's name in capitals.
   */
  readonly tables: FormulaTables
}

/** Reads only the sheets that a save touches. */
export async function readSourceBaseline(
  workbookBytes: Uint8Array,
  unimplementedFunctions: readonly string[],
  touchedSheetNames: ReadonlySet<string>
): Promise<SourceBaseline> {
  const workbook = await readXlsxWorkbook(new XlsxPackage(workbookBytes))
  // The list names what is missing, so the projection counts every function outside it as
  // implemented.
  const missing = new Set(unimplementedFunctions)
  const projection = createSpreadsheetUniverPreviewProjection("Spreadsheet", {
    isImplementedFunction: (name) => !missing.has(name),
    recordDynamicArrays: true,
    recordMergedCells: true,
    recordRowPlaces: true
  })
  const session = await projection.openSession(workbook)
  // Keeps the order of the workbook. A touched name that the workbook lacks drops out here without
  // an error.
  const touched = workbook.worksheets.filter(({ name }) => touchedSheetNames.has(name))
  for (const worksheet of touched) {
    // Edits are written into all of its bytes, which are unpacked once for both.
    await worksheet.part.bytes()
    // Awaited one at a time, since `worksheets[place]` below expects the results in the order of
    // `touched`.
    await session.readWorksheet?.(worksheet)
  }
  const { worksheets, workbookData, columnDigitWidthPixels, definedNames } = await session.finish()
  const { fonts } = await readStyles(workbook)
  const tables = new Map<string, readonly string[]>()
  // Goes through untouched sheets too, because a formula can name a table that stands on another
  // sheet.
  for (const worksheet of workbook.worksheets) {
    for (const { name, columns } of await readTables(workbook.package, worksheet)) {
      tables.set(name.toUpperCase(), columns)
    }
  }
  return {
    workbook,
    worksheets: new Map(
      touched.map((worksheet, place) => [
        worksheet.name,
        createBaselineWorksheet(worksheet, worksheets[place]!, workbookData.styles)
      ])
    ),
    columnDigitWidthPixels,
    storedFontNames: new Set(fonts.flatMap(({ name }) => name ?? [])),
    oneCellNames: readOneCellDefinedNames(definedNames),
    sheetNames: new Set(workbook.worksheets.map(({ name }) => name.toUpperCase())),
    tables
  }
}

function createBaselineWorksheet(
  worksheet: XlsxWorksheet,
  finished: ReadWorksheet,
  styles: Readonly<Record<string, unknown>>
): BaselineWorksheet {
  const { data } = finished
  const cells = data.cellData as CellMatrix
  const getStyle = (id: unknown): IStyleData | undefined =>
    typeof id === "string" ? (styles[id] as IStyleData) : ((id as IStyleData | null) ?? undefined)
  // Built when a cell first needs it and then kept, so sheets without shared formulas don't pay
  // for the search.
  let masters: ReadonlyMap<string, SharedMaster> | undefined
  return {
    ...finished,
    worksheet,
    getStyle,
    // Merged property by property, and the later one wins: a column's size 12 under a row's size
    // 14 gives 14, while bold set by the column alone stays.
    getInheritedStyle: (row, column) => ({
      ...getStyle(data.defaultStyle),
      ...getStyle(data.columnData[column]?.s),
      ...getStyle(data.rowData[row]?.s)
    }),
    getCell(row, column) {
      const cell = cells[row]?.[column]
      // A cell that shares nothing is returned as it is. One with both an id and a text has its
      // own formula already and loses just the id.
      if (!cell?.si || cell.f) return cell?.si ? { ...cell, si: null } : cell
      masters ??= findSharedMasters(data)
      const master = masters.get(cell.si)
      // Moves the master's formula by the distance between the cells: with `A1*2` in B1, the cell
      // B3 lies two rows down and gets `A3*2`. An id without a master gives a null formula.
      const f = master && shiftFormula(master.formula, row - master.row, column - master.column)
      return { ...cell, si: null, f: f ?? null }
    }
  }
}

/**
 * The cell that holds the text of a shared formula; the others carry just its id. Row and column
 * count from 0.
 */
interface SharedMaster {
  readonly row: number
  readonly column: number
  readonly formula: string
}

function findSharedMasters({ cellData }: IWorksheetData): ReadonlyMap<string, SharedMaster> {
  const masters = new Map<string, SharedMaster>()
  for (const [row, cells] of Object.entries(cellData as CellMatrix)) {
    for (const [column, { si, f }] of Object.entries(cells)) {
      // If several cells give a text for one id, the last in the order of entries wins.
      if (si && f) masters.set(si, { row: Number(row), column: Number(column), formula: f })
    }
  }
  return masters
}

/** One cell only where each definition of the name says so. */
function readOneCellDefinedNames(names: readonly SourceDefinedName[]): OneCellNames {
  const known = new Map<string, boolean>()
  for (const { name, formula } of names) {
    // `Sheet1!$A$1` is cut to `$A$1`. Without a "!" the index is -1, so the cut starts at 0 and
    // keeps everything.
    const range = parseRangeReference(formula.slice(formula.lastIndexOf("!") + 1))
    const isOneCell =
      range !== undefined &&
      range.startRow === range.endRow &&
      range.startColumn === range.endColumn
    const key = name.toUpperCase()
    // Once false, a name stays false, whichever definition comes later.
    known.set(key, isOneCell && (known.get(key) ?? true))
  }
  return known
}
