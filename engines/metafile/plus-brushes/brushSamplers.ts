/*
 * Turns a brush into a function that fills a block of device pixels with its colours. The choice
 * falls to hatch, texture or gradient, and whatever yields no sampler ends in the brush's plain
 * colour. World matrix, pixel offset and rendering origin are read from the replay when the
 * sampler is made, so a sampler has to be made anew once they change.
 */
import { cssHexToRgb } from "../colour/cssColors.ts"
import { parseCssColor } from "../colour/parseCssColor.ts"
import { writeRgb } from "../colour/writeRgb.ts"
import { IDENTITY, inv, mulMatrix } from "../geometry/Matrix.ts"
import type { PlusBrush, PlusGradient } from "../plus-objects/PlusBrush.ts"
import { plusDeviceToCanvas, plusWorldMatrix } from "../plus/plusMatrices.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import type { BrushSampler } from "./BrushSampler.ts"
import { hatchSampler } from "./createHatchPattern.ts"
import { pathGradientSampler } from "./pathGradient.ts"
import { pathTexture } from "./pathTexture.ts"
import { linearRampSampler } from "./rampTable.ts"
import { textureSampler } from "./textureSampler.ts"

const SOURCE_COPY = 1

/** The colours of a brush, pixel by pixel of the surface. */
export function brushSampler(
  rCtx: ReplayContext,
  { color, gradient, texture, hatch }: PlusBrush
): BrushSampler {
  const { ext } = rCtx
  // Hatches are laid out in device units, so canvas pixels are mapped back. A matrix without an
  // inverse gives null here, and the choice below moves on.
  const canvasToDevice = hatch && inv(plusDeviceToCanvas(rCtx))
  const sampler = canvasToDevice
    ? hatchSampler(hatch, ext?.renderingOrigin ?? { x: 0, y: 0 }, canvasToDevice)
    : texture
      ? textureSampler(texture, plusWorldMatrix(rCtx), hasHalfPixelOffset(rCtx))
      : gradient && gradientSampler(rCtx, gradient)
  return sampler ?? solidSampler(color)
}

/** Whether a pixel's coordinates are those of its corner; else they are those of its middle. */
export function hasHalfPixelOffset({ pixelOffsetMode }: ReplayContext): boolean {
  return pixelOffsetMode === 2 || pixelOffsetMode === 4
}

function gradientSampler(rCtx: ReplayContext, gradient: PlusGradient): BrushSampler | null {
  const { ext, budget } = rCtx
  const world = plusWorldMatrix(rCtx)
  const halfPixel = hasHalfPixelOffset(rCtx)
  if (gradient.type === "linear") {
    return linearRampSampler(gradient, world, halfPixel, ext?.compositingMode === SOURCE_COPY)
  }
  const { shape, wrapMode } = gradient
  if (!shape) return null
  if (wrapMode === "clamp") {
    // The shape's own transform applies first, then the world's.
    const toPixels = mulMatrix(shape.transform ?? IDENTITY, world)
    return pathGradientSampler(shape, toPixels, halfPixel ? 0.5 : 0, budget)
  }
  // Wrap modes other than clamp repeat the gradient, so it is first drawn as a tile and then
  // sampled like a texture.
  const texture = pathTexture(gradient, world, budget)
  return texture && textureSampler(texture, world, halfPixel)
}

function solidSampler(css: string): BrushSampler {
  const { color, opacity } = parseCssColor(css)
  const pixel = new Uint8Array(4)
  writeRgb(pixel, 0, cssHexToRgb(color))
  pixel[3] = Math.round(opacity * 255)
  return (_x, _y, w, h, out) => {
    out.set(pixel)
    // The filled part doubles with each pass: 4 bytes, then 8, then 16. For three pixels the
    // second copy would reach byte 16, but copyWithin stops at the array's end, 12. `out` must
    // hold at least one pixel, or the `set` before this throws.
    for (let done = 4; done < w * h * 4; done *= 2) out.copyWithin(done, 0, done)
  }
}
