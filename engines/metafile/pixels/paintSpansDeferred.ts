import { rgbToCssHex } from "../colour/cssColors.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { applyRop2, readsDestination } from "./applyRop2.ts"
import { paintColorAt, skipped, type BrushPaint } from "./BrushPaint.ts"
import { spanRects, type CanvasBox } from "./canvasBoxes.ts"
import { compositeOverlay } from "./compositeOverlay.ts"
import { flushRasterLayer } from "./flushRasterLayer.ts"
import { paintLayer } from "./paintLayer.ts"
import { rasterLayerOf } from "./rasterLayerOf.ts"
import type { SpanList } from "./SpanList.ts"
import { mixPixels } from "./writePixels.ts"

/** What each run costs before it is painted, in pixels. */
const SPAN = 64

/**
 * Paints runs of pixels under the raster operation of the device context. They wait in the raster layer
 * where there is one and nothing below them must be read.
 */
export function paintSpansDeferred(rCtx: ReplayContext, spans: SpanList, paint: BrushPaint): void {
  const { rop2 } = rCtx.state
  if (!rCtx.budget.takePixels(spans.length * SPAN)) return
  const boxes = spanRects(spans).flatMap((box) => withinSurface(rCtx, box))
  const layer = rasterLayerOf(rCtx)
  // A clip is the surface's, and the layer goes through it when it is flushed.
  if (layer && !readsDestination(rop2)) {
    for (const box of boxes) paintLayer(rCtx, layer, box, paint)
    return
  }
  flushRasterLayer(rCtx)
  if (paint.kind === "solid" && !readsDestination(rop2)) {
    fillBoxes(rCtx, boxes, applyRop2(rop2, paint.rgb, 0))
    return
  }
  // Looking at a surface that was drawn on copies all of it, so every tile is read before the first is drawn.
  const tiles = Array.from(byTile(boxes), (parts) => {
    const whole = boundsOf(parts)
    const covered = new Uint8Array(whole.w * whole.h)
    for (const { x, y, w, h } of parts) {
      for (let row = y - whole.y; row < y - whole.y + h; row++) {
        covered.fill(1, row * whole.w + x - whole.x, row * whole.w + x - whole.x + w)
      }
    }
    const pixels = mixPixels(rCtx, whole, (x, y, destination) =>
      covered[(y - whole.y) * whole.w + x - whole.x] === 0 || skipped(paint, x, y)
        ? -1
        : applyRop2(rop2, paintColorAt(paint, x, y), destination)
    )
    return { whole, pixels }
  })
  for (const { whole, pixels } of tiles) if (pixels) compositeOverlay(rCtx.ctx, whole, pixels)
}

/** Reading a surface has its price each time, so neighbours are read together. */
const TILE = 128

function byTile(boxes: readonly CanvasBox[]): Iterable<readonly CanvasBox[]> {
  const tiles = new Map<string, CanvasBox[]>()
  for (const box of boxes) {
    for (let top = box.y - (box.y % TILE); top < box.y + box.h; top += TILE) {
      for (let left = box.x - (box.x % TILE); left < box.x + box.w; left += TILE) {
        const x = Math.max(left, box.x)
        const y = Math.max(top, box.y)
        const w = Math.min(left + TILE, box.x + box.w) - x
        const h = Math.min(top + TILE, box.y + box.h) - y
        const key = `${left},${top}`
        const parts = tiles.get(key)
        if (parts) parts.push({ x, y, w, h })
        else tiles.set(key, [{ x, y, w, h }])
      }
    }
  }
  return tiles.values()
}

function boundsOf(boxes: readonly CanvasBox[]): CanvasBox {
  let [x0, y0, x1, y1] = [Infinity, Infinity, 0, 0]
  for (const { x, y, w, h } of boxes) {
    x0 = Math.min(x0, x)
    y0 = Math.min(y0, y)
    x1 = Math.max(x1, x + w)
    y1 = Math.max(y1, y + h)
  }
  return { x: x0, y: y0, w: x1 - x0, h: y1 - y0 }
}

function withinSurface({ canvasW, canvasH }: ReplayContext, box: CanvasBox): CanvasBox[] {
  const x = Math.max(0, box.x)
  const y = Math.max(0, box.y)
  const w = Math.min(canvasW, box.x + box.w) - x
  const h = Math.min(canvasH, box.y + box.h) - y
  return w > 0 && h > 0 ? [{ x, y, w, h }] : []
}

function fillBoxes({ ctx }: ReplayContext, boxes: readonly CanvasBox[], color: number): void {
  if (color < 0 || boxes.length === 0) return
  ctx.fillStyle = rgbToCssHex(color)
  ctx.beginPath()
  for (const { x, y, w, h } of boxes) ctx.rect(x, y, w, h)
  ctx.fill()
}
