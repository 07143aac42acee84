/*
 * Answers questions about formulas from the workbook itself, asked anew at each call, so that
 * sheets, tables and names added after the reader was made are found too.
 */
import type { FWorkbook } from "@univerjs/sheets/facade"
import {
  isWholeFormula,
  toCellRange,
  toStoredFormula,
  toUniverFormula
} from "#engines/spreadsheet/index.ts"
import { getArgumentCounts } from "../grid/createGrid.ts"
import { findTable, getTables } from "../grid/formulas/tables.ts"
import type { FunctionNames } from "../grid/univerLocales.ts"
import { getSeparators } from "../numbers/getSeparators.ts"
import type { FormulaReader } from "./readFormula.ts"

/** Reads formulas as they are written in a language and region, such as "de-AT", for one workbook. */
export const createFormulaReader = (
  workbook: FWorkbook,
  numberLocale: string,
  functionNames: FunctionNames
): FormulaReader => ({
  decimal: getSeparators(numberLocale).decimal,
  functionNames,
  isWhole(formula) {
    // Sheet and table names go in as upper case; column titles stay as `titleMap` has them.
    const names = workbook.getSheets().map((sheet) => sheet.getSheetName().toUpperCase())
    const tables = Array.from(getTables(workbook), ([name, { titleMap }]) => {
      return [name.toUpperCase(), Array.from(titleMap.keys())] as const
    })
    return isWholeFormula(formula, {
      sheetNames: new Set(names),
      tables: new Map(tables),
      getArgumentCounts
    })
  },
  // Case doesn't count: "total" finds "Total".
  isDefinedName: (name) =>
    workbook
      .getDefinedNames()
      .some((defined) => defined.getName().toUpperCase() === name.toUpperCase()),
  nameColumns(formula, { sheetId, row, column }) {
    // Without a bracket no table column can be named, which spares the search for a table.
    // Otherwise the formula is converted with the table found at its own cell, if there is one.
    if (!formula.includes("[")) return formula
    const table = findTable(workbook, sheetId, toCellRange(row, column))
    return toUniverFormula(toStoredFormula(formula), table?.[0])
  }
})
