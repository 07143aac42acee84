/*
 * Runs through the records of an EMF and sends each to the EMF+ or the GDI player. Which of the
 * two copies counts is settled once, before the first record is played. A line still being
 * gathered is finished before a record that does not continue it, which keeps the drawing order.
 * Nested pictures take the same path, with bounds or a base transform worked out from their
 * matrix.
 */
import type { Matrix } from "../geometry/Matrix.ts"
import { isKnownPlusRecord, playPlusRecords } from "../plus-records/playPlusRecords.ts"
import { choosePictureSource } from "../plus/choosePictureSource.ts"
import { plusPayload } from "../plus/plusStream.ts"
import { emfDeviceDpi, parseEmfHeader } from "../replay/emfHeader.ts"
import { emfRecords } from "../replay/emfRecords.ts"
import {
  createReplayContext,
  type Bounds,
  type ReplayOptions,
  type ReplayResult
} from "../replay/ReplayContext.ts"
import { continuesLine, finishLine } from "../shapes/openLine.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import { finishReplay } from "./finishReplay.ts"
import { playEmfRecord } from "./playEmfRecord.ts"

/** Plays a whole EMF, so that `bounds` fills the surface. */
export function replayEmfRecords(
  view: DataView,
  surface: DrawingSurface,
  bounds: Bounds,
  canvasW: number,
  canvasH: number,
  dpiScale: number,
  options: ReplayOptions = {}
): ReplayResult {
  const dpi = emfDeviceDpi(view)
  const rCtx = createReplayContext(
    surface,
    bounds,
    canvasW,
    canvasH,
    dpiScale,
    { ...options, byteLength: view.byteLength },
    dpi
  )
  const source = choosePictureSource(view, isKnownPlusRecord, rCtx.budget)
  for (const record of emfRecords(view)) {
    // A spent budget ends the loop but not the function, so what was drawn is still shown and the
    // saves are closed.
    if (!rCtx.budget.takeRecord()) break
    if (!continuesLine(record.getUint32(0, true))) finishLine(rCtx)
    // When GDI is the source, comments with EMF+ data go to the GDI player like other records.
    const payload = source === "plus" ? plusPayload(record) : null
    if (payload) playPlusRecords(rCtx, record, payload.start, payload.length)
    else playEmfRecord(rCtx, record)
  }
  finishReplay(rCtx)
  return rCtx
}

/**
 * Plays an EMF inside another picture: `toCanvas` maps its device units to surface pixels. GDI cannot be
 * turned that way, so under a turning matrix only EMF+ shows.
 */
export function replayNestedEmf(
  bytes: Uint8Array,
  surface: DrawingSurface,
  canvasW: number,
  canvasH: number,
  toCanvas: Matrix,
  options: ReplayOptions
): ReplayResult | null {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  if (!parseEmfHeader(view)) return null
  const [a, b, c, d, e, f] = toCanvas
  // A matrix that just scales by positive factors and moves can be expressed as bounds, which
  // works for GDI as well.
  if (b === 0 && c === 0 && a > 0 && d > 0) {
    // Device position of the left surface edge. With a = 2, e = 100 and a canvas 400 wide, left is
    // -50 and right is 150, so device 0 lands at pixel 100.
    const left = -e / a
    const top = -f / d
    const bounds = { left, top, right: left + canvasW / a, bottom: top + canvasH / d }
    return replayEmfRecords(view, surface, bounds, canvasW, canvasH, 1, options)
  }
  // The bounds match the canvas one to one here, because the whole matrix goes to EMF+ as its base
  // transform.
  const bounds = { left: 0, top: 0, right: canvasW, bottom: canvasH }
  return replayEmfRecords(view, surface, bounds, canvasW, canvasH, 1, {
    ...options,
    plusBaseTransform: toCanvas,
    gdiDrawing: false
  })
}
