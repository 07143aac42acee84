import type { FigureTarget } from "../geometry/PathTarget.ts"

/** Turns and stretches, y downward: x' = a x + c y, y' = b x + d y. */
export type TurnMatrix = readonly [a: number, b: number, c: number, d: number]

export const NO_TURN: TurnMatrix = [1, 0, 0, 1]

/** A glyph at one size, in 64ths of a pixel from its origin, y upward. */
export interface GlyphOutline {
  readonly xs: ArrayLike<number>
  readonly ys: ArrayLike<number>
  /** 0 for a point that only bends the curve between its neighbours. */
  readonly onCurve: ArrayLike<number>
  /** The last point of each contour. */
  readonly endPts: ArrayLike<number>
  readonly advance: number
  /** As the face has it, not fitted to the pixels. */
  readonly linearAdvance: number
}

/** Takes the contours of a glyph. */
interface OutlinePen {
  moveTo(x: number, y: number): void
  lineTo(x: number, y: number): void
  /** A quadratic curve. */
  conicTo(byX: number, byY: number, x: number, y: number): void
  /** The last point is the first again. */
  endContour(): void
}

/** Leads a pen along the contours, in the units of the outline. */
export function walkOutline({ xs, ys, onCurve, endPts }: GlyphOutline, pen: OutlinePen): void {
  let first = 0
  for (let contour = 0; contour < endPts.length; contour++) {
    const count = endPts[contour]! - first + 1
    const points = Array.from({ length: Math.max(0, count) }, (_, index) => ({
      x: xs[first + index]!,
      y: ys[first + index]!,
      isOn: onCurve[first + index] !== 0
    }))
    if (count >= 2) walkContour(points, pen)
    first += count
  }
}

interface ContourPoint {
  readonly x: number
  readonly y: number
  readonly isOn: boolean
}

/** Between two points that only bend it, a curve passes through their middle. */
function walkContour(points: readonly ContourPoint[], pen: OutlinePen): void {
  const start = points.findIndex((point) => point.isOn)
  const begin = start < 0 ? middle(points.at(-1)!, points[0]!) : points[start]!
  let bend: ContourPoint | null = null
  pen.moveTo(begin.x, begin.y)
  const goTo = (point: ContourPoint) => {
    if (bend) pen.conicTo(bend.x, bend.y, point.x, point.y)
    else pen.lineTo(point.x, point.y)
    bend = null
  }
  for (let i = 1; i <= points.length; i++) {
    const point = points[(start + i) % points.length]!
    if (point.isOn) goTo(point)
    else {
      if (bend) goTo(middle(bend, point))
      bend = point
    }
  }
  if (bend) goTo(begin)
  pen.endContour()
}

function middle(a: ContourPoint, b: ContourPoint): ContourPoint {
  return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2, isOn: true }
}

/** The outline leaned to the right by `slant`, then turned; without either, as it is. */
export function turnOutline<Outline extends GlyphOutline>(
  outline: Outline,
  slant: number,
  [a, b, c, d]: TurnMatrix
): Outline {
  if (slant === 0 && a === 1 && b === 0 && c === 0 && d === 1) return outline
  const { ys } = outline
  const xs = Array.from(outline.xs, (x, index) => x + slant * ys[index]!)
  return {
    ...outline,
    xs: xs.map((x, index) => a * x - c * ys[index]!),
    ys: xs.map((x, index) => d * ys[index]! - b * x)
  }
}

/** Adds the glyph to a path, its origin at (x, y). */
export function traceGlyph(
  target: FigureTarget,
  outline: GlyphOutline,
  x: number,
  y: number
): void {
  const atX = (px: number) => x + px / 64
  const atY = (py: number) => y - py / 64
  let fromX = 0
  let fromY = 0
  const reach = (px: number, py: number) => {
    fromX = px
    fromY = py
  }
  walkOutline(outline, {
    moveTo: (px, py) => {
      target.moveTo(atX(px), atY(py))
      reach(px, py)
    },
    lineTo: (px, py) => {
      target.lineTo(atX(px), atY(py))
      reach(px, py)
    },
    conicTo: (bx, by, px, py) => {
      const ax = fromX + ((bx - fromX) * 2) / 3
      const ay = fromY + ((by - fromY) * 2) / 3
      const cx = px + ((bx - px) * 2) / 3
      const cy = py + ((by - py) * 2) / 3
      target.bezierCurveTo(atX(ax), atY(ay), atX(cx), atY(cy), atX(px), atY(py))
      reach(px, py)
    },
    endContour: () => target.closePath()
  })
}
