import type { ICellData, IObjectMatrixPrimitiveType, Nullable } from "@univerjs/core"
import type { FUniver } from "@univerjs/presets"
import type { Disposable } from "../../univer/disposables.ts"
import type { SpreadsheetUniverContract } from "../../univer/univerContract.ts"

export interface WrittenCells {
  readonly subUnitId: string
  readonly cellValue?: IObjectMatrixPrimitiveType<Nullable<ICellData>>
}

/**
 * With a border, the cells behind it change, too. Behind the last row or column there are none, and the grid would stumble
 * over them: nobody could undo the border of a whole column.
 */
export const cutAtEnd = (api: FUniver, { sheets }: SpreadsheetUniverContract): Disposable =>
  api.addEvent(api.Event.BeforeCommandExecute, ({ id, params }) => {
    if (id !== sheets.setRangeValues || !params) return
    const { subUnitId, cellValue } = params as WrittenCells
    const sheet = api.getActiveWorkbook()?.getSheetBySheetId(subUnitId)
    if (!sheet || !cellValue) return
    delete cellValue[sheet.getMaxRows()]
    const column = sheet.getMaxColumns()
    for (const cells of Object.values(cellValue)) delete cells[column]
  })
