/*
 * Writes a snapshot's edits into a workbook's bytes and reads the result back before answering.
 * Inspection and validation both have to come before the size check, which needs the figures of
 * each. Refusals and oversized previews become failed answers with a code, while other errors are
 * thrown on.
 */
import { isXlsxRefusal } from "../../office-files/index.ts"
import { validateXlsxPackage } from "../package/validateXlsxPackage.ts"
import type { UniverExportAnswer, UniverExportRequest } from "../patching/UniverExportRequest.ts"
import {
  assertSpreadsheetPreviewFits,
  SpreadsheetPreviewTooLargeError
} from "../preview-limits/assertSpreadsheetPreviewFits.ts"
import { inspectSpreadsheetArchiveForPreview } from "../preview-limits/inspectSpreadsheetArchiveForPreview.ts"
import { createSpreadsheetUniverPreviewProjection } from "../projection/createSpreadsheetUniverPreviewProjection.ts"
import { rewriteUniverEdits } from "./rewriteUniverEdits.ts"

/** Writes edits, and hands the workbook out only when it can be opened again. */
export async function executeUniverExportWorkerRequest({
  workbookBytes,
  patchSnapshot
}: UniverExportRequest): Promise<UniverExportAnswer> {
  try {
    const patched = await rewriteUniverEdits(workbookBytes, patchSnapshot)
    const archive = inspectSpreadsheetArchiveForPreview(patched)
    const { projections } = await validateXlsxPackage(patched, {
      projections: { univer: createSpreadsheetUniverPreviewProjection("Spreadsheet") },
      extensions: {}
    })
    assertSpreadsheetPreviewFits({ ...archive, ...projections.univer.metrics })
    // A byte array may view just a part of a larger buffer. Then the bytes are copied, so that the
    // answer holds the workbook and nothing around it.
    const isWhole = patched.byteLength === patched.buffer.byteLength
    return { status: "completed", data: isWhole ? patched.buffer : patched.slice().buffer }
  } catch (error) {
    if (isXlsxRefusal(error)) {
      return { status: "failed", code: error.code, errorMessage: error.message }
    }
    if (error instanceof SpreadsheetPreviewTooLargeError) {
      // The prefix keeps these codes apart from those of refusals.
      return { status: "failed", code: `preview:${error.reason}`, errorMessage: error.message }
    }
    throw error
  }
}
