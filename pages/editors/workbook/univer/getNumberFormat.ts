import type { IStyleData, Worksheet } from "@univerjs/core"

/** How a cell's number is written. The grid's own answer is what it draws, with formats that no cell has. */
export const getNumberFormat = (sheet: Worksheet, row: number, column: number): IStyleData["n"] =>
  sheet.getComposedCellStyleByCellData(row, column, sheet.getCellRaw(row, column)).n
