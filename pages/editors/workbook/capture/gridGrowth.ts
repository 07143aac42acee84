/*
 * Tells whether an insertion or removal merely grew or shrank the grid at its end. Each event is
 * first reduced to a sheet, an axis and a span, then compared with the grid's current size and the
 * first index remembered as appended. The answers depend on earlier events, so one returned
 * function has to see them in order.
 */
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { SpreadsheetUniverContract } from "../univer/univerContract.ts"
import type { GridSheet } from "./CapturedWorkbook.ts"
import type { MutationEvent } from "./editMutations.ts"
import { isUniverRangeBounds } from "./ranges.ts"

interface GridResize {
  readonly kind: "append" | "remove"
  readonly axis: "rows" | "columns"
  readonly sheetId: string
  readonly start: number
  readonly end: number
}

function getUniverGridResize(
  { id, params }: MutationEvent,
  { sheets }: SpreadsheetUniverContract
): GridResize | null {
  const kinds: Readonly<Record<string, Pick<GridResize, "kind" | "axis">>> = {
    [sheets.insertRows]: { kind: "append", axis: "rows" },
    [sheets.insertColumns]: { kind: "append", axis: "columns" },
    [sheets.removeRows]: { kind: "remove", axis: "rows" },
    [sheets.removeColumns]: { kind: "remove", axis: "columns" }
  }
  const resize = kinds[id]
  if (!resize || !isRecord(params)) return null
  const { range, subUnitId } = params
  if (!isUniverRangeBounds(range) || typeof subUnitId !== "string") return null
  const [start, end] =
    resize.axis === "rows" ? [range.startRow, range.endRow] : [range.startColumn, range.endColumn]
  return { ...resize, sheetId: subUnitId, start, end }
}

/**
 * The grid adds rows and columns at its end as somebody scrolls on, and takes them back when that is undone. Neither is
 * anything in the file.
 */
export function createUniverGridGrowth(
  contract: SpreadsheetUniverContract,
  findSheet: (sheetId: string) => GridSheet | null
) {
  /** The first index that was added, by sheet and axis. */
  const appended = new Map<string, number>()
  // With 100 rows, adding 100-119 makes the size 120 and remembers 100. Taking 110-119 back leaves
  // 110 rows and keeps the mark, and taking 100-109 back then clears it.
  return (event: MutationEvent): boolean => {
    const resize = getUniverGridResize(event, contract)
    const sheet = resize && findSheet(resize.sheetId)
    if (!resize || !sheet) return false
    const { kind, axis, sheetId, start, end } = resize
    const key = `${sheetId}\0${axis}`
    // The size is the one after the change: added rows must end at `size - 1`, and removed ones
    // must have begun at `size`.
    const size = axis === "rows" ? sheet.getRowCount() : sheet.getColumnCount()
    const first = appended.get(key)
    if (kind === "append") {
      if (end !== size - 1) return false
      // Later additions start further down, so the smallest start is kept.
      appended.set(key, Math.min(first ?? start, start))
      return true
    }
    // A removal that starts before the first appended index reaches rows that were there earlier,
    // and so counts as an edit.
    if (first === undefined || start < first || size !== start) return false
    if (size === first) appended.delete(key)
    return true
  }
}
