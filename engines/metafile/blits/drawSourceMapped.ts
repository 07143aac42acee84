import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { compositeOverlay } from "../pixels/compositeOverlay.ts"
import { isIdentityColorAdjustment } from "../replay/ColorAdjustment.ts"
import { gdiDeviceMatrix } from "../replay/mapping.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { drawPicture } from "../software-canvas/drawPicture.ts"
import { isSvg } from "../surface/isSvg.ts"
import { placementOf } from "./axisMap.ts"
import { colorAdjustRgb } from "./color-adjustment/colorAdjustRgb.ts"
import type { BlitRequest } from "./executeBlit.ts"
import { LONGEST_AXIS, STRETCH, stretchBitmap } from "./stretching/stretchBitmap.ts"

/** What a pixel costs that is put together from others. */
const STRETCH_COST = 4

/** Whether bitmaps show the very pixels that GDI sets, instead of being scaled smoothly. */
export function setsOwnPixels({ ctx, gdiAntialias }: ReplayContext): boolean {
  return gdiAntialias === false && !isSvg(ctx)
}

/** Draws the source rectangle into the destination, mirrored and turned as the mapping has it. */
export function drawSourceMapped(
  rCtx: ReplayContext,
  { dest, source }: Pick<BlitRequest, "dest" | "source">,
  picture: DecodedPicture,
  mode = rCtx.state.stretchBltMode
): void {
  const { ctx, budget } = rCtx
  const shown = mode === STRETCH.halftone ? adjusted(rCtx, picture) : picture
  const place = setsOwnPixels(rCtx) ? placementOf(rCtx, dest, source) : null
  if (place && Math.max(place.width, place.height) < LONGEST_AXIS) {
    const { box } = place
    const size = Math.max(box.w * box.h, Math.abs(source.w * source.h))
    if (!budget.takePixels(size * STRETCH_COST)) return
    compositeOverlay(ctx, box, stretchBitmap(shown, source, place, mode))
    return
  }
  const m = gdiDeviceMatrix(rCtx)
  // In the pixels of the picture's own device: a larger surface should not show them as squares.
  const isEnlarged = Math.abs((dest.w * m[0]) / rCtx.sx) > Math.abs(source.w) + 0.5
  ctx.imageSmoothingEnabled = mode === STRETCH.halftone || !isEnlarged
  ctx.setTransform(...m)
  drawPicture(ctx, shown, dest, source)
  ctx.setTransform(1, 0, 0, 1, 0, 0)
}

function adjusted({ state, budget }: ReplayContext, picture: DecodedPicture): DecodedPicture {
  const { colorAdjustment } = state
  if (!colorAdjustment || isIdentityColorAdjustment(colorAdjustment)) return picture
  const { width, height } = picture
  if (!budget.takePixels(width * height * STRETCH_COST)) return picture
  const data = picture.data.slice()
  const rgbs = new Uint8Array(width * height * 3)
  for (let i = 0; i < width * height; i++) rgbs.set(data.subarray(i * 4, i * 4 + 3), i * 3)
  colorAdjustRgb(rgbs, colorAdjustment)
  for (let i = 0; i < width * height; i++) data.set(rgbs.subarray(i * 3, i * 3 + 3), i * 4)
  return { ...picture, data }
}
