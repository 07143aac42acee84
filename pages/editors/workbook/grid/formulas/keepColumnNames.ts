import { CellValueType, type ICellData, LocaleService, type Nullable } from "@univerjs/core"
import type { ISuperTable } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { FWorkbook } from "@univerjs/sheets/facade"
import { isCalculated } from "../../capture/editMutations.ts"
import type { Disposable } from "../../univer/disposables.ts"
import { getGridService } from "../../univer/renderUnit.ts"
import { toWrittenCells, type WrittenCells } from "../edits/writtenCells.ts"
import { getTables } from "./tables.ts"

/**
 * Each column of a table has a name of its own in its head. Whoever empties that gets one such as "Column2", and a name
 * that another column has gets a number, as in other programs.
 */
export function keepColumnNames(api: FUniver, workbook: FWorkbook): Disposable {
  const usualName = getGridService(api, LocaleService).t("ui.column")
  return api.addEvent(api.Event.BeforeCommandExecute, (event) => {
    const written = toWrittenCells(event)
    if (!written || isCalculated(event)) return
    for (const table of getTables(workbook).values()) {
      if (table.sheetId === written.sheetId) nameColumns(workbook, table, written, usualName)
    }
  })
}

function nameColumns(
  workbook: FWorkbook,
  { sheetId, range, showHeader }: ISuperTable,
  { cells }: WrittenCells,
  usualName: string
): void {
  const { startRow: row, startColumn, endColumn } = range
  const heads = cells[row]
  if (!heads || showHeader === false) return
  const sheet = workbook.getSheetBySheetId(sheetId)
  const columns = Array.from(
    { length: endColumn - startColumn + 1 },
    (_, place) => startColumn + place
  )
  const isNamed = (column: number): boolean =>
    heads[column] !== undefined && saysText(heads[column])
  const names = new Set(
    columns
      .filter((column) => !isNamed(column))
      .map((column) => sheet?.getRange(row, column).getDisplayValue().toLowerCase())
  )
  for (const column of columns.filter(isNamed)) {
    const text = String(heads[column]?.v ?? "")
    let name = text || `${usualName}${column - startColumn + 1}`
    for (let count = 2; names.has(name.toLowerCase()); count++) {
      name = `${text || usualName}${count}`
    }
    names.add(name.toLowerCase())
    if (name !== text) heads[column] = { ...heads[column], v: name, t: CellValueType.STRING }
  }
}

/** Not only how the cell looks. What a formula or a text in several fonts says is left as it is. */
const saysText = (cell: Nullable<ICellData>): boolean =>
  !cell || ("v" in cell && !cell.f && !cell.p)
