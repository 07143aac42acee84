import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { mulMatrix, type Matrix } from "../geometry/Matrix.ts"
import type { PlusRect } from "../plus/plusMatrices.ts"
import type { ConversionBudget } from "../replay/ConversionBudget.ts"
import type { ImageEffect } from "./effects/parseImageEffect.ts"
import type { ResampleSpec } from "./resampling/ResampleSpec.ts"

/** A bitmap and how it comes onto the surface. */
export interface BitmapDraw {
  readonly pixels: DecodedPicture
  readonly source: PlusRect
  readonly toDevice: Matrix
  readonly resample: ResampleSpec | undefined
}

/** What reading and writing a pixel for an effect costs beside painting it. */
const WORK = 4

/** The draw with the effect on its pixels, or null when the budget has no room for it. */
export function effectedDraw(
  { pixels, source, toDevice, resample }: BitmapDraw,
  effect: ImageEffect,
  budget: ConversionBudget
): BitmapDraw | null {
  const { width, height } = pixels
  const { margin } = effect
  if (!budget.takePixels((width + 2 * margin) * (height + 2 * margin) * WORK)) return null
  const region = {
    left: within(Math.floor(source.x), width),
    top: within(Math.floor(source.y), height),
    right: within(Math.ceil(source.x + source.w), width),
    bottom: within(Math.ceil(source.y + source.h), height)
  }
  if (region.right <= region.left || region.bottom <= region.top) return null
  const isWhole = region.right - region.left === width && region.bottom - region.top === height
  const grown = { ...source, w: source.w + 2 * margin, h: source.h + 2 * margin }
  // The margin moves the first pixel of the image away from the corner.
  const placed = mulMatrix([1, 0, 0, 1, -margin, -margin], toDevice)
  return {
    pixels: effect.apply(pixels, isWhole ? null : region),
    source: grown,
    toDevice: placed,
    resample: resample && { ...resample, srcW: grown.w, srcH: grown.h, toDevice: placed }
  }
}

function within(value: number, size: number): number {
  return Math.min(size, Math.max(0, value))
}
