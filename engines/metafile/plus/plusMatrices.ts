import { IDENTITY, mulMatrix, type Matrix } from "../geometry/Matrix.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"

const PIXELS_PER_INCH = 96

const perUnit: Partial<Record<number, number>> = {
  3: PIXELS_PER_INCH / 72,
  4: PIXELS_PER_INCH,
  5: PIXELS_PER_INCH / 300,
  6: PIXELS_PER_INCH / 25.4
}

/** Device pixels a page unit: points, inches, documents and millimetres; all others are pixels. */
export function getPageUnitMultiplier(pageUnit: number, pageScale: number): number {
  return (perUnit[pageUnit] ?? 1) * pageScale
}

/** From EMF+ world units to the picture's device pixels. */
export function plusPageToDeviceMatrix({
  worldTransform,
  pageUnit,
  pageScale,
  ext
}: ReplayContext): Matrix {
  if (ext?.tsDevice) return ext.tsDevice
  const k = getPageUnitMultiplier(pageUnit, pageScale)
  const page = mulMatrix(worldTransform, [k, 0, 0, k, 0, 0])
  return ext?.containerTransform ? mulMatrix(page, ext.containerTransform) : page
}

/** From the picture's device pixels to surface pixels. */
export function plusDeviceToCanvas({ bounds, sx, sy, baseTransform }: ReplayContext): Matrix {
  const placed: Matrix = [sx, 0, 0, sy, -bounds.left * sx, -bounds.top * sy]
  return baseTransform ? mulMatrix(placed, baseTransform) : placed
}

/** From EMF+ world units to surface pixels. */
export function plusWorldMatrix(rCtx: ReplayContext): Matrix {
  return mulMatrix(plusPageToDeviceMatrix(rCtx), plusDeviceToCanvas(rCtx))
}

export interface PlusRect {
  readonly x: number
  readonly y: number
  readonly w: number
  readonly h: number
}

/** Maps a container's source rectangle to its destination, or null when one of them is degenerate. */
export function containerRectTransform(dst: PlusRect, src: PlusRect, unit: number): Matrix | null {
  const k = getPageUnitMultiplier(unit, 1)
  const a = dst.w / (src.w * k)
  const d = dst.h / (src.h * k)
  const matrix: Matrix = [a, 0, 0, d, dst.x - src.x * k * a, dst.y - src.y * k * d]
  return matrix.every((value) => Number.isFinite(value)) && src.w !== 0 && src.h !== 0
    ? matrix
    : null
}

/** Draws in world units; the surface is back in pixels afterwards. */
export function inPlusWorld(rCtx: ReplayContext, draw: () => void): void {
  const { ctx } = rCtx
  ctx.setTransform(...plusWorldMatrix(rCtx))
  draw()
  ctx.setTransform(...IDENTITY)
}
