import type { CanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import {
  decodeWorkbookBase64,
  encodeWorkbookBase64,
  getSpreadsheetWorkbookBase64,
  normalizeWorkbookBase64,
  updateSpreadsheetWorkbookBase64
} from "../../../documents/canvas-records/index.ts"
import type { CapturedTransaction } from "./autosaveQueue.ts"
import type { SpreadsheetEditBatchApplyResult } from "./editBatch.ts"
import { exportUniverEditsInWorker } from "./exportUniverEditsInWorker.ts"
import { SpreadsheetExportWorkerError } from "./saveErrors.ts"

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
  readonly transaction: CapturedTransaction
}

/** Edits, and the workbook that they were made in. */
interface UniverEditBatch extends Pick<CapturedTransaction, "changes"> {
  readonly baseWorkbookBase64: string
}

/** Saves what was edited, in an older way where no worker starts. */
export async function applyAutosaveWorkbookEditTransaction({
  baseWorkbookBase64,
  folder,
  transaction: { changes, patchSnapshot }
}: TransactionSave): Promise<AppliedTransaction> {
  try {
    return await applyUniverSpreadsheetWorkbookEditBatch({
      batch: { changes, baseWorkbookBase64 },
      folder,
      patchSnapshot
    })
  } catch (error) {
    if (!(error instanceof SpreadsheetExportWorkerError) || error.code !== "unavailable")
      throw error
    // What the older way can write whole is saved all the same.
    const { exportLegacyAutosaveBatch } =
      await import("../legacy-saving/exportLegacyAutosaveBatch.ts")
    const exported = await exportLegacyAutosaveBatch({
      baseWorkbookBase64: normalizeWorkbookBase64(baseWorkbookBase64),
      batch: { changes, patchSnapshot },
      folder
    })
    if (!exported) throw error
    return { status: "applied", ...exported }
  }
}

/** Writes edits into the workbook of a folder. It is left alone when it isn't the one that was edited. */
async function applyUniverSpreadsheetWorkbookEditBatch({
  batch: { changes, baseWorkbookBase64 },
  folder,
  patchSnapshot
}: Pick<CapturedTransaction, "patchSnapshot"> & {
  readonly batch: UniverEditBatch
  readonly folder: CanvasFolder
}): Promise<AppliedTransaction> {
  const current = getSpreadsheetWorkbookBase64(folder)
  if (current === undefined || current !== normalizeWorkbookBase64(baseWorkbookBase64)) {
    return { status: "unchanged", folder }
  }
  if (changes.length === 0) return { status: "unchanged", folder }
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
