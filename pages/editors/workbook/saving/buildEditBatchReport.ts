/*
 * Merges the outcome of an edit batch with its origin into one report, which has measurements only
 * for an attempt and workbooks only for one that saved.
 */
import { getDecodedWorkbookBase64ByteLength } from "../../../documents/canvas-records/index.ts"
import type {
  EditBatchOrigin,
  EditBatchReport,
  SpreadsheetEditBatchApplyResult
} from "./editBatch.ts"

export function buildEditBatchReport(
  result: SpreadsheetEditBatchApplyResult,
  { attempt, canva, exporter }: EditBatchOrigin
): EditBatchReport {
  if (!attempt) {
    const { canvaId, canvaVersion } = canva
    return {
      ...result,
      canvaId,
      canvaVersion,
      exporter,
      savedWorkbooks: null,
      saveMeasurements: null
    }
  }
  const { base, saved, edits, exportDurationMs, startedAt } = attempt
  // Without a saved workbook, the identity and the measured size are those of the base.
  const { canvaId, canvaVersion, contentBase64 } = saved ?? base
  // The clock is read during this call, so whatever the caller does before it counts in
  // durationMs.
  return {
    ...result,
    canvaId,
    canvaVersion,
    exporter: attempt.exporter,
    savedWorkbooks: saved
      ? {
          baseWorkbookBase64: base.contentBase64,
          savedWorkbookBase64: saved.contentBase64,
          edits
        }
      : null,
    saveMeasurements: {
      decodedXlsxBytes: getDecodedWorkbookBase64ByteLength(contentBase64),
      durationMs: performance.now() - startedAt,
      exportDurationMs
    }
  }
}
