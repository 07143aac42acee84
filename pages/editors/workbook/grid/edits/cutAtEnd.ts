import type { FUniver } from "@univerjs/presets"
import type { Disposable } from "../../univer/disposables.ts"
import { toWrittenCells } from "./writtenCells.ts"

/**
 * With a border, the cells behind it change, too. Behind the last row or column there are none, and the grid would stumble
 * over them: nobody could undo the border of a whole column.
 */
export const cutAtEnd = (api: FUniver): Disposable =>
  api.addEvent(api.Event.BeforeCommandExecute, (event) => {
    const written = toWrittenCells(event)
    const sheet = written && api.getActiveWorkbook()?.getSheetBySheetId(written.sheetId)
    if (!sheet) return
    delete written.cells[sheet.getMaxRows()]
    const column = sheet.getMaxColumns()
    for (const cells of Object.values(written.cells)) delete cells[column]
  })
