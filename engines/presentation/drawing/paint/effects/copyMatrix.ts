/*
 * Builds the matrix that scales, skews and shifts a copy of a drawing about the point of its box
 * that the alignment names.
 */
import type { RectangleAlignment } from "../../../reading/paint/RectangleAlignment.ts"
import { emuToPixels } from "../../markup/emuToPixels.ts"
import { type Matrix, toRadians } from "../../markup/matrix.ts"
import type { Size } from "../../markup/RenderResult.ts"
import type { EffectCopy } from "../../model/RendererPaint.ts"

/** Where the copy of a drawing lies that makes its shadow or reflection. */
export function copyMatrix(
  { scaleX, scaleY, skewX, skewY }: Pick<EffectCopy, "scaleX" | "scaleY" | "skewX" | "skewY">,
  alignment: RectangleAlignment,
  distance: number,
  direction: number,
  size: Size
): Matrix {
  const length = emuToPixels(distance)
  const { x, y } = alignedPoint(alignment, size)
  const tanX = Math.tan(toRadians(skewX))
  const tanY = Math.tan(toRadians(skewY))
  const a = scaleX
  const b = tanY * scaleX
  // The skew by skewX comes first, then the scaling, then the skew by skewY, which is why d holds
  // a product of both tangents.
  const c = scaleX * tanX
  const d = scaleY + tanY * scaleX * tanX
  // The aligned point moves by the distance alone. Unskewed, with scaleY -1, alignment "b", height
  // 50 and no distance, f is 100: the bottom stays at 50 and the top lands there.
  const e = x + length * Math.cos(toRadians(direction)) - a * x - c * y
  const f = y + length * Math.sin(toRadians(direction)) - b * x - d * y
  return [a, b, c, d, e, f]
}

/** The point of a box that an alignment names. */
export function alignedPoint(
  alignment: RectangleAlignment,
  { width, height }: Size
): { readonly x: number; readonly y: number } {
  const [x, y] = anchors[alignment]
  return { x: x * width, y: y * height }
}

const anchors: Readonly<Record<RectangleAlignment, readonly [number, number]>> = {
  tl: [0, 0],
  t: [0.5, 0],
  tr: [1, 0],
  l: [0, 0.5],
  ctr: [0.5, 0.5],
  r: [1, 0.5],
  bl: [0, 1],
  b: [0.5, 1],
  br: [1, 1]
}
