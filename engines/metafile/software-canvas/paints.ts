import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { parseCssColor } from "../colour/parseCssColor.ts"
import { IDENTITY, inv, mulMatrix, type Matrix } from "../geometry/Matrix.ts"
import type {
  PatternRepetition,
  PatternTransform,
  SurfaceGradient,
  SurfacePaint,
  SurfacePattern
} from "../surface/DrawingSurface.ts"
import { createSampler } from "./createSampler.ts"

/** Red, green and blue times alpha, from 0 to 255, and alpha times 255. */
export type Premultiplied = [r: number, g: number, b: number, a: number]

export type Shader =
  | { readonly solid: Readonly<Premultiplied> }
  /** Writes the colour at a device pixel, or answers false where there is none. */
  | { readonly shade: (x: number, y: number, out: Premultiplied) => boolean }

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

  /** The colour at a place from 0 to 1. Where stops share an offset, the last one goes on. */
  colorAt(t: number, out: Premultiplied): boolean {
    this.#sorted ??= this.stops.toSorted((one, other) => one.offset - other.offset)
    const stops = this.#sorted
    const first = stops[0]
    const last = stops.at(-1)
    if (!first || !last) return false
    let lo = 0
    let hi = stops.length - 1
    while (hi - lo > 1) {
      const middle = (lo + hi) >> 1
      if (stops[middle]!.offset <= t) lo = middle
      else hi = middle
    }
    const [from, to] =
      t <= first.offset
        ? [first, first]
        : t >= last.offset
          ? [last, last]
          : [stops[lo]!, stops[hi]!]
    const f = from === to ? 0 : (t - from.offset) / (to.offset - from.offset)
    const mix = (channel: 0 | 1 | 2 | 3) =>
      from.color[channel] + (to.color[channel] - from.color[channel]) * f
    const alpha = mix(3)
    out[0] = mix(0) * alpha
    out[1] = mix(1) * alpha
    out[2] = mix(2) * alpha
    out[3] = alpha * 255
    return true
  }
}

export class SoftwarePattern implements SurfacePattern {
  readonly picture: DecodedPicture
  readonly repetition: PatternRepetition
  matrix: Matrix = IDENTITY

  constructor(picture: DecodedPicture, repetition: PatternRepetition) {
    // Later changes of a canvas don't reach the pattern.
    this.picture = { ...picture, data: picture.data.slice() }
    this.repetition = ["repeat-x", "repeat-y", "no-repeat"].includes(repetition)
      ? repetition
      : "repeat"
  }

  setTransform({ a = 1, b = 0, c = 0, d = 1, e = 0, f = 0 }: PatternTransform): void {
    const matrix: Matrix = [a, b, c, d, e, f]
    if (matrix.every((value) => Number.isFinite(value))) this.matrix = matrix
  }
}

/** The source of colours for a fill under a transform; null when it would paint nothing. */
export function makeShader(
  style: SurfacePaint,
  fillTransform: Matrix,
  smoothing: boolean
): Shader | null {
  if (typeof style === "string") {
    const color = parseColor(style)
    if (!color) return null
    const [r, g, b, a] = color
    return { solid: [r * a, g * a, b * a, a * 255] }
  }
  if (style instanceof SoftwareGradient) return gradientShader(style, fillTransform)
  if (!(style instanceof SoftwarePattern)) return null
  const { picture, repetition, matrix } = style
  const wrapX = repetition === "repeat" || repetition === "repeat-x"
  const wrapY = repetition === "repeat" || repetition === "repeat-y"
  return imageShader(picture, mulMatrix(matrix, fillTransform), smoothing, wrapX, wrapY)
}

/** A picture as a paint; `toDevice` maps its pixels to those of the device. */
export function imageShader(
  picture: DecodedPicture,
  toDevice: Matrix,
  smoothing: boolean,
  wrapX = false,
  wrapY = false
): Shader | null {
  const back = inv(toDevice)
  if (!back) return null
  const sample = createSampler(picture, smoothing, wrapX, wrapY, toDevice)
  const [a, b, c, d, e, f] = back
  return {
    shade: (x, y, out) =>
      sample(a * (x + 0.5) + c * (y + 0.5) + e, b * (x + 0.5) + d * (y + 0.5) + f, out)
  }
}

function gradientShader(gradient: SoftwareGradient, toDevice: Matrix): Shader | null {
  const back = inv(toDevice)
  if (!back) return null
  const [a, b, c, d, e, f] = back
  const place = gradient.kind === "linear" ? linearPlace(gradient) : radialPlace(gradient)
  return {
    shade: (px, py, out) => {
      const [x, y] = [px + 0.5, py + 0.5]
      const t = place(a * x + c * y + e, b * x + d * y + f)
      return !Number.isNaN(t) && gradient.colorAt(t, out)
    }
  }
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
  return (x, y) => {
    const [px, py] = [x - x0, y - y0]
    const b = px * dx + py * dy + r0 * dr
    const c = px * px + py * py - r0 * r0
    const candidates =
      a === 0
        ? [c / (2 * b)]
        : [(b + Math.sqrt(b * b - a * c)) / a, (b - Math.sqrt(b * b - a * c)) / a]
    const shown = candidates.filter((t) => r0 + t * dr >= 0)
    return shown.length > 0 ? Math.max(...shown) : Number.NaN
  }
}
