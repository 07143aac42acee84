/*
 * Gives a save a view of the open workbook: cells, styles, sizes, merged ranges, table columns,
 * and the formulas and annotations that have followed edits. Little is copied in advance, as most
 * methods ask the grid when they are called. What formulas put into neighbouring cells comes from
 * a separate store of the formula model, since the cells themselves lack it. Colours in styles and
 * rich texts go through withPlainColors before they are handed out.
 */
import {
  BooleanNumber,
  CellValueType,
  type ICellData,
  type IRange,
  type IStyleData
} from "@univerjs/core"
import type { FormulaDataModel } from "@univerjs/preset-sheets-core"
import type { FWorkbook, FWorksheet } from "@univerjs/sheets/facade"
import type {
  ArrayFormula,
  DateSystem,
  WorkbookPatchSource,
  WorksheetPatchSource
} from "#engines/spreadsheet/index.ts"
import { listFilledRanges } from "../edits/filledRanges.ts"
import type { FollowingAnnotations } from "./followingAnnotations.ts"
import type { FollowingFormulas } from "./followingFormulas.ts"
import { listTableColumns } from "./tables.ts"
import { withPlainColors } from "./withPlainColors.ts"

interface FormulaRange {
  /** As the grid has them, row by row. Only some facades know them. */
  getFormulas?(): readonly (readonly string[])[]
}

/** Gives every member of a shared formula its own text. */
export function getFinalCellData(range: FormulaRange, cell: ICellData): ICellData {
  // The range is a single cell, so its formula is the first of the first row. Without a text
  // there, the cell goes back as it came.
  const formula = range.getFormulas?.()[0]?.[0]
  return typeof formula === "string" && formula.trim() !== "" ? { ...cell, f: formula } : cell
}

/** Reads what formulas have put into cells, which the cells themselves don't say. */
export function createSpillReader(
  arrayFormulas: FormulaDataModel,
  workbook: FWorkbook,
  sheet: FWorksheet
): (row: number, column: number) => ICellData | null {
  // Looked up once, when the reader is made. A sheet without such results gives a reader that
  // returns null for every cell.
  const cells = arrayFormulas.getArrayFormulaCellData()[workbook.getId()]?.[sheet.getSheetId()]
  return (row, column) => {
    const cell = cells?.[row]?.[column]
    if (!cell) return null
    // As the grid shows it: of an empty cell, a formula makes 0.
    return cell.v == null && cell.t == null ? { v: 0, t: CellValueType.NUMBER } : cell
  }
}

/** The grid's formulas that fill a range. */
function getArrayFormulas(
  arrayFormulas: FormulaDataModel,
  workbook: FWorkbook,
  sheet: FWorksheet
): readonly ArrayFormula[] {
  const readCell = createSpillReader(arrayFormulas, workbook, sheet)
  return listFilledRanges(workbook, sheet.getSheetId()).flatMap(
    ({ startRow, startColumn, endRow, endColumn }) => {
      // The first cell of a filled range holds its formula. A range without one there is left out.
      const formula = sheet.getSheet().getCellRaw(startRow, startColumn)?.f
      if (!formula) return []
      // Rows first, then columns: for rows 1 to 3 and columns 1 to 2, three lists of two cells
      // each. A place without a recorded result is null.
      const results = Array.from({ length: endRow - startRow + 1 }, (_row, down) =>
        Array.from({ length: endColumn - startColumn + 1 }, (_cell, across) =>
          readCell(startRow + down, startColumn + across)
        )
      )
      return [{ startRow, startColumn, endRow, endColumn, formula, results }]
    }
  )
}

interface Following {
  readonly following: FollowingFormulas
  readonly annotations: FollowingAnnotations
}

/** What a save reads of the mounted workbook: as it is then, and only where it looks. */
export function createLiveUniverPatchSource(
  workbook: FWorkbook,
  { following, annotations }: Following,
  dateSystem: DateSystem,
  arrayFormulas: FormulaDataModel,
  unimplementedFunctions: readonly string[] = []
): WorkbookPatchSource {
  /** Those that cells share by their ids. They never change. */
  const plainStyles = new WeakMap<IStyleData, IStyleData>()
  return {
    getDateSystem: () => dateSystem,
    getUnimplementedFunctions: () => unimplementedFunctions,
    // Both lists hold only what may differ from the file: the first is empty until a formula has
    // followed an edit, the second has just the sheets whose annotation formulas changed.
    getPartFormulas: () => [...following.list(), ...annotations.listFormulas()],
    getTableColumns: () => listTableColumns(workbook),
    getWorksheet(sheetName): WorksheetPatchSource | null {
      const facade = workbook.getSheetByName(sheetName)
      if (!facade) return null
      const sheet = facade.getSheet()
      const styles = workbook.getWorkbook().getStyles()
      return {
        getCellData(row, column) {
          const cell = sheet.getCellRaw(row, column)
          if (!cell) return null
          // A copy, so the cell in the grid keeps its own rich text.
          const written = cell.p ? { ...cell, p: withPlainColors(cell.p) } : cell
          // A cell with si belongs to a shared formula and may lack a text of its own, so the
          // facade is asked for it. Other cells skip that lookup.
          return cell.si == null ? written : getFinalCellData(facade.getRange(row, column), written)
        },
        getCellStyle(row, column) {
          const cell = sheet.getCellRaw(row, column)
          const style = styles.getStyleByCell(cell)
          // A string in s is the id of a shared style, which is converted once and then taken from
          // the cache. A style that the cell holds itself is converted at each call.
          if (!style || typeof cell?.s !== "string") return style ? withPlainColors(style) : null
          let shared = plainStyles.get(style)
          if (!shared) plainStyles.set(style, (shared = withPlainColors(style)))
          return shared
        },
        getMergeData: (): IRange[] => sheet.getMergeData(),
        getRowData: (row) => sheet.getRowManager().getRow(row) ?? null,
        getColumnData: (column) => sheet.getColumnManager().getColumn(column) ?? null,
        // A sheet that says nothing about gridlines counts as showing them.
        isGridlinesShown: () => sheet.getConfig().showGridlines !== BooleanNumber.FALSE,
        getArrayFormulas: () => getArrayFormulas(arrayFormulas, workbook, facade),
        getAnnotatedRanges: () => annotations.list(sheetName)
      }
    }
  }
}
