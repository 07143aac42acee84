import type { ICellData, Nullable } from "@univerjs/core"
import type { FUniver } from "@univerjs/presets"
import { isCalculated } from "../capture/captureCommand.ts"
import type { WrittenCells } from "./cutAtEnd.ts"
import type { Disposable } from "./disposables.ts"
import type { SpreadsheetUniverContract } from "./univerContract.ts"

/**
 * A formula may have gone while it was computed: what it came to would stay in its cell like a number that somebody has
 * typed. And a result that is there already is no news, neither to the screen nor to the file.
 */
export const dropStrayResults = (api: FUniver, { sheets }: SpreadsheetUniverContract): Disposable =>
  api.addEvent(api.Event.BeforeCommandExecute, (event) => {
    if (event.id !== sheets.setRangeValues || !event.params || !isCalculated({ ...event })) return
    const { subUnitId, cellValue } = event.params as WrittenCells
    const sheet = api.getActiveWorkbook()?.getSheetBySheetId(subUnitId)?.getSheet()
    if (!sheet) return
    for (const [row, cells] of Object.entries(cellValue ?? {})) {
      for (const [column, result] of Object.entries<Nullable<ICellData>>(cells)) {
        const cell = sheet.getCellRaw(Number(row), Number(column))
        const isThere = !result?.p && cell?.v === result?.v && cell?.t === result?.t
        if (isThere || !(cell?.f || cell?.si)) delete cells[Number(column)]
      }
    }
  })
