/*
 * Moves the pixels that wait in the raster layer to the surface and leaves the layer empty for the
 * next painting. The changed box and the tile flags limit the work: runs of flagged tiles, cut to
 * that box, are copied out, cleared and composited one after another. The record test tells for
 * which record types the pixels may go on waiting.
 */
import { EMR } from "../replay/emfRecordTypes.ts"
import { LAYER_TILE, type RasterLayer } from "../replay/RasterLayer.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import type { CanvasBox } from "./canvasBoxes.ts"
import { compositeOverlay } from "./compositeOverlay.ts"

/** Records across which the layer may wait: they leave the surface alone, or draw through `paintGdiShape`. */
const safe = new Set<number>([
  EMR.lineTo,
  EMR.rectangle,
  EMR.roundRect,
  EMR.ellipse,
  EMR.arc,
  EMR.arcTo,
  EMR.chord,
  EMR.pie,
  EMR.angleArc,
  EMR.polyBezier,
  EMR.polygon,
  EMR.polyline,
  EMR.polyBezierTo,
  EMR.polylineTo,
  EMR.polyPolyline,
  EMR.polyPolygon,
  EMR.polyDraw,
  EMR.polyBezier16,
  EMR.polygon16,
  EMR.polyline16,
  EMR.polyBezierTo16,
  EMR.polylineTo16,
  EMR.polyPolyline16,
  EMR.polyPolygon16,
  EMR.polyDraw16,
  EMR.beginPath,
  EMR.endPath,
  EMR.closeFigure,
  EMR.fillPath,
  EMR.strokePath,
  EMR.strokeAndFillPath,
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
  for (const box of changedBoxes(layer)) flushBox(rCtx, layer, box)
  // The boxes are found lazily from these flags while the loop above runs, so they can be cleared
  // only after it.
  layer.tiles.fill(0)
  // With the low sides at the far edges and the high sides at 0, the next painted box replaces
  // these values through plain minimum and maximum.
  Object.assign(layer, { x0: layer.w, y0: layer.h, x1: 0, y1: 0 })
}

/** Neighbouring tiles of a row together, cut to the box of what changed. */
function* changedBoxes(layer: RasterLayer): Iterable<CanvasBox> {
  const across = Math.ceil(layer.w / LAYER_TILE)
  for (let row = Math.floor(layer.y0 / LAYER_TILE); row * LAYER_TILE < layer.y1; row++) {
    const y = Math.max(layer.y0, row * LAYER_TILE)
    const h = Math.min(layer.y1, (row + 1) * LAYER_TILE) - y
    const tiles = layer.tiles.subarray(row * across, (row + 1) * across)
    // Flags 0 1 1 0 1 give a run from tile 1 up to 3; the search goes on at 3 and finds tile 4.
    for (let first = tiles.indexOf(1); first >= 0;) {
      const next = tiles.indexOf(0, first)
      // Without a later 0 the run reaches the end of the row, and the cut to x1 takes off what the
      // last tile has beyond the layer.
      const end = next < 0 ? across : next
      const x = Math.max(layer.x0, first * LAYER_TILE)
      yield { x, y, w: Math.min(layer.x1, end * LAYER_TILE) - x, h }
      first = next < 0 ? -1 : tiles.indexOf(1, end)
    }
  }
}

function flushBox({ ctx, budget }: ReplayContext, layer: RasterLayer, box: CanvasBox): void {
  const pixels = new Uint8ClampedArray(box.w * box.h * 4)
  for (let row = 0; row < box.h; row++) {
    const from = ((box.y + row) * layer.w + box.x) * 4
    pixels.set(layer.data.subarray(from, from + box.w * 4), row * box.w * 4)
    // Clearing what was copied keeps a later flush from drawing it a second time.
    layer.data.fill(0, from, from + box.w * 4)
  }
  budget.takePixels(box.w * box.h)
  // Pixels of the box that nothing painted are transparent, so compositing leaves the surface
  // unchanged there.
  budget.settle(() => compositeOverlay(ctx, box, pixels))
}
