/*
 * Lets a save read the grid through plain lookups by sheet name, row and column. Finding a sheet
 * yields functions that look into the live sheet each time they are called, so nothing is copied
 * beforehand. Cells mostly pass as they are stored, but members of a shared formula take a detour
 * through the facade for their text. Formulas that fill ranges come from the formula model, which
 * knows their extent, and from the sheet, which has their text.
 */
import { BooleanNumber, type ICellData, type IRange } from "@univerjs/core"
import { FormulaDataModel } from "@univerjs/preset-sheets-core"
import type { FWorkbook, FWorksheet } from "@univerjs/sheets/facade"
import type {
  ArrayFormula,
  DateSystem,
  WorkbookPatchSource,
  WorksheetPatchSource
} from "#engines/spreadsheet/index.ts"
import { getGridService } from "./renderUnit.ts"

interface FormulaRange {
  /** As the grid has them, row by row. Only some facades know them. */
  getFormulas?(): readonly (readonly string[])[]
}

/** Gives every member of a shared formula its own text. */
export function getFinalCellData(range: FormulaRange, cell: ICellData): ICellData {
  // Only the top left formula counts, as the range passed here is a single cell.
  const formula = range.getFormulas?.()[0]?.[0]
  // A copy, so the grid's own cell keeps its shared id without a text. If no formula is found, the
  // cell goes back unchanged.
  return typeof formula === "string" && formula.trim() !== "" ? { ...cell, f: formula } : cell
}

/** The grid's formulas that fill a range. */
function getArrayFormulas(workbook: FWorkbook, sheet: FWorksheet): readonly ArrayFormula[] {
  const registry = getGridService(workbook, FormulaDataModel)
  const ranges = registry.getArrayFormulaRange()[workbook.getId()]?.[sheet.getSheetId()]
  // Keyed by row and then by column. A sheet without such formulas gives an empty list.
  const rows: readonly Readonly<Record<string, IRange>>[] = Object.values(ranges ?? {})
  return rows.flatMap((cells) =>
    Object.values(cells).flatMap(({ startRow, startColumn, endRow, endColumn }) => {
      // The text stands in the first cell of the range: for one over B2:B4, in B2. If that cell
      // has none, the range is left out.
      const formula = sheet.getSheet().getCellRaw(startRow, startColumn)?.f
      return formula ? [{ startRow, startColumn, endRow, endColumn, formula }] : []
    })
  )
}

/** What a save reads of the mounted workbook: as it is then, and only where it looks. */
export function createLiveUniverPatchSource(
  workbook: FWorkbook,
  dateSystem: DateSystem,
  unimplementedFunctions: readonly string[] = []
): WorkbookPatchSource {
  return {
    getDateSystem: () => dateSystem,
    getUnimplementedFunctions: () => unimplementedFunctions,
    getWorksheet(sheetName): WorksheetPatchSource | null {
      const facade = workbook.getSheetByName(sheetName)
      if (!facade) return null
      const sheet = facade.getSheet()
      const styles = workbook.getWorkbook().getStyles()
      return {
        getCellData(row, column) {
          const cell = sheet.getCellRaw(row, column)
          if (!cell) return null
          // Loose equality covers both null and undefined. Only cells with a shared id need the
          // slower way through a range.
          return cell.si == null ? cell : getFinalCellData(facade.getRange(row, column), cell)
        },
        getCellStyle: (row, column) => styles.getStyleByCell(sheet.getCellRaw(row, column)) ?? null,
        getMergeData: (): IRange[] => sheet.getMergeData(),
        getRowData: (row) => sheet.getRowManager().getRow(row) ?? null,
        getColumnData: (column) => sheet.getColumnManager().getColumn(column) ?? null,
        // Gridlines count as shown unless they are switched off explicitly, so a missing setting
        // means shown.
        isGridlinesShown: () => sheet.getConfig().showGridlines !== BooleanNumber.FALSE,
        getArrayFormulas: () => getArrayFormulas(workbook, facade)
      }
    }
  }
}
