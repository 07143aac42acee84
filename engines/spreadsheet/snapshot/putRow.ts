/*
 * Writes the height, hiding and style of a row into the sheet's row data, for rows that have at
 * least one of them.
 */
import type { IRowData } from "@univerjs/core"
import { NO, YES } from "../base/univerValues.ts"
import { assertPosition } from "./putCell.ts"
import { pointsToPixels } from "./sheetSizes.ts"
import type { XlsxWorksheetSnapshot } from "./WorksheetSnapshot.ts"
import type { XlsxReadLimits } from "./XlsxReadLimits.ts"

export interface SnapshotRow {
  /** From 1. */
  readonly number: number
  /** In points. */
  readonly height: number | undefined
  /** Whether somebody set the height, so that it doesn't follow what is in the row. */
  readonly customHeight: boolean
  readonly hidden: boolean
  readonly styleId: string | undefined
}

export function putRow(
  { data }: XlsxWorksheetSnapshot,
  { number, height, customHeight, hidden, styleId }: SnapshotRow,
  { maximumRowCount }: XlsxReadLimits
): void {
  assertPosition(number, 1, "Worksheet")
  // Unlike a cell with content, a row beyond the limit doesn't refuse the workbook, whatever it
  // has.
  if (number > maximumRowCount) return
  // `customHeight` without a height makes no entry.
  if (height === undefined && !hidden && styleId === undefined) return
  const row: Partial<IRowData> = {}
  if (height !== undefined) {
    // 15 points become 20 pixels.
    row.h = pointsToPixels(height)
    if (customHeight) row.ia = NO
  }
  if (hidden) row.hd = YES
  if (styleId !== undefined) row.s = styleId
  // A later row with the same number replaces the whole entry.
  data.rowData[number - 1] = row
}
