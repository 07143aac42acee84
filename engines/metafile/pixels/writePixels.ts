import { writeRgb } from "../colour/writeRgb.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { canReadBack } from "../surface/canReadBack.ts"
import { isSvg } from "../surface/isSvg.ts"
import type { CanvasBox } from "./canvasBoxes.ts"
import { compositeOverlay } from "./compositeOverlay.ts"

/** The new 0xRRGGBB colour of a surface pixel from its old one; a negative one leaves it. */
export type PixelOperation = (x: number, y: number, destination: number) => number

/** What each pixel costs. An SVG can't be drawn in parts: it gets one picture of all. */
const COST = 4
const SVG_COST = 6
/** So many pixels are taken at once, since memory for all of a large surface would cost more than the work. */
const STRIP = 1 << 16
const WHITE = 0xffffff

/**
 * Sets every pixel of a box; those that the operation leaves keep what the surface shows. Bare surface is
 * paper, so it counts as white. Where the surface cannot be read, the destination counts as black.
 */
export function writePixels(rCtx: ReplayContext, box: CanvasBox, op: PixelOperation): void {
  const isWhole = isSvg(rCtx.ctx)
  const rows = isWhole ? box.h : Math.max(1, Math.floor(STRIP / box.w))
  const bottom = box.y + box.h
  for (let y = box.y; y < bottom; y += rows) {
    const strip = { ...box, y, h: Math.min(rows, bottom - y) }
    const pixels = mixPixels(rCtx, strip, op)
    if (!pixels) return
    compositeOverlay(rCtx.ctx, strip, pixels)
  }
}

/** What `writePixels` would draw over a box, or null where that costs too much. */
export function mixPixels(
  { ctx, budget }: ReplayContext,
  box: CanvasBox,
  op: PixelOperation
): Uint8ClampedArray | null {
  if (!budget.takePixels(box.w * box.h * (isSvg(ctx) ? SVG_COST : COST))) return null
  const before = canReadBack(ctx) ? ctx.getImageData(box.x, box.y, box.w, box.h).data : null
  // What stays is left clear, since a surface may be clear there, too.
  const after = new Uint8ClampedArray(box.w * box.h * 4)
  let at = 0
  for (let y = box.y; y < box.y + box.h; y++) {
    for (let x = box.x; x < box.x + box.w; x++, at += 4) {
      const destination = before ? colorOnPaper(before, at) : 0
      const color = op(x, y, destination)
      const isBare = before !== null && before[at + 3] === 0 && color === destination
      if (color >= 0 && !isBare) writeRgb(after, at, color)
    }
  }
  return after
}

/** The colour that a pixel of straight alpha shows on white. */
export function colorOnPaper(pixels: Uint8ClampedArray, at: number): number {
  const opacity = pixels[at + 3]!
  if (opacity === 0) return WHITE
  if (opacity === 255) return (pixels[at]! << 16) | (pixels[at + 1]! << 8) | pixels[at + 2]!
  const alpha = opacity / 255
  const red = Math.round(pixels[at]! * alpha + 255 * (1 - alpha))
  const green = Math.round(pixels[at + 1]! * alpha + 255 * (1 - alpha))
  const blue = Math.round(pixels[at + 2]! * alpha + 255 * (1 - alpha))
  return (red << 16) | (green << 8) | blue
}
