/*
 * Turns metafile bytes into pixels. Embedded images are decoded first because that step must be
 * awaited, while the replay that uses them runs straight through. The raster surface is then read
 * back whole. One budget goes to the decoding, the surface and the replay, so the three share a
 * single allowance.
 */
import { ensureNodeCanvasModule } from "../host.ts"
import { preDecodeImages } from "../plus-images/preDecodeImages.ts"
import { ConversionBudget } from "../replay/ConversionBudget.ts"
import { createRasterSurface } from "../software-canvas/createRasterSurface.ts"
import type { PixelBlock } from "../surface/DrawingSurface.ts"
import { MAX_METAFILE_RECURSION, type ConversionOptions } from "./ConversionOptions.ts"
import { replayMetafile } from "./replayMetafile.ts"

/** The pixels of a picture; null when it cannot be read or there is no surface to draw on. */
export async function renderMetafile(
  bytes: Uint8Array,
  options: ConversionOptions,
  recursionDepth = 0
): Promise<PixelBlock | null> {
  await ensureNodeCanvasModule()
  if (recursionDepth > MAX_METAFILE_RECURSION) return null
  const budget = new ConversionBudget()
  const decodedImages = await preDecodeImages(bytes, budget)
  const played = replayMetafile(bytes, ({ w, h }) => createRasterSurface(w, h, budget), {
    ...options,
    budget,
    decodedImages,
    recursionDepth
  })
  // Null here means an unknown format, an EMF without usable bounds, or a surface that was not
  // made.
  if (!played) return null
  const { width, height } = played.surface.canvas
  return played.surface.getImageData(0, 0, width, height)
}
