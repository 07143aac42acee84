/*
 * Builds the CSS cursor for turning an element from one of its corners. The corner's direction and
 * the element's rotation become one angle in whole degrees, for which an SVG arrow is drawn once
 * and then taken from a map shared by the whole module.
 */
import type { HandleAnchor } from "../../gestures/Gesture.ts"
import { normalizedRotation } from "../../gestures/turning.ts"

export type RotationDirection = "clockwise" | "counterclockwise"

const CURSORS = new Map<string, string>()

/** A curved arrow that fits the corner as it lies on the screen. */
export function rotationCursor(
  { horizontal, vertical }: HandleAnchor,
  rotation: number,
  direction: RotationDirection
): string {
  const facing = (Math.atan2(-vertical, horizontal) * 180) / Math.PI
  // Drawn unturned, the arc lies on the right. The bottom right corner has a facing of -45, so an
  // unrotated element gives 0 + 45 = 45 degrees clockwise. Rounding keeps the number of cached
  // cursors small.
  const turn = normalizedRotation(Math.round(rotation - facing))
  const key = `${turn}:${direction}`
  const cursor = CURSORS.get(key) ?? drawRotationCursor(turn, direction)
  CURSORS.set(key, cursor)
  return cursor
}

const ARC = "M16.95 7.05A7 7 0 0 1 16.95 16.95"
const HEAD = "M14.47 19.42L19.42 18.72L15.18 14.47Z"

const draw = (color: string, arc: number, head: number): string =>
  `<path d="${ARC}" fill="none" stroke="${color}" stroke-width="${arc}"/>` +
  `<path d="${HEAD}" fill="${color}" stroke="${color}" stroke-width="${head}"/>`

function drawRotationCursor(turn: number, direction: RotationDirection): string {
  // Flips the arrow top to bottom. The rightmost transform applies first, so the flip comes before
  // the rotation.
  const mirror = direction === "counterclockwise" ? " matrix(1 0 0 -1 0 24)" : ""
  // The white rim shows it on dark slides.
  const svg =
    `<svg xmlns="http://www.w3.org/2000/svg" width="24" height="24" viewBox="0 0 24 24" stroke-linecap="round" stroke-linejoin="round">` +
    `<g transform="rotate(${turn} 12 12)${mirror}">${draw("white", 4, 3)}${draw("black", 1.75, 1)}</g></svg>`
  return `url("data:image/svg+xml,${encodeURIComponent(svg)}") 12 12, grab`
}
