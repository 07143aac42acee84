/*
 * Turns a change of values into changes of cell contents. Each range it touched is paired with the
 * cells written there, narrowed to these, and recorded as places or as contents, depending on the
 * evidence.
 */
import type {
  SpreadsheetRange,
  SpreadsheetWorkbookChange,
  WorkbookPatchSource
} from "#engines/spreadsheet/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { EditEvidence } from "./CapturedWorkbook.ts"
import {
  captureUniverWorkbookChanges,
  type EditCaptureResult,
  rejectUniverEditCapture
} from "./captureResult.ts"
import { readLegacyContents } from "./legacyValues.ts"
import { createCellPlaces, getWrittenRanges } from "./ranges.ts"

/** A change of values names the ranges where it happened. */
export interface ValueChange {
  readonly effectedRanges: readonly {
    getRange(): SpreadsheetRange
    getSheetName(): string
  }[]
  readonly causedBy: string
  /** Of the change that caused it. */
  readonly params?: unknown
}

export function captureContentChanges(
  { effectedRanges, params }: Omit<ValueChange, "causedBy">,
  patchSource: WorkbookPatchSource,
  evidence: EditEvidence
): EditCaptureResult {
  const changes: SpreadsheetWorkbookChange[] = []
  const written = getWrittenCells(params)
  for (const [index, place] of effectedRanges.entries()) {
    const name = place.getSheetName()
    const sheet = patchSource.getWorksheet(name)
    // One sheet or range that fails refuses the whole edit; what was gathered so far is dropped,
    // so no half of it is recorded.
    if (!sheet) return rejectUniverEditCapture("workbook-state-unavailable")
    // Paired by index: in a move, range 0 goes with the cells of `from` and range 1 with those of
    // `to`. A range without a partner gets undefined.
    const ranges = getWrittenRanges(place.getRange(), written[index])
    if (!ranges) return rejectUniverEditCapture("invalid-or-oversized-payload")
    for (const range of ranges) {
      changes.push(
        evidence === "places"
          ? createCellPlaces("set-cell-content", name, range)
          : readLegacyContents(name, sheet, range)
      )
    }
  }
  return captureUniverWorkbookChanges(changes)
}

/** The cells that it writes, for each of its ranges. */
function getWrittenCells(params: unknown): readonly unknown[] {
  if (!isRecord(params)) return []
  const { cellValue, from, to } = params
  return isRecord(from) && isRecord(to) ? [from["value"], to["value"]] : [cellValue]
}
