import { type Matrix, type Point, invertLinear } from "../geometry/Matrix.ts"
import type { GdiFigure, GdiRasterPath } from "../pixels/GdiRasterPath.ts"
import { cutDashes } from "../software-canvas/cutDashes.ts"
import { Outliner, type WidenOptions } from "./Outliner.ts"

/** What a pen covers along a path, as closed polygons to be filled by the nonzero rule. */
export function widenPath({ figures }: GdiRasterPath, opts: WidenOptions): GdiFigure[] {
  const out: number[][] = []
  const outliner = new Outliner(opts, out)
  for (const figure of figures) {
    const dashes = opts.dash
      ? cutDashes(figure, { lineDash: opts.dash, lineDashOffset: 0 })
      : [figure]
    for (const { pts, closed } of dashes) {
      const line = pointsOf(pts, closed)
      if (line.length === 1) outliner.dot(line[0]!)
      else if (closed && line.length > 2) outliner.closed(line)
      else outliner.open(line)
    }
  }
  return out.map((pts) => ({ pts, closed: true }))
}

/** The same for a round pen whose logical space the linear part of a matrix turns or slants. */
export function widenInLogicalSpace(
  { figures }: GdiRasterPath,
  opts: WidenOptions,
  m: Matrix
): GdiFigure[] {
  const back = invertLinear(m)
  if (!back) return []
  const logical = figures.map(({ pts, closed }) => ({ pts: mapLinear(pts, back), closed }))
  return widenPath({ figures: logical }, opts).map(({ pts }) => ({
    pts: mapLinear(pts, m).map(Math.round),
    closed: true
  }))
}

function mapLinear(pts: readonly number[], [a, b, c, d]: readonly number[]): number[] {
  const mapped: number[] = []
  for (let i = 0; i < pts.length; i += 2) {
    const [x, y] = [pts[i]!, pts[i + 1]!]
    mapped.push(a! * x + c! * y, b! * x + d! * y)
  }
  return mapped
}

/** Whole points, without those that repeat the one before. */
function pointsOf(pts: readonly number[], closed: boolean): Point[] {
  const points: Point[] = []
  for (let i = 0; i < pts.length; i += 2) {
    const [x, y] = [Math.round(pts[i]!), Math.round(pts[i + 1]!)]
    const last = points.at(-1)
    if (last?.x !== x || last.y !== y) points.push({ x, y })
  }
  const [first, last] = [points[0], points.at(-1)]
  if (closed && points.length > 1 && first!.x === last!.x && first!.y === last!.y) points.pop()
  return points
}
