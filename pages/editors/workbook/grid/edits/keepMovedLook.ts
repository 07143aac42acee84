import { type ICellData, type IStyleData, type Nullable, ObjectMatrix } from "@univerjs/core"
import { type IMoveRangeMutationParams, MoveRangeMutation } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import { NEUTRAL_STYLE } from "#engines/spreadsheet/index.ts"
import type { Disposable } from "../../univer/disposables.ts"
import { isUndone, type Triggered } from "../../univer/trigger.ts"

/**
 * Cells that are moved bring their looks. The grid brings only what their column and row didn't say, and lets them look
 * like those that they come into: 5 becomes 500% there.
 */
export const keepMovedLook = (api: FUniver): Disposable =>
  api.addEvent(api.Event.BeforeCommandExecute, ({ id, params }) => {
    if (id !== MoveRangeMutation.id || isUndone(params as Triggered)) return
    const { from, to, fromRange, toRange } = params as IMoveRangeMutationParams
    const workbook = api.getActiveWorkbook()?.getWorkbook()
    const source = workbook?.getSheetBySheetId(from.subUnitId)
    const target = workbook?.getSheetBySheetId(to.subUnitId)
    if (!source || !target) return
    const rows = toRange.startRow - fromRange.startRow
    const columns = toRange.startColumn - fromRange.startColumn
    new ObjectMatrix<Nullable<ICellData>>(to.value).forValue((row, column, cell) => {
      if (!cell) return
      const [rowBefore, columnBefore] = [row - rows, column - columns]
      // Most cells of a long column come into a place that looks like theirs.
      const isAlike =
        source === target &&
        source.getRowStyle(rowBefore) === target.getRowStyle(row) &&
        source.getColumnStyle(columnBefore) === target.getColumnStyle(column)
      if (isAlike) return
      const before = source.getComposedCellStyleByCellData(rowBefore, columnBefore, cell)
      const after = target.getComposedCellStyleByCellData(row, column, cell)
      cell.s = withLook(cell.s, before, after)
    })
  })

type Key = keyof IStyleData

/** `own` with what would be otherwise. */
function withLook(own: ICellData["s"], before: IStyleData, after: IStyleData): ICellData["s"] {
  const keys = new Set([...Object.keys(before), ...Object.keys(after)] as Key[])
  const changed = Array.from(keys).filter(
    (key) =>
      before[key] !== after[key] && JSON.stringify(before[key]) !== JSON.stringify(after[key])
  )
  if (changed.length === 0) return own
  const kept = changed.map((key) => [key, before[key] ?? NEUTRAL_STYLE[key]])
  return { ...(own as IStyleData | null), ...(Object.fromEntries(kept) as IStyleData) }
}
