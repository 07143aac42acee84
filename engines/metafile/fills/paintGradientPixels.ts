/*
 * Computes gradient colours pixel by pixel and lays them over the surface. The rectangle and
 * triangle painters differ in their outline and in the function that gives each pixel its shares
 * of the second and third vertex. paintPatch does the rest for both: it cuts the box to the
 * surface, pays for it, fills the spans of the outline and composites the result.
 */
import type { Point } from "../geometry/Matrix.ts"
import { compositeOverlay } from "../pixels/compositeOverlay.ts"
import { fillPolygonSpans } from "../pixels/fillPolygonSpans.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { FIXED } from "../shapes/fixedBoxes.ts"
import type { Vertex } from "./gradientRecords.ts"

/** What each pixel costs. */
const MIXING = 4

/** How far a pixel lies on the way from the first vertex to the second and to the third. */
type Shares = (x: number, y: number) => readonly [second: number, third: number]

/** Sets the pixels of a rectangle whose colours change from one of its corners to the opposite one. */
export function paintRectPixels(
  rCtx: ReplayContext,
  u: Vertex,
  v: Vertex,
  vertical: boolean
): void {
  // Colours are measured from the rounded corners too, so the first pixel of a rectangle has
  // exactly the colour of its vertex.
  const [a, b] = [atWholePixel(u), atWholePixel(v)]
  // Negative when v comes first on the axis, which keeps the shares positive: (3 - 6) / -4 is
  // 0.75. A zero length leaves an empty box, so paintPatch returns before dividing by it.
  const length = vertical ? b.y - a.y : b.x - a.x
  const shares: Shares = (x, y) => [(vertical ? y - a.y : x - a.x) / length, 0]
  paintPatch(rCtx, [a, { x: b.x, y: a.y }, b, { x: a.x, y: b.y }], [u, v, v], shares)
}

export function paintTrianglePixels(rCtx: ReplayContext, a: Vertex, b: Vertex, c: Vertex): void {
  const area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y)
  const shares: Shares = (x, y) => [
    ((x - a.x) * (c.y - a.y) - (c.x - a.x) * (y - a.y)) / area,
    ((b.x - a.x) * (y - a.y) - (x - a.x) * (b.y - a.y)) / area
  ]
  paintPatch(rCtx, [a, b, c], [a, b, c], shares)
}

function atWholePixel({ x, y }: Point): Point {
  return { x: Math.round(x), y: Math.round(y) }
}

function paintPatch(
  { ctx, canvasW, canvasH, budget }: ReplayContext,
  corners: readonly Point[],
  [a, b, c]: readonly [Vertex, Vertex, Vertex],
  shares: Shares
): void {
  // Rounding up both ends keeps whole coordinates from the lower end up to, but without, the
  // upper: 2.3 to 5.2 gives columns 3, 4 and 5.
  const xs = corners.map(({ x }) => Math.ceil(x))
  const ys = corners.map(({ y }) => Math.ceil(y))
  const [left, top] = [Math.max(0, Math.min(...xs)), Math.max(0, Math.min(...ys))]
  const w = Math.min(canvasW, Math.max(...xs)) - left
  const h = Math.min(canvasH, Math.max(...ys)) - top
  if (!(w > 0 && h > 0) || !budget.takePixels(w * h * MIXING)) return
  const box = { x: left, y: top, w, h }
  const pts = corners.flatMap(({ x, y }) => [Math.round(x * FIXED), Math.round(y * FIXED)])
  // Starts fully transparent, so pixels of the box outside the outline keep alpha 0.
  const pixels = new Uint8ClampedArray(w * h * 4)
  fillPolygonSpans([{ pts, closed: true }], "nonzero", box, budget).forEach((y, from, to) => {
    for (let x = from; x < to; x++) {
      const [second, third] = shares(x, y)
      const at = ((y - top) * w + x - left) * 4
      for (const i of [0, 1, 2] as const) {
        pixels[at + i] = a.rgb[i] + (b.rgb[i] - a.rgb[i]) * second + (c.rgb[i] - a.rgb[i]) * third
      }
      pixels[at + 3] = 255
    }
  })
  compositeOverlay(ctx, box, pixels)
}
