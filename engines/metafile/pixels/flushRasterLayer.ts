import { EMR } from "../replay/emfRecordTypes.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { compositeOverlay } from "./compositeOverlay.ts"

/** Records that touch neither the surface nor its state, so the layer may wait across them. */
const safe = new Set<number>([
  EMR.setBkMode,
  EMR.setPolyFillMode,
  EMR.setRop2,
  EMR.setStretchBltMode,
  EMR.setTextAlign,
  EMR.setTextColor,
  EMR.setBkColor,
  EMR.setBrushOrgEx,
  EMR.setArcDirection,
  EMR.setMiterLimit,
  EMR.moveToEx,
  EMR.selectObject,
  EMR.deleteObject,
  EMR.createPen,
  EMR.extCreatePen,
  EMR.createBrushIndirect,
  EMR.extCreateFontIndirectW
])

export function isLayerSafeRecord(recType: number): boolean {
  return safe.has(recType)
}

/** Puts the pixels that wait in the raster layer on the surface. */
export function flushRasterLayer(rCtx: ReplayContext): void {
  const layer = rCtx.rasterLayer
  if (!layer || layer.x1 <= layer.x0 || layer.y1 <= layer.y0) return
  const { x0, y0, w } = layer
  const box = { x: x0, y: y0, w: layer.x1 - x0, h: layer.y1 - y0 }
  const pixels = new Uint8ClampedArray(box.w * box.h * 4)
  for (let row = 0; row < box.h; row++) {
    const from = ((y0 + row) * w + x0) * 4
    pixels.set(layer.data.subarray(from, from + box.w * 4), row * box.w * 4)
    layer.data.fill(0, from, from + box.w * 4)
  }
  Object.assign(layer, { x0: layer.w, y0: layer.h, x1: 0, y1: 0 })
  compositeOverlay(rCtx.ctx, box, pixels)
}
