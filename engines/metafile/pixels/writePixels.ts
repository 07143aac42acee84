import { writeRgb } from "../colour/writeRgb.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { canReadBack } from "../surface/canReadBack.ts"
import type { CanvasBox } from "./canvasBoxes.ts"
import { compositeOverlay } from "./compositeOverlay.ts"

/** The new 0xRRGGBB colour of a surface pixel from its old one; a negative one leaves it. */
export type PixelOperation = (x: number, y: number, destination: number) => number

/**
 * Sets every pixel of a box; those that the operation leaves keep what the surface shows. Bare surface is
 * paper, so it counts as white. Where the surface cannot be read, the destination counts as black.
 */
export function writePixels(rCtx: ReplayContext, box: CanvasBox, op: PixelOperation): void {
  const { ctx, budget } = rCtx
  if (!budget.takePixels(box.w * box.h)) return
  const before = canReadBack(ctx) ? ctx.getImageData(box.x, box.y, box.w, box.h).data : null
  // What stays is left clear, since a surface may be clear there, too.
  const after = new Uint8ClampedArray(box.w * box.h * 4)
  for (let i = 0, at = 0; at < after.length; i++, at += 4) {
    const destination = before ? colorOnPaper(before, at) : 0
    const color = op(box.x + (i % box.w), box.y + Math.floor(i / box.w), destination)
    const isBare = before !== null && before[at + 3] === 0 && color === destination
    if (color >= 0 && !isBare) writeRgb(after, at, color)
  }
  compositeOverlay(ctx, box, after)
}

function colorOnPaper(pixels: Uint8ClampedArray, at: number): number {
  const alpha = pixels[at + 3]! / 255
  const channel = (offset: number) => Math.round(pixels[at + offset]! * alpha + 255 * (1 - alpha))
  return (channel(0) << 16) | (channel(1) << 8) | channel(2)
}
