import { parseCssColor } from "../colour/parseCssColor.ts"
import type { SurfaceGradient } from "../surface/DrawingSurface.ts"

/** Straight colour from 0 to 255, alpha from 0 to 1; null for a text that is no colour. */
export function parseColor(text: string): readonly [number, number, number, number] | null {
  const { color, opacity } = parseCssColor(text)
  const digits = /^#([0-9a-f]{6})$/.exec(color)?.[1]
  if (!digits) return null
  const rgb = Number.parseInt(digits, 16)
  return [rgb >> 16, (rgb >> 8) & 255, rgb & 255, opacity]
}

interface Stop {
  readonly offset: number
  readonly color: readonly [number, number, number, number]
}

export class SoftwareGradient implements SurfaceGradient {
  readonly kind: "linear" | "radial"
  readonly coords: readonly number[]
  readonly stops: Stop[] = []
  #sorted: readonly Stop[] | null = null

  constructor(kind: "linear" | "radial", coords: readonly number[]) {
    this.kind = kind
    this.coords = coords
  }

  addColorStop(offset: number, color: string): void {
    if (!(offset >= 0 && offset <= 1)) throw new RangeError("Gradient stop offset out of range")
    const parsed = parseColor(color)
    if (!parsed) throw new SyntaxError(`Invalid colour: ${color}`)
    this.stops.push({ offset, color: parsed })
    this.#sorted = null
  }

  /**
   * Writes the premultiplied colour at a place from 0 to 1, clear where that is no number. Where stops
   * share an offset, the last one goes on.
   */
  writeColor(t: number, out: Float64Array, at: number): void {
    this.#sorted ??= this.stops.toSorted((one, other) => one.offset - other.offset)
    const stops = this.#sorted
    if (stops.length === 0 || Number.isNaN(t)) {
      out.fill(0, at, at + 4)
      return
    }
    let lo = 0
    let hi = stops.length - 1
    if (t <= stops[0]!.offset) hi = 0
    else if (t >= stops[hi]!.offset) lo = hi
    while (hi - lo > 1) {
      const middle = (lo + hi) >> 1
      if (stops[middle]!.offset <= t) lo = middle
      else hi = middle
    }
    const from = stops[lo]!
    const to = stops[hi]!
    const f = lo === hi ? 0 : (t - from.offset) / (to.offset - from.offset)
    const alpha = from.color[3] + (to.color[3] - from.color[3]) * f
    out[at] = (from.color[0] + (to.color[0] - from.color[0]) * f) * alpha
    out[at + 1] = (from.color[1] + (to.color[1] - from.color[1]) * f) * alpha
    out[at + 2] = (from.color[2] + (to.color[2] - from.color[2]) * f) * alpha
    out[at + 3] = alpha * 255
  }
}

/** How far along the gradient a point lies, from 0 to 1; NaN where there is no colour. */
export function placeIn(gradient: SoftwareGradient): (x: number, y: number) => number {
  return gradient.kind === "linear" ? linearPlace(gradient) : radialPlace(gradient)
}

function linearPlace({ coords }: SoftwareGradient): (x: number, y: number) => number {
  const [x0 = 0, y0 = 0, x1 = 0, y1 = 0] = coords
  const [dx, dy] = [x1 - x0, y1 - y0]
  const square = dx * dx + dy * dy
  return (x, y) => (square === 0 ? Number.NaN : ((x - x0) * dx + (y - y0) * dy) / square)
}

/** The largest t whose circle, between the two of the gradient, goes through the point. */
function radialPlace({ coords }: SoftwareGradient): (x: number, y: number) => number {
  const [x0 = 0, y0 = 0, r0 = 0, x1 = 0, y1 = 0, r1 = 0] = coords
  const [dx, dy, dr] = [x1 - x0, y1 - y0, r1 - r0]
  const a = dx * dx + dy * dy - dr * dr
  const isShown = (t: number) => r0 + t * dr >= 0
  return (x, y) => {
    const [px, py] = [x - x0, y - y0]
    const b = px * dx + py * dy + r0 * dr
    const c = px * px + py * py - r0 * r0
    if (a === 0) return isShown(c / (2 * b)) ? c / (2 * b) : Number.NaN
    const root = Math.sqrt(b * b - a * c)
    const larger = Math.max((b + root) / a, (b - root) / a)
    const smaller = Math.min((b + root) / a, (b - root) / a)
    return isShown(larger) ? larger : isShown(smaller) ? smaller : Number.NaN
  }
}
