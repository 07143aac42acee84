/*
 * Creates a replay's pixel layer on first request and keeps it on the context, so that all callers
 * draw into the same buffers.
 */
import { LAYER_TILE, type RasterLayer } from "../replay/RasterLayer.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { isSvg } from "../surface/isSvg.ts"

const MAX_LAYER_PIXELS = 1 << 25

/** The layer of a replay that draws GDI's own pixels, or null where there is none. */
export function rasterLayerOf(rCtx: ReplayContext): RasterLayer | null {
  // Undefined means not tried yet, while null records that there is no layer, so a refusal isn't
  // worked out again.
  if (rCtx.rasterLayer === undefined) rCtx.rasterLayer = createLayer(rCtx)
  return rCtx.rasterLayer
}

function createLayer({ ctx, gdiAntialias, canvasW, canvasH }: ReplayContext): RasterLayer | null {
  const pixels = canvasW * canvasH
  // The negated range also turns away a NaN size, which a plain comparison would let through.
  if (gdiAntialias !== false || isSvg(ctx) || !(pixels > 0 && pixels <= MAX_LAYER_PIXELS))
    return null
  const data = new Uint8ClampedArray(pixels * 4)
  return {
    w: canvasW,
    h: canvasH,
    data,
    words: new Uint32Array(data.buffer),
    tiles: new Uint8Array(Math.ceil(canvasW / LAYER_TILE) * Math.ceil(canvasH / LAYER_TILE)),
    x0: canvasW,
    y0: canvasH,
    x1: 0,
    y1: 0
  }
}
