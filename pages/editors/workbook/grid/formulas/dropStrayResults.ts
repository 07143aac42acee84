import type { ICellData, Nullable } from "@univerjs/core"
import type { FUniver } from "@univerjs/presets"
import { isCalculated } from "../../capture/editMutations.ts"
import type { Disposable } from "../../univer/disposables.ts"
import type { SpreadsheetUniverContract } from "../../univer/univerContract.ts"
import { toWrittenCells } from "../edits/writtenCells.ts"

/**
 * A formula may have gone while it was computed: what it came to would stay in its cell like a number that somebody has
 * typed. And when a workbook opens, results that the file has already are no news.
 */
export function dropStrayResults(api: FUniver, { sheets }: SpreadsheetUniverContract): Disposable {
  // Later, a formula may come to the same and fill other neighbours.
  let isOpening = true
  return api.addEvent(api.Event.BeforeCommandExecute, (event) => {
    const written = toWrittenCells(event)
    const isResult = isCalculated(event)
    if (event.id === sheets.moveRange || (written && !isResult)) isOpening = false
    if (!written || !isResult) return
    const sheet = api.getActiveWorkbook()?.getSheetBySheetId(written.sheetId)?.getSheet()
    if (!sheet) return
    for (const [row, cells] of Object.entries(written.cells)) {
      for (const [column, result] of Object.entries<Nullable<ICellData>>(cells)) {
        const cell = sheet.getCellRaw(Number(row), Number(column))
        const isKnown =
          isOpening && !result?.p && cell?.t === result?.t && isSameValue(cell?.v, result?.v)
        if (isKnown || !(cell?.f || cell?.si)) delete cells[Number(column)]
      }
    }
  })
}

/** Other programs write fewer digits of a number, and add up in another order. */
const isSameValue = (written: ICellData["v"], computed: ICellData["v"]): boolean =>
  written === computed ||
  (typeof written === "number" &&
    typeof computed === "number" &&
    Math.abs(written - computed) <= 1e-13 * Math.abs(written))
