import type { ICellData, Nullable } from "@univerjs/core"
import type { FUniver } from "@univerjs/presets"
import { isCalculated } from "../capture/captureCommand.ts"
import type { WrittenCells } from "./cutAtEnd.ts"
import type { Disposable } from "./disposables.ts"
import type { SpreadsheetUniverContract } from "./univerContract.ts"

/**
 * A formula may have gone while it was computed: what it came to would stay in its cell like a number that somebody has
 * typed. And when a workbook opens, results that the file has already are no news.
 */
export function dropStrayResults(api: FUniver, { sheets }: SpreadsheetUniverContract): Disposable {
  // Later, a formula may come to the same and fill other neighbours.
  let isOpening = true
  return api.addEvent(api.Event.BeforeCommandExecute, (event) => {
    const { id, params } = event
    const isResult = isCalculated({ ...event })
    if (id === sheets.moveRange || (id === sheets.setRangeValues && !isResult)) isOpening = false
    if (id !== sheets.setRangeValues || !params || !isResult) return
    const { subUnitId, cellValue } = params as WrittenCells
    const sheet = api.getActiveWorkbook()?.getSheetBySheetId(subUnitId)?.getSheet()
    if (!sheet) return
    for (const [row, cells] of Object.entries(cellValue ?? {})) {
      for (const [column, result] of Object.entries<Nullable<ICellData>>(cells)) {
        const cell = sheet.getCellRaw(Number(row), Number(column))
        const isKnown = isOpening && !result?.p && cell?.v === result?.v && cell?.t === result?.t
        if (isKnown || !(cell?.f || cell?.si)) delete cells[Number(column)]
      }
    }
  })
}
