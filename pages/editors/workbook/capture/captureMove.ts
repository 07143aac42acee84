/*
 * Records a move of cells as new looks at both ends and, where a save reads the grid itself, as a
 * move of the range. Both sides are read from the parameters first, then checked against tables,
 * then matched with their sheets. A failure at any of these steps refuses the whole move.
 */
import type { SpreadsheetWorkbookChange } from "#engines/spreadsheet/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { isUndone } from "../univer/trigger.ts"
import { type CapturedWorkbook, type EditEvidence, findCapturedSheet } from "./CapturedWorkbook.ts"
import {
  captureUniverWorkbookChanges,
  type EditCaptureResult,
  rejectUniverEditCapture
} from "./captureResult.ts"
import { toStyleChanges } from "./captureStyles.ts"
import type { MutationParams } from "./editMutations.ts"
import { getBoundedUniverRanges } from "./ranges.ts"
import { type MoveSide, tearsTable } from "./tearsTable.ts"

/** The looks of cells that have moved, and that they have. What they hold is told by the grid's event for values. */
export function captureMovedStyles(
  params: MutationParams,
  workbook: CapturedWorkbook,
  evidence: EditEvidence
): EditCaptureResult {
  const sides = getUniverMoveRangeSides(params)
  if (!sides) return rejectUniverEditCapture("invalid-or-oversized-payload")
  // An undone move leaves this undefined, which skips the check for torn tables.
  const tables = isUndone(params)
    ? undefined
    : workbook.findSheet(sides.from.sheetId)?.getTableRanges()
  if (tables?.some((table) => tearsTable(table, sides.from, sides.to))) {
    return rejectUniverEditCapture("table-move")
  }
  const from = findCapturedSheet(workbook, sides.from.sheetId, evidence)
  const to = findCapturedSheet(workbook, sides.to.sheetId, evidence)
  if (!from || !to) return rejectUniverEditCapture("workbook-state-unavailable")
  const move: SpreadsheetWorkbookChange = {
    type: "move-range",
    sheetName: from.name,
    from: sides.from.range,
    toSheetName: to.name,
    to: sides.to.range
  }
  // The source is included because its cells change their look too when they are moved away. With
  // "values" the move itself is left out.
  return captureUniverWorkbookChanges([
    ...toStyleChanges([sides.from.range], from),
    ...toStyleChanges([sides.to.range], to),
    ...(evidence === "places" ? [move] : [])
  ])
}

export function getUniverMoveRangeSides({ from, fromRange, to, toRange }: MutationParams) {
  const source = readMoveSide(from, fromRange)
  const target = readMoveSide(to, toRange)
  return source && target ? { from: source, to: target } : null
}

function readMoveSide(side: unknown, sideRange: unknown): MoveSide | null {
  if (!isRecord(side) || typeof side["subUnitId"] !== "string") return null
  // A list of one, so that the common bounds apply. Null or an empty result leaves no range, and
  // the side becomes null.
  const [range] = getBoundedUniverRanges([sideRange], "cells") ?? []
  return range ? { sheetId: side["subUnitId"], range } : null
}
