import type { Point } from "../geometry/Matrix.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"

/** In surface pixels. */
export interface DeviceRect {
  readonly left: number
  readonly top: number
  readonly right: number
  readonly bottom: number
}

/** Fills a rectangle in surface pixels, cut to another one where that is given. */
export function fillDeviceRect(
  ctx: DrawingSurface,
  r: DeviceRect,
  color: string,
  clip?: DeviceRect | null
): void {
  const left = Math.max(r.left, clip?.left ?? r.left)
  const top = Math.max(r.top, clip?.top ?? r.top)
  const width = Math.min(r.right, clip?.right ?? r.right) - left
  const height = Math.min(r.bottom, clip?.bottom ?? r.bottom) - top
  if (!(width > 0 && height > 0)) return
  plainly(ctx, color, () => ctx.fillRect(left, top, width, height))
}

/** Fills a polygon in surface pixels, cut to a rectangle where that is given. */
export function fillDeviceQuad(
  ctx: DrawingSurface,
  pts: readonly Point[],
  color: string,
  clip?: DeviceRect | null
): void {
  plainly(ctx, color, () => {
    if (clip) {
      ctx.beginPath()
      ctx.rect(clip.left, clip.top, clip.right - clip.left, clip.bottom - clip.top)
      ctx.clip()
    }
    ctx.beginPath()
    for (const [index, { x, y }] of pts.entries()) {
      if (index === 0) ctx.moveTo(x, y)
      else ctx.lineTo(x, y)
    }
    ctx.closePath()
    ctx.fill()
  })
}

function plainly(ctx: DrawingSurface, color: string, draw: () => void): void {
  ctx.save()
  ctx.setTransform(1, 0, 0, 1, 0, 0)
  ctx.globalAlpha = 1
  ctx.globalCompositeOperation = "source-over"
  ctx.fillStyle = color
  draw()
  ctx.restore()
}
