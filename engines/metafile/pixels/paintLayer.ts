/*
 * Writes brush paint into the raster layer and records the touched tiles and box, by which a flush
 * later finds the pixels. Solid paint is worked out once and copied along the rows, while tiles
 * are worked out pixel by pixel. Boxes must already lie within the layer, as nothing here cuts
 * them.
 */
import { writeRgb } from "../colour/writeRgb.ts"
import { LAYER_TILE, type RasterLayer } from "../replay/RasterLayer.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { applyRop2 } from "./applyRop2.ts"
import { paintColorAt, skipped, type BrushPaint } from "./BrushPaint.ts"
import type { CanvasBox } from "./canvasBoxes.ts"

/** What a pixel costs that is only filled, and what each row costs besides. */
const FILLED = 1 / 100
const ROW = 3

/** Paints a box of the raster layer under a raster operation that does not read what is below. */
export function paintLayer(
  { state, budget }: ReplayContext,
  layer: RasterLayer,
  box: CanvasBox,
  paint: BrushPaint
): void {
  const { rop2 } = state
  const { x, y, w, h } = box
  const isSolid = paint.kind === "solid"
  // For 100 by 10 pixels, solid paint costs 10 * (3 + 1) = 40 and a tile 10 * (3 + 100) = 1030.
  if (!budget.takePixels(h * (ROW + w * (isSolid ? FILLED : 1)))) return
  if (isSolid) {
    // The 0 stands in for the destination, which has no influence on the operations allowed here.
    const color = applyRop2(rop2, paint.rgb, 0)
    if (color < 0) return
    const first = y * layer.w + x
    writeRgb(layer.data, first * 4, color)
    // The pixel just written as bytes is read back as one word, so the fill needs no knowledge of
    // byte order.
    const word = layer.words[first]!
    for (let row = first; row < first + h * layer.w; row += layer.w) {
      layer.words.fill(word, row, row + w)
    }
  } else {
    for (let row = y; row < y + h; row++) {
      for (let column = x; column < x + w; column++) {
        if (skipped(paint, column, row)) continue
        const color = applyRop2(rop2, paintColorAt(paint, column, row), 0)
        if (color >= 0) writeRgb(layer.data, (row * layer.w + column) * 4, color)
      }
    }
  }
  markChanged(layer, box)
}

function markChanged(layer: RasterLayer, { x, y, w, h }: CanvasBox): void {
  const across = Math.ceil(layer.w / LAYER_TILE)
  // Rounding outwards flags tiles that the box only partly covers.
  const [left, right] = [Math.floor(x / LAYER_TILE), Math.ceil((x + w) / LAYER_TILE)]
  for (let row = Math.floor(y / LAYER_TILE); row * LAYER_TILE < y + h; row++) {
    layer.tiles.fill(1, row * across + left, row * across + right)
  }
  layer.x0 = Math.min(layer.x0, x)
  layer.y0 = Math.min(layer.y0, y)
  layer.x1 = Math.max(layer.x1, x + w)
  layer.y1 = Math.max(layer.y1, y + h)
}
