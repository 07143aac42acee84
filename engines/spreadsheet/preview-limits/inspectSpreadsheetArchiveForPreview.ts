import { inspectXlsxArchive } from "../../office-files/index.ts"
import { assertSpreadsheetPreviewFits } from "./assertSpreadsheetPreviewFits.ts"
import {
  EMPTY_PREVIEW_METRICS,
  type SpreadsheetPreviewMetrics
} from "./SpreadsheetPreviewMetrics.ts"

/**
 * Throws for a workbook that is too large or damaged, before anything in it is unpacked. What its sheets measure is
 * known when they have been read, and checked again then.
 */
export function inspectSpreadsheetArchiveForPreview(
  workbookBytes: Uint8Array,
  decodedBytes: number = workbookBytes.length
): SpreadsheetPreviewMetrics {
  const file = { ...EMPTY_PREVIEW_METRICS, decodedBytes }
  assertSpreadsheetPreviewFits(file)
  const { uncompressedBytes } = inspectXlsxArchive(workbookBytes)
  const metrics = { ...file, uncompressedBytes }
  assertSpreadsheetPreviewFits(metrics)
  return metrics
}
