export interface Rect {
  readonly left: number
  readonly top: number
  readonly width: number
  readonly height: number
}

/** How far the body of a turned drawing reaches past its frame, on each side. */
export interface Spill {
  readonly x: number
  readonly y: number
}

export const NO_SPILL: Spill = { x: 0, y: 0 }

/** What of a rectangle can be seen in its pane. */
export type PlacedRect<Whole extends Rect = Rect> = Whole & {
  readonly clipRect: Rect
  readonly unclippedRect: Whole
}

const limit = (value: number, least: number, most: number): number =>
  Math.max(least, Math.min(value, most))

/** Nothing for a rectangle that lies outside. */
export function clipSpreadsheetRect<Whole extends Rect>(
  rect: Whole,
  clippingRect: Rect,
  spill: Spill
): PlacedRect<Whole> | null {
  const clipRight = clippingRect.left + clippingRect.width
  const clipBottom = clippingRect.top + clippingRect.height
  const isOutside =
    rect.left + rect.width + spill.x <= clippingRect.left ||
    rect.left - spill.x >= clipRight ||
    rect.top + rect.height + spill.y <= clippingRect.top ||
    rect.top - spill.y >= clipBottom
  if (isOutside) return null
  const left = limit(rect.left, clippingRect.left, clipRight)
  const top = limit(rect.top, clippingRect.top, clipBottom)
  const right = limit(rect.left + rect.width, left, clipRight)
  const bottom = limit(rect.top + rect.height, top, clipBottom)
  return {
    ...rect,
    left,
    top,
    width: Math.max(1, right - left),
    height: Math.max(1, bottom - top),
    clipRect: clippingRect,
    unclippedRect: rect
  }
}

/** Whether a turned drawing's frame is as wide as the drawing is high: it then lies nearer to a side than upright. */
export function isQuarterTurn(degrees: number): boolean {
  const turn = ((degrees % 180) + 180) % 180
  return turn > 45 && turn < 135
}

/** Of a frame that holds a drawing turned by `degrees`. */
export function turnedSpill(
  { width, height }: Pick<Rect, "width" | "height">,
  degrees: number
): Spill {
  const [own, across] = isQuarterTurn(degrees) ? [height, width] : [width, height]
  const angle = (degrees * Math.PI) / 180
  const cosine = Math.abs(Math.cos(angle))
  const sine = Math.abs(Math.sin(angle))
  return {
    x: Math.max(0, (own * cosine + across * sine - width) / 2),
    y: Math.max(0, (own * sine + across * cosine - height) / 2)
  }
}
