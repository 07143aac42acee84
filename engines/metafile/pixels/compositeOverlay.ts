import { drawPicture } from "../software-canvas/drawPicture.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import type { CanvasBox } from "./canvasBoxes.ts"

/** Draws a block of straight-alpha pixels over the surface, within its clip. */
export function compositeOverlay(
  ctx: DrawingSurface,
  box: CanvasBox,
  pixels: Uint8ClampedArray,
  operation = "source-over"
): void {
  ctx.save()
  ctx.setTransform(1, 0, 0, 1, 0, 0)
  ctx.globalAlpha = 1
  ctx.globalCompositeOperation = operation
  ctx.imageSmoothingEnabled = false
  drawPicture(ctx, { kind: "rgba", data: pixels, width: box.w, height: box.h }, box)
  ctx.restore()
}
