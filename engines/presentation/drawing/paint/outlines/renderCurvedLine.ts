/*
 * Draws a connector as one path of cubic curves and gives its heads their angle and place. The
 * heads are placed on the full curves first, and only then are the ends of a copy cut back,
 * because the tips have to stay at the connector's true ends. Work at the start is done on a
 * reversed curve, so the helpers deal only with a curve's end.
 */
import type { Point } from "../../../reading/geometry/ellipsePoint.ts"
import type { RendererOutline } from "../../model/RendererPaint.ts"
import {
  type CubicCurve,
  paramAtDistanceFromEnd,
  pointOnCurve
} from "../../shapes/paths/paramAtDistanceFromEnd.ts"
import { arrowheadSizes, type LineEndSize } from "./arrowheadSizes.ts"
import { type HeadPlacement, type MarkerResult, renderMarkers } from "./renderMarkers.ts"

/** A bent or curved connector, shortened under its heads. Curves run from the line's start to its end. */
export function renderCurvedLine(
  curves: readonly CubicCurve[],
  outline: RendererOutline | null
): { readonly markup: string; readonly markers: MarkerResult } {
  const { head, tail } = arrowheadSizes(outline)
  // There must be at least one curve. With a single one, first and last are the same.
  const first = curves[0]!
  const last = curves.at(-1)!
  const markers = renderMarkers(outline, true, {
    ...(head && { start: placeCurveHead(reverseCurve(first), head, true) }),
    ...(tail && { end: placeCurveHead(last, tail, false) })
  })
  const drawn = [...curves]
  if (tail) drawn[drawn.length - 1] = trimEnd(drawn.at(-1)!, tail.inset)
  // Reads the curve from the copy, so that a connector of one curve keeps the cut already made at
  // its tail.
  if (head) drawn[0] = reverseCurve(trimEnd(reverseCurve(drawn[0]!), head.inset))
  const attributes = markers.attributes && ` ${markers.attributes}`
  return { markup: `<path d="${writeCurves(drawn)}"${attributes}/>`, markers }
}

/** A head lies on the chord over its own length, not on the curve's last direction. The tip is the curve's end. */
export function placeCurveHead(
  curve: CubicCurve,
  { length, inset }: LineEndSize,
  isStart: boolean
): HeadPlacement {
  const tip = curve.to
  const back = pointOnCurve(curve, paramAtDistanceFromEnd(curve, length))
  const lineEnd = pointOnCurve(curve, paramAtDistanceFromEnd(curve, inset))
  // The marker at the start is turned by 180 degrees when written, so its angle runs from the tip
  // back into the line.
  const angle = isStart
    ? Math.atan2(back.y - tip.y, back.x - tip.x)
    : Math.atan2(tip.y - back.y, tip.x - back.x)
  const dx = lineEnd.x - tip.x
  const dy = lineEnd.y - tip.y
  // The offset is turned into the marker's own axes. With the tip at (0, 50), the line's end at
  // (0, 40) and an angle of 90 degrees, it becomes (-10, 0).
  return {
    orient: (angle * 180) / Math.PI,
    offset: {
      x: dx * Math.cos(angle) + dy * Math.sin(angle),
      y: dy * Math.cos(angle) - dx * Math.sin(angle)
    }
  }
}

function reverseCurve({ from, control1, control2, to }: CubicCurve): CubicCurve {
  return { from: to, control1: control2, control2: control1, to: from }
}

/** The curve up to where its end is `distance` away. */
function trimEnd(curve: CubicCurve, distance: number): CubicCurve {
  // A head without an inset, such as a diamond, leaves the curve whole.
  if (distance <= 0) return curve
  const t = paramAtDistanceFromEnd(curve, distance)
  const { from, control1, control2, to } = curve
  // De Casteljau's construction: the first points of each round of blending are the controls of
  // the part before t, and the last blend is its new end.
  const a = between(from, control1, t)
  const b = between(control1, control2, t)
  const c = between(control2, to, t)
  const ab = between(a, b, t)
  const bc = between(b, c, t)
  return { from, control1: a, control2: ab, to: between(ab, bc, t) }
}

function between(a: Point, b: Point, t: number): Point {
  return { x: a.x + (b.x - a.x) * t, y: a.y + (b.y - a.y) * t }
}

function writeCurves(curves: readonly CubicCurve[]): string {
  // Each curve starts where the one before it ended, so only the first start is written.
  const { from } = curves[0]!
  const parts = curves.map(({ control1, control2, to }) =>
    ["C", control1.x, control1.y, control2.x, control2.y, to.x, to.y].join(" ")
  )
  return [`M ${from.x} ${from.y}`, ...parts].join(" ")
}
