import { CellValueType, type IRange, isDefaultFormat, IUndoRedoService } from "@univerjs/core"
import { DEFAULT_PADDING_DATA, FontCache, getFontStyleString } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import {
  SetRangeValuesCommand,
  SetWorksheetColWidthMutation,
  SetWorksheetColWidthMutationFactory
} from "@univerjs/sheets"
import type { FWorksheet } from "@univerjs/sheets/facade"
import type { Disposable } from "../../univer/disposables.ts"
import { getNumberFormat } from "../../univer/getNumberFormat.ts"
import { getGridService } from "../../univer/renderUnit.ts"
import { toWrittenCells } from "../edits/writtenCells.ts"

interface WrittenCell {
  readonly subUnitId: string
  readonly row: number
  readonly column: number
  /** Takes the width back with the edit. */
  readonly edit: ReturnType<IUndoRedoService["pitchTopUndoElement"]>
}

/** Of the command. */
interface WrittenRange {
  readonly subUnitId?: string
  readonly range?: IRange
}

/**
 * Whoever types a day or an amount wants to see it, and not "####": a column whose width nobody has chosen becomes as
 * wide as that, as in other programs.
 */
export function widenColumns(
  api: FUniver,
  /** By the ids of protected sheets, whose looks stay as they are. */
  locks: ReadonlyMap<string, unknown>
): Disposable {
  const undoRedo = getGridService(api, IUndoRedoService)
  /** Columns that have their widths from here, by sheet and place. */
  const widened = new Set<string>()
  /** With a formula that hasn't come to anything yet. */
  let awaited: WrittenCell | null = null
  const makeRoom = ({ subUnitId, row, column, edit }: WrittenCell): void => {
    const workbook = api.getActiveWorkbook()
    const sheet = workbook?.getSheetBySheetId(subUnitId)
    if (!workbook || !sheet) return
    const worksheet = sheet.getSheet()
    const key = `${subUnitId}:${column}`
    const isChosen = worksheet.getColumnManager().getColumn(column)?.w !== undefined
    if ((isChosen && !widened.has(key)) || worksheet.getMergedCell(row, column)) return
    const colWidth = measureNumber(sheet, row, column)
    if (colWidth <= worksheet.getColumnWidth(column)) return
    const endRow = worksheet.getRowCount() - 1
    const ranges = [{ startRow: 0, endRow, startColumn: column, endColumn: column }]
    const change = { unitId: workbook.getId(), subUnitId, ranges, colWidth }
    const before = SetWorksheetColWidthMutationFactory(change, worksheet)
    api.syncExecuteCommand(SetWorksheetColWidthMutation.id, change)
    widened.add(key)
    edit?.undoMutations.push({ id: SetWorksheetColWidthMutation.id, params: before })
    edit?.redoMutations.push({ id: SetWorksheetColWidthMutation.id, params: change })
  }
  return api.addEvent(api.Event.CommandExecuted, (event) => {
    const written = toWrittenCells(event)
    if (written && awaited?.subUnitId === written.sheetId) {
      if (!written.cells[awaited.row]?.[awaited.column]) return
      makeRoom(awaited)
      awaited = null
    }
    const { subUnitId = "", range } = (event.params ?? {}) as WrittenRange
    if (event.id !== SetRangeValuesCommand.id || !range) return
    const { startRow: row, startColumn: column, endRow, endColumn } = range
    if (row !== endRow || column !== endColumn || locks.has(subUnitId)) return
    const cell = { subUnitId, row, column, edit: undoRedo.pitchTopUndoElement() }
    const sheet = api.getActiveWorkbook()?.getSheetBySheetId(subUnitId)?.getSheet()
    awaited = sheet?.getCellRaw(row, column)?.f ? cell : null
    if (!awaited) makeRoom(cell)
  })
}

/** In pixels. Texts may run over their neighbours, and numbers without a format are shortened: both want none. */
function measureNumber(sheet: FWorksheet, row: number, column: number): number {
  const worksheet = sheet.getSheet()
  const { v, t } = worksheet.getCellRaw(row, column) ?? {}
  const isNumber = typeof v === "number" && t !== CellValueType.BOOLEAN
  if (!isNumber || isDefaultFormat(getNumberFormat(worksheet, row, column)?.pattern)) return 0
  const style = worksheet.getComposedCellStyle(row, column)
  const { l, r } = { ...DEFAULT_PADDING_DATA, ...style.pd }
  const text = sheet.getRange(row, column).getDisplayValue()
  const { width } = FontCache.getMeasureText(text, getFontStyleString(style).fontCache)
  return Math.ceil(width + (l ?? 0) + (r ?? 0)) + 1
}
