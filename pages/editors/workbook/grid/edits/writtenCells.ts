import type { ICellData, IObjectMatrixPrimitiveType, Nullable } from "@univerjs/core"
import { type ISetRangeValuesMutationParams, SetRangeValuesMutation } from "@univerjs/sheets"

export interface WrittenCells {
  readonly sheetId: string
  /** By row and column. Before it happens, others can change what is written. */
  readonly cells: IObjectMatrixPrimitiveType<Nullable<ICellData>>
}

/** What an event of the grid writes into cells: edits, and also what formulas come to. Null for all others. */
export function toWrittenCells({
  id,
  params
}: {
  readonly id: string
  readonly params?: object
}): WrittenCells | null {
  if (id !== SetRangeValuesMutation.id || !params) return null
  const { subUnitId, cellValue } = params as ISetRangeValuesMutationParams
  return { sheetId: subUnitId, cells: cellValue ?? {} }
}
