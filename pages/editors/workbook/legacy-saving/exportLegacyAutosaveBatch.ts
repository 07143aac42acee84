/*
 * Applies a batch of recorded changes to a base64 workbook by loading it whole, changing it in
 * memory and writing it out again. The features are counted first, and a workbook with anything
 * but plain sheets is turned down before the library is even loaded. Each change passes through
 * `withValues`, which swaps recorded cell contents and styles for those in the patch snapshot. The
 * result pairs the updated folder with counts of what was applied and what failed.
 */
import {
  countSpreadsheetFeatures,
  createUniverWorkbookDataPatchSource,
  listPresentFeatures,
  type SpreadsheetWorkbookChange,
  type UniverPatchSnapshot,
  type WorkbookPatchSource
} from "#engines/spreadsheet/index.ts"
import type { CanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import {
  decodeWorkbookBase64,
  encodeWorkbookBase64,
  updateSpreadsheetWorkbookBase64
} from "../../../documents/canvas-records/index.ts"
import { readLegacyContents, readLegacyStyles } from "../capture/legacyValues.ts"
import type { SpreadsheetEditBatchApplyResult } from "../saving/editBatch.ts"
import { applySpreadsheetWorkbookChange } from "./applySpreadsheetWorkbookChange.ts"
import { createSpreadsheetWorkbookChangeApplyContext } from "./styleTargets.ts"

export interface LegacyAutosaveBatch {
  readonly changes: readonly SpreadsheetWorkbookChange[]
  readonly patchSnapshot: UniverPatchSnapshot
}

export interface LegacyExport {
  readonly folder: CanvasFolder
  readonly applyResult: SpreadsheetEditBatchApplyResult
}

/**
 * Writes the whole workbook anew, with a library that doesn't know all that a workbook can have. Null for one that has
 * more than cells.
 */
export async function exportLegacyAutosaveBatch({
  baseWorkbookBase64,
  batch: { changes, patchSnapshot },
  folder
}: {
  readonly baseWorkbookBase64: string
  readonly batch: LegacyAutosaveBatch
  readonly folder: CanvasFolder
}): Promise<LegacyExport | null> {
  const bytes = decodeWorkbookBase64(baseWorkbookBase64)
  const census = countSpreadsheetFeatures(bytes)
  // A census that couldn't be made counts like an unsupported feature: the caller gets null, and
  // nothing is written.
  if (!census || listPresentFeatures(census).some((kind) => kind !== "sheet")) return null
  const { Workbook } = await import("@cj-tech-master/excelts")
  const workbook = new Workbook()
  await workbook.xlsx.load(bytes)
  const source = createUniverWorkbookDataPatchSource(patchSnapshot)
  // One context serves the whole batch, and the changes run in their recorded order on the same
  // workbook, so later ones see what earlier ones did. All must have run before the buffer is
  // written.
  const context = createSpreadsheetWorkbookChangeApplyContext()
  const results = changes.map((change) => ({
    change,
    isApplied: applySpreadsheetWorkbookChange(workbook, withValues(change, source), context)
  }))
  const savedWorkbookBase64 = encodeWorkbookBase64(
    new Uint8Array(await workbook.xlsx.writeBuffer())
  )
  // `changeIndex` is the position in the batch, markers included. Markers return false when
  // applied but don't count as failures: of three changes, with one marker and one refused, two
  // are reported as applied.
  const failedChanges = results.flatMap(({ change, isApplied }, changeIndex) =>
    isApplied || isMarker(change) ? [] : [{ changeIndex, changeType: change.type }]
  )
  return {
    folder: updateSpreadsheetWorkbookBase64({ folder, workbookBase64: savedWorkbookBase64 }),
    applyResult: {
      totalChangeCount: changes.length,
      appliedChangeCount: changes.length - failedChanges.length,
      droppedChangeCount: 0,
      failedChanges
    }
  }
}

/** The records tell only where cells have changed. What is in them was read from the grid. */
function withValues(
  change: SpreadsheetWorkbookChange,
  source: WorkbookPatchSource
): SpreadsheetWorkbookChange {
  const sheet = source.getWorksheet(change.sheetName)
  // Only these two types carry cell values. Others, and changes to a sheet that the snapshot
  // lacks, go on as recorded.
  if (!sheet || (change.type !== "set-cell-content" && change.type !== "set-cell-style")) {
    return change
  }
  const { sheetName, startRow, startColumn, cells } = change
  // Ends are inclusive, hence the minus one: three rows of cells from row 4 give rows 4 to 6. The
  // width is taken from the first row alone.
  const range = {
    startRow,
    startColumn,
    endRow: startRow + cells.length - 1,
    endColumn: startColumn + (cells[0]?.length ?? 0) - 1
  }
  return change.type === "set-cell-content"
    ? readLegacyContents(sheetName, sheet, range)
    : readLegacyStyles(sheetName, sheet, range)
}

/** They say why cells have changed, and change none. */
const isMarker = ({ type }: SpreadsheetWorkbookChange): boolean =>
  type === "clear-all" || type === "move-range"
