/*
 * Hands one EMF record to the handler families in turn until one of them takes it. Families that
 * change state come first and run even while GDI may not draw. Those that draw run only when
 * `gdiDrawing` is set. For the time of the call the context looks at this record alone, so
 * handlers count offsets from its start.
 */
import { flushRasterLayer, isLayerSafeRecord } from "../pixels/flushRasterLayer.ts"
import { handleEmfMappingRecord } from "../replay/mappingRecords.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { handleEmfGdiMiscRecord } from "../shapes/miscRecords.ts"
import { handleEmfGdiPathRecord } from "../shapes/pathRecords.ts"
import { handleEmfGdiPolyRecord } from "../shapes/polyRecords.ts"
import { handleEmfGdiShapeRecord } from "../shapes/shapeRecords.ts"
import { handleEmfGdiTextBitmapRecord } from "../text/textBitmapRecords.ts"
import { handleEmfDcRecord } from "./dcRecords.ts"
import { handleEmfObjectRecord } from "./emfObjectRecords.ts"

const DATA_OFFSET = 8

/** Plays one complete EMF record. A type that no family knows is skipped. */
export function playEmfRecord(rCtx: ReplayContext, record: DataView): void {
  const recType = record.getUint32(0, true)
  const recSize = record.getUint32(4, true)
  // What is held in the raster layer must reach the surface before a record that could draw over
  // it or change how it lands.
  if (!isLayerSafeRecord(recType)) flushRasterLayer(rCtx)
  const before = rCtx.view
  rCtx.view = record
  try {
    // State is kept current while EMF+ draws, so that GDI finds the right pens and mapping when
    // its turn comes.
    if (playState(rCtx, recType, recSize) || !rCtx.gdiDrawing) return
    playDrawing(rCtx, recType, recSize)
  } finally {
    // Put back even when a handler throws, as the caller goes on with its own view.
    rCtx.view = before
  }
}

function playState(rCtx: ReplayContext, recType: number, recSize: number): boolean {
  return (
    handleEmfDcRecord(rCtx, recType, DATA_OFFSET, recSize) ||
    handleEmfMappingRecord(rCtx, recType, DATA_OFFSET, recSize) ||
    handleEmfObjectRecord(rCtx, recType, DATA_OFFSET, recSize)
  )
}

function playDrawing(rCtx: ReplayContext, recType: number, recSize: number): boolean {
  return (
    handleEmfGdiShapeRecord(rCtx, recType, DATA_OFFSET, recSize) ||
    handleEmfGdiTextBitmapRecord(rCtx, recType, 0, DATA_OFFSET, recSize) ||
    handleEmfGdiMiscRecord(rCtx, recType, DATA_OFFSET, recSize) ||
    handleEmfGdiPolyRecord(rCtx, recType, 0, DATA_OFFSET, recSize) ||
    handleEmfGdiPathRecord(rCtx, recType, DATA_OFFSET, recSize)
  )
}
