/*
 * Draws a line together with its heads. The markers are made first, because their attributes go
 * into the line's markup and their insets decide where a straight line begins and ends.
 */
import type { RendererOutline } from "../../model/RendererPaint.ts"
import type { RendererGeometry } from "../../model/RendererSlide.ts"
import { renderGeometry } from "../../shapes/renderGeometry.ts"
import { type MarkerResult, renderMarkers } from "./renderMarkers.ts"

/** Without an outline the line has no ends. */
export function renderLine(
  geometry: RendererGeometry,
  width: number,
  height: number,
  outline: RendererOutline | null,
  isStraight: boolean
): { readonly markup: string; readonly markers: MarkerResult } {
  // Only a straight line is shortened here. Other geometry keeps its full path, and its heads are
  // set to cover the blunt ends.
  const markers = renderMarkers(outline, isStraight)
  const markup = isStraight
    ? renderStraightLine(width, height, markers, markers.attributes)
    : renderGeometry(geometry, width, height, markers.attributes)
  return { markup, markers }
}

/** The diagonal of the box, shortened under its heads. */
export function renderStraightLine(
  width: number,
  height: number,
  { startInset, endInset }: Pick<MarkerResult, "startInset" | "endInset">,
  markerAttributes: string
): string {
  const length = Math.hypot(width, height)
  // Insets become shares of the diagonal: for 30 by 40 its length is 50, so an inset of 5 starts
  // the line at (3, 4). A line without length would divide by zero.
  const start = length === 0 ? 0 : startInset / length
  const end = length === 0 ? 1 : 1 - endInset / length
  const ends = [
    `x1="${width * start}"`,
    `y1="${height * start}"`,
    `x2="${width * end}"`,
    `y2="${height * end}"`
  ]
  return `<line ${ends.join(" ")}${markerAttributes && ` ${markerAttributes}`}/>`
}
