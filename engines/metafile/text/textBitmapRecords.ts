/*
 * Finds the handler for an EMF record by asking each family in turn. The first to return true ends
 * the search; false from all of them tells the caller that the record is still untaken.
 */
import { handleEmfGdiBitmapRecord } from "../blits/bitmapRecords.ts"
import { handleEmfGdiBlendBlitRecord } from "../blits/blendRecords.ts"
import { handleEmfGdiClipRecord } from "../fills/clipRecords.ts"
import { handleEmfGdiFloodFillRecord } from "../fills/floodFillRecords.ts"
import { handleEmfGdiGradientRecord } from "../fills/gradientRecords.ts"
import { handleEmfGdiRegionRecord } from "../fills/regionRecords.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { handleEmfGdiDrawTextRecord } from "./textRecords.ts"

/** Offers a record to the families of text, bitmaps, clips and fills, until one takes it. */
export function handleEmfGdiTextBitmapRecord(
  rCtx: ReplayContext,
  recType: number,
  offset: number,
  dataOff: number,
  recSize: number
): boolean {
  // A handler's true means "mine", not "drawn": the text family also answers so for a record too
  // short to read. It alone needs the record's offset, from which its text and advances are
  // addressed.
  return (
    handleEmfGdiDrawTextRecord(rCtx, recType, offset, dataOff, recSize) ||
    handleEmfGdiBitmapRecord(rCtx, recType, dataOff, recSize) ||
    handleEmfGdiBlendBlitRecord(rCtx, recType, dataOff, recSize) ||
    handleEmfGdiClipRecord(rCtx, recType, dataOff, recSize) ||
    handleEmfGdiRegionRecord(rCtx, recType, dataOff, recSize) ||
    handleEmfGdiGradientRecord(rCtx, recType, dataOff, recSize) ||
    handleEmfGdiFloodFillRecord(rCtx, recType, dataOff, recSize)
  )
}
