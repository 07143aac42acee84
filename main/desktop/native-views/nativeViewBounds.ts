import type { Rectangle } from "#desktop-shell"

/**
 * Where a view lies over its page, in whole pixels of the window. It never covers more than the page has
 * left free. Null where nothing of it could be shown as a whole.
 */
export function nativeViewBounds(
  { x, y, width, height }: Rectangle,
  zoomFactor: number
): Rectangle | null {
  const left = edgeAfter(x * zoomFactor)
  const top = edgeAfter(y * zoomFactor)
  const right = edgeBefore((x + width) * zoomFactor)
  const bottom = edgeBefore((y + height) * zoomFactor)
  const bounds = { x: left, y: top, width: right - left, height: bottom - top }
  const isPlaced = Object.values(bounds).every(Number.isFinite)
  return isPlaced && left >= 0 && top >= 0 && right > left && bottom > top ? bounds : null
}

/** A page measures 99.99999 where it means 100. */
const TOLERANCE = 0.01

const edgeAfter = (position: number): number => Math.ceil(position - TOLERANCE) + 0

const edgeBefore = (position: number): number => Math.floor(position + TOLERANCE)
