/*
 * Sorts a copy of the displays by the area they share with the place, then by the gap to it where
 * areas are equal, as when none is touched. Without displays the result is undefined.
 */
import type { Display, Point, Rectangle } from "../interface/geometry.ts"

/** The display that shows most of a rectangle, or else the closest one. */
export function nearestDisplay(
  displays: readonly Display[],
  place: Point | Rectangle
): Display | undefined {
  // A point gets a size of one by one, or it would have no area to share.
  const wanted = { width: 1, height: 1, ...place }
  return displays.toSorted(
    (a, b) =>
      overlap(wanted, b.bounds) - overlap(wanted, a.bounds) ||
      distance(wanted, a.bounds) - distance(wanted, b.bounds)
  )[0]
}

function overlap(a: Rectangle, b: Rectangle): number {
  const width = Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x)
  const height = Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y)
  // Each side is cut off at zero first, since two negative ones would multiply to a positive area.
  return Math.max(0, width) * Math.max(0, height)
}

function distance(a: Rectangle, b: Rectangle): number {
  const across = Math.max(b.x - (a.x + a.width), a.x - (b.x + b.width), 0)
  const down = Math.max(b.y - (a.y + a.height), a.y - (b.y + b.height), 0)
  return Math.hypot(across, down)
}
