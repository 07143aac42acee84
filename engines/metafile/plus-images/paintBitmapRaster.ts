import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { IDENTITY, type Matrix } from "../geometry/Matrix.ts"
import type { ConversionBudget } from "../replay/ConversionBudget.ts"
import { pictureImage } from "../software-canvas/pictureImage.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import { resampleImage } from "./resampling/resampleImage.ts"
import type { ResampleSpec } from "./resampling/ResampleSpec.ts"

/** Puts a bitmap on a surface of pixels as GDI+ scales it. False when the surface has to scale it. */
export function paintBitmapRaster(
  ctx: DrawingSurface,
  budget: ConversionBudget,
  { data, width, height }: DecodedPicture,
  spec: ResampleSpec
): boolean {
  const { width: w, height: h } = ctx.canvas
  if (!budget.takeSparePixels(costOf(spec, width * height, w * h))) return false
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

/** What weighing pixels costs beside painting them, for upright images and for turned ones. */
const UPRIGHT = 4
const TURNED = 12

function costOf({ srcW, srcH, toDevice }: ResampleSpec, image: number, surface: number): number {
  const isUpright = toDevice[1] === 0 && toDevice[2] === 0
  const pixels = paintedPixels(srcW * srcH, toDevice, image, surface)
  return pixels * (isUpright ? UPRIGHT : TURNED)
}

/** Pixels that are read and painted for a part of an image, at most. */
export function paintedPixels(
  area: number,
  [a, b, c, d]: Matrix,
  image: number,
  surface: number
): number {
  const onDevice = area * Math.abs(a * d - b * c)
  return Math.ceil(Math.min(area, image) + Math.min(onDevice || 0, surface))
}
