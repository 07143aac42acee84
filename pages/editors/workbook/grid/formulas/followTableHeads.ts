/*
 * After a command that writes cells or moves a range, adds the new head texts of tables to the
 * maps by which formulas find their columns. Each table gets a test of which head places the
 * command touched, and the displayed texts of those places are read back from the sheet. The table
 * is then set again, only locally, if its map has grown. This has to run after the command, since
 * it reads what the cells show by then.
 */
import { type ISuperTable, SetSuperTableMutation } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { FWorkbook } from "@univerjs/sheets/facade"
import { isRangeWithin, toCellRange } from "#engines/spreadsheet/index.ts"
import { getUniverMoveRangeSides } from "../../capture/captureMove.ts"
import { isCalculated } from "../../capture/editMutations.ts"
import type { Disposable } from "../../univer/disposables.ts"
import type { SpreadsheetUniverContract } from "../../univer/univerContract.ts"
import { toWrittenCells } from "../edits/writtenCells.ts"
import { getTables } from "./tables.ts"

/** Formulas name the columns of a table by the texts of its head, also by one that somebody has just written there. */
export const followTableHeads = (
  api: FUniver,
  { sheets }: SpreadsheetUniverContract,
  workbook: FWorkbook
): Disposable =>
  api.addEvent(api.Event.CommandExecuted, (event) => {
    const written = toWrittenCells(event)
    const isMove = event.id === sheets.moveRange
    if ((!isMove && !written) || isCalculated(event)) return
    const target = isMove ? getUniverMoveRangeSides({ ...event.params })?.to : undefined
    for (const [tableName, table] of getTables(workbook)) {
      const { startRow: row, startColumn } = table.range
      // Places count from the table's first column: with startColumn 2, place 1 is column 3.
      const titleMap = addWrittenNames(workbook, table, (place) => {
        const column = startColumn + place
        return target
          ? target.sheetId === table.sheetId &&
              isRangeWithin(toCellRange(row, column), target.range)
          : written?.sheetId === table.sheetId && written.cells[row]?.[column] !== undefined
      })
      if (!titleMap) continue
      const renamed = { unitId: workbook.getId(), tableName, reference: { ...table, titleMap } }
      api.syncExecuteCommand(SetSuperTableMutation.id, renamed, { onlyLocal: true })
    }
  })

/** Null when all have the names that they had. */
function addWrittenNames(
  workbook: FWorkbook,
  { sheetId, range, showHeader, titleMap }: ISuperTable,
  isWritten: (place: number) => boolean
): ISuperTable["titleMap"] | null {
  const sheet = workbook.getSheetBySheetId(sheetId)
  if (!sheet || showHeader === false) return null
  // A copy, so the table's own map stays as it is. With Price at place 0, writing Cost there gives
  // both names place 0.
  const names = new Map(titleMap)
  for (const place of titleMap.values()) {
    if (!isWritten(place)) continue
    const head = sheet.getRange(range.startRow, range.startColumn + place).getDisplayValue()
    if (head === "" || names.has(head)) continue
    // Formulas use the old one until they have followed.
    names.set(head, place)
  }
  // Names are added and not removed, so a larger size is enough to tell that something is new.
  return names.size > titleMap.size ? names : null
}
