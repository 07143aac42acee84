import { flattenBezier } from "../geometry/flattenBezier.ts"
import type { FigureTarget } from "../geometry/PathTarget.ts"
import type { GdiFigure, GdiRasterPath } from "../pixels/GdiRasterPath.ts"

/** Half a pixel: so far GDI's straight pieces may stray from a curve. */
const TOLERANCE = 8
/** Far beyond any surface, pieces get longer, so that their number stays small. */
const FAR = 1 << 16

/** Collects figures in sixteenths of a pixel, with the straight pieces that GDI makes of curves. */
export class RasterPathBuilder implements FigureTarget {
  readonly path: GdiRasterPath = { figures: [] }
  #figure: GdiFigure | null = null

  moveTo(x: number, y: number): void {
    this.#figure = { pts: [x, y], closed: false }
    this.path.figures.push(this.#figure)
  }

  lineTo(x: number, y: number): void {
    this.#open(x, y).push(x, y)
  }

  bezierCurveTo(ax: number, ay: number, bx: number, by: number, x: number, y: number): void {
    const pts = this.#open(ax, ay)
    const start = pts.length
    const [x0, y0] = [pts[start - 2]!, pts[start - 1]!]
    const reach = Math.max(...[x0, y0, ax, ay, bx, by, x, y].map(Math.abs))
    const tolerance = TOLERANCE * Math.max(1, reach / FAR)
    flattenBezier(x0, y0, ax, ay, bx, by, x, y, pts, tolerance)
    for (let i = start; i < pts.length; i++) pts[i] = Math.round(pts[i]!)
  }

  closePath(): void {
    if (this.#figure) this.#figure.closed = true
  }

  /** After a closed figure, the next one begins where that one did. */
  #open(x: number, y: number): number[] {
    if (this.#figure?.closed) this.moveTo(this.#figure.pts[0]!, this.#figure.pts[1]!)
    if (!this.#figure) this.moveTo(x, y)
    return this.#figure!.pts
  }
}
