import type { CanvasBox } from "../pixels/canvasBoxes.ts"
import type { GdiRasterPath } from "../pixels/GdiRasterPath.ts"
import type { SpanList } from "../pixels/SpanList.ts"
import { cosmeticLine } from "./cosmeticLine.ts"

/** How many pixels a dashed pen has drawn. */
export interface StylePosition {
  pos: number
}

/**
 * Plots the lines of a path, one pixel wide, as far as they lie in the box. Pixels of dashes go to `on`, those
 * of gaps to `off`, where it is given.
 */
export function strokeCosmetic(
  { figures }: GdiRasterPath,
  box: CanvasBox,
  on: SpanList,
  off: SpanList | null = null,
  pattern: readonly number[] | null = null,
  style: StylePosition = { pos: 0 },
  resetPerFigure = true
): void {
  const period = pattern?.reduce((sum, length) => sum + length, 0) ?? 0
  const isDash = (pos: number): boolean => {
    let left = pos % period
    let index = 0
    while (left >= pattern![index]!) left -= pattern![index++]!
    return index % 2 === 0
  }
  const plot = (x: number, y: number, index: number) => {
    const spans = period > 0 && !isDash(style.pos + index) ? off : on
    spans?.add(y, x, x + 1)
  }
  for (const [number, { pts, closed }] of figures.entries()) {
    if (number > 0 && resetPerFigure) style.pos = 0
    const draw = (from: number, to: number) => {
      const [x0 = 0, y0 = 0, x1 = 0, y1 = 0] = [pts[from], pts[from + 1], pts[to], pts[to + 1]]
      style.pos += cosmeticLine(x0, y0, x1, y1, plot, box)
    }
    for (let i = 2; i < pts.length; i += 2) draw(i - 2, i)
    const last = pts.length - 2
    if (closed && last > 0 && (pts[last] !== pts[0] || pts[last + 1] !== pts[1])) draw(last, 0)
  }
}
