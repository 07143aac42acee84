import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { IDENTITY } from "../geometry/Matrix.ts"
import type { ConversionBudget } from "../replay/ConversionBudget.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import { pictureImage } from "../surface/pictureImage.ts"
import { resampleImage } from "./resampling/resampleImage.ts"
import type { ResampleSpec } from "./resampling/ResampleSpec.ts"

/**
 * Puts a bitmap on a surface of pixels as GDI+ scales it. False when the surface has to scale it, or when the
 * budget has no room for it.
 */
export function paintBitmapRaster(
  ctx: DrawingSurface,
  budget: ConversionBudget,
  { data, width, height }: DecodedPicture,
  spec: ResampleSpec
): boolean {
  const { width: w, height: h } = ctx.canvas
  if (!budget.takePixels(costOf(spec, width * height, w * h))) return false
  const block = resampleImage(data, width, height, spec, { w, h })
  if (!block) return false
  const image = pictureImage(ctx, {
    kind: "rgba",
    data: block.rgba,
    width: block.w,
    height: block.h
  })
  if (!image) return false
  const smoothing = ctx.imageSmoothingEnabled
  ctx.imageSmoothingEnabled = false
  ctx.setTransform(...IDENTITY)
  ctx.drawImage(image, block.x, block.y)
  ctx.imageSmoothingEnabled = smoothing
  return true
}

/** Pixels that are read and painted, at most. */
function costOf({ srcW, srcH, toDevice }: ResampleSpec, image: number, surface: number): number {
  const [a, b, c, d] = toDevice
  const area = srcW * srcH
  return Math.ceil(Math.min(area, image) + Math.min(area * Math.abs(a * d - b * c), surface))
}
