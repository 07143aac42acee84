import type { SpanList } from "./SpanList.ts"

/** Whole surface pixels; neither side is 0. */
export interface CanvasBox {
  readonly x: number
  readonly y: number
  readonly w: number
  readonly h: number
}

/** A rectangle of any direction as the surface pixels that it covers, or null when those are none. */
export function clampPositiveRect(
  x: number,
  y: number,
  w: number,
  h: number,
  canvasW: number,
  canvasH: number
): CanvasBox | null {
  const left = Math.round(Math.min(x, x + w))
  const top = Math.round(Math.min(y, y + h))
  const right = Math.min(left + Math.round(Math.abs(w)), Math.round(canvasW))
  const bottom = Math.min(top + Math.round(Math.abs(h)), Math.round(canvasH))
  const box = { x: Math.max(0, left), y: Math.max(0, top) }
  const size = { w: right - box.x, h: bottom - box.y }
  return size.w > 0 && size.h > 0 ? { ...box, ...size } : null
}

/** Runs as boxes: equal runs on rows that follow each other become one. */
export function spanRects(spans: SpanList): CanvasBox[] {
  const sorted: [x0: number, x1: number, y: number][] = []
  spans.forEach((y, x0, x1) => sorted.push([x0, x1, y]))
  sorted.sort((a, b) => a[0] - b[0] || a[1] - b[1] || a[2] - b[2])
  const boxes: { x: number; y: number; w: number; h: number }[] = []
  for (const [x0, x1, y] of sorted) {
    const last = boxes.at(-1)
    const continues = last && last.x === x0 && last.w === x1 - x0 && y <= last.y + last.h
    if (!continues) boxes.push({ x: x0, y, w: x1 - x0, h: 1 })
    else if (y === last.y + last.h) last.h++
  }
  return boxes
}
