/*
 * Tests that sizes are taken from the archive, and that limits are checked early and in their
 * order.
 */
import { expect, it } from "vitest"
import { writeWorkbook } from "../fixtures/writeWorkbook.ts"
import { assertSpreadsheetPreviewFits } from "./assertSpreadsheetPreviewFits.ts"
import { inspectSpreadsheetArchiveForPreview } from "./inspectSpreadsheetArchiveForPreview.ts"
import { EMPTY_PREVIEW_METRICS } from "./SpreadsheetPreviewMetrics.ts"

it("measures a workbook without unpacking it", () => {
  const workbook = writeWorkbook()
  const metrics = inspectSpreadsheetArchiveForPreview(workbook)
  expect(metrics).toEqual({
    ...EMPTY_PREVIEW_METRICS,
    decodedBytes: workbook.length,
    uncompressedBytes: expect.any(Number)
  })
  // A loose bound, which still fails if the 0 of the empty metrics is left in place.
  expect(metrics.uncompressedBytes).toBeGreaterThan(workbook.length / 2)
})

it("refuses a large file by its size alone, whatever is in it", () => {
  // Three bytes are no archive, so this reason can only come from the check before the archive is
  // opened: 30,000,000 is above 26,214,400.
  expect(() => inspectSpreadsheetArchiveForPreview(new Uint8Array(3), 30_000_000)).toThrow(
    expect.objectContaining({ reason: "file_bytes_exceeded" })
  )
})

it("names the first limit that a workbook exceeds", () => {
  // Both values are above their limits, but sheets are checked before merged cells.
  const metrics = { ...EMPTY_PREVIEW_METRICS, sheetCount: 1e9, totalMergedCells: 1e9 }
  expect(() => assertSpreadsheetPreviewFits(metrics)).toThrow(
    expect.objectContaining({ reason: "sheet_count_exceeded" })
  )
})
