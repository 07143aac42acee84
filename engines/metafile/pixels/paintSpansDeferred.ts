import { writeRgb } from "../colour/writeRgb.ts"
import { rgbToCssHex } from "../colour/cssColors.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { applyRop2, readsDestination } from "./applyRop2.ts"
import { paintColorAt, skipped, type BrushPaint } from "./BrushPaint.ts"
import { spanRects, type CanvasBox } from "./canvasBoxes.ts"
import { flushRasterLayer } from "./flushRasterLayer.ts"
import type { RasterLayer } from "./RasterLayer.ts"
import { rasterLayerOf } from "./rasterLayerOf.ts"
import type { SpanList } from "./SpanList.ts"
import { writePixels } from "./writePixels.ts"

/**
 * Paints runs of pixels under the raster operation of the device context. They wait in the raster layer
 * where there is one and nothing below them must be read.
 */
export function paintSpansDeferred(rCtx: ReplayContext, spans: SpanList, paint: BrushPaint): void {
  const { rop2 } = rCtx.state
  const boxes = spanRects(spans).flatMap((box) => withinSurface(rCtx, box))
  const layer = rasterLayerOf(rCtx)
  // A clip is the surface's, and the layer goes through it when it is flushed.
  if (layer && !readsDestination(rop2)) {
    for (const box of boxes) paintLayer(layer, box, paint, rop2)
    return
  }
  flushRasterLayer(rCtx)
  if (paint.kind === "solid" && !readsDestination(rop2)) {
    fillBoxes(rCtx, boxes, applyRop2(rop2, paint.rgb, 0))
    return
  }
  for (const box of boxes) {
    writePixels(rCtx, box, (x, y, destination) =>
      skipped(paint, x, y) ? -1 : applyRop2(rop2, paintColorAt(paint, x, y), destination)
    )
  }
}

function withinSurface({ canvasW, canvasH }: ReplayContext, box: CanvasBox): CanvasBox[] {
  const x = Math.max(0, box.x)
  const y = Math.max(0, box.y)
  const w = Math.min(canvasW, box.x + box.w) - x
  const h = Math.min(canvasH, box.y + box.h) - y
  return w > 0 && h > 0 ? [{ x, y, w, h }] : []
}

function paintLayer(layer: RasterLayer, box: CanvasBox, paint: BrushPaint, rop2: number): void {
  for (let y = box.y; y < box.y + box.h; y++) {
    for (let x = box.x; x < box.x + box.w; x++) {
      const color = skipped(paint, x, y) ? -1 : applyRop2(rop2, paintColorAt(paint, x, y), 0)
      if (color < 0) continue
      const at = (y * layer.w + x) * 4
      writeRgb(layer.data, at, color)
    }
  }
  layer.x0 = Math.min(layer.x0, box.x)
  layer.y0 = Math.min(layer.y0, box.y)
  layer.x1 = Math.max(layer.x1, box.x + box.w)
  layer.y1 = Math.max(layer.y1, box.y + box.h)
}

function fillBoxes({ ctx }: ReplayContext, boxes: readonly CanvasBox[], color: number): void {
  if (color < 0 || boxes.length === 0) return
  ctx.fillStyle = rgbToCssHex(color)
  ctx.beginPath()
  for (const { x, y, w, h } of boxes) ctx.rect(x, y, w, h)
  ctx.fill()
}
