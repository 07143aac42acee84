/*
 * Writes one queued transaction into the workbook of a folder and hands back the folder to go on
 * with. A legacy transaction goes whole to a module that is loaded on demand; a captured one goes
 * to the worker as workbook bytes and a patch snapshot, after a check that the folder still holds
 * the edited workbook. Failures are thrown rather than returned, and SpreadsheetAutosave then
 * decides whether the edits wait, are split or are dropped.
 */
import type { CanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import {
  decodeWorkbookBase64,
  encodeWorkbookBase64,
  getSpreadsheetWorkbookBase64,
  normalizeWorkbookBase64,
  updateSpreadsheetWorkbookBase64
} from "../../../documents/canvas-records/index.ts"
import type { SpreadsheetEditBatchApplyResult } from "./editBatch.ts"
import { exportUniverEditsInWorker } from "./exportUniverEditsInWorker.ts"
import { SpreadsheetExportUnavailableError } from "./saveErrors.ts"
import type { CapturedTransaction, LegacyTransaction } from "./transactions.ts"

export type AppliedTransaction =
  | { readonly status: "unchanged"; readonly folder: CanvasFolder }
  | {
      readonly status: "applied"
      readonly folder: CanvasFolder
      readonly applyResult: SpreadsheetEditBatchApplyResult
    }

interface TransactionSave {
  /** The workbook that was edited. */
  readonly baseWorkbookBase64: string
  readonly folder: CanvasFolder
  readonly transaction: CapturedTransaction | LegacyTransaction
}

/** Edits, and the workbook that they were made in. */
interface UniverEditBatch extends Pick<CapturedTransaction, "changes"> {
  readonly baseWorkbookBase64: string
}

/** Writes edits into the workbook of a folder. */
export async function applyAutosaveWorkbookEditTransaction({
  baseWorkbookBase64,
  folder,
  transaction
}: TransactionSave): Promise<AppliedTransaction> {
  if (transaction.exportMode === "legacy") {
    const { exportLegacyAutosaveBatch } = await loadLegacyExport()
    return exportLegacyAutosaveBatch({ baseWorkbookBase64, batch: transaction, folder })
  }
  const { changes, patchSnapshot } = transaction
  const batch = { changes, baseWorkbookBase64 }
  return applyUniverSpreadsheetWorkbookEditBatch({ batch, folder, patchSnapshot })
}

async function loadLegacyExport() {
  try {
    return await import("./legacy/exportLegacyAutosaveBatch.ts")
  } catch (cause) {
    // SpreadsheetAutosave doesn't count this kind of error as an attempt, so the edits stay queued
    // and a later save tries the import again.
    throw new SpreadsheetExportUnavailableError("What writes workbooks anew can't be loaded.", {
      cause
    })
  }
}

/** The folder is left alone when its workbook isn't the one that was edited. */
async function applyUniverSpreadsheetWorkbookEditBatch({
  batch: { changes, baseWorkbookBase64 },
  folder,
  patchSnapshot
}: Pick<CapturedTransaction, "patchSnapshot"> & {
  readonly batch: UniverEditBatch
  readonly folder: CanvasFolder
}): Promise<AppliedTransaction> {
  const current = getSpreadsheetWorkbookBase64(folder)
  // The snapshot belongs to the edited workbook, so it must not be written into another one. The
  // base is normalized first because the comparison is one of text.
  if (current === undefined || current !== normalizeWorkbookBase64(baseWorkbookBase64)) {
    return { status: "unchanged", folder }
  }
  if (changes.length === 0) return { status: "unchanged", folder }
  // Only the snapshot reaches the worker. The changes serve for counting: three of them give a
  // total of 3, with 3 applied and 0 dropped, since a failure throws before a result is built.
  const { bytes, workerFallback } = await exportUniverEditsInWorker({
    workbookBytes: decodeWorkbookBase64(current),
    patchSnapshot
  })
  return {
    status: "applied",
    folder: updateSpreadsheetWorkbookBase64({
      folder,
      workbookBase64: encodeWorkbookBase64(bytes)
    }),
    applyResult: {
      totalChangeCount: changes.length,
      appliedChangeCount: changes.length,
      droppedChangeCount: 0,
      failedChanges: [],
      ...(workerFallback && { exportWorkerFallback: workerFallback })
    }
  }
}
