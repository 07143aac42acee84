import { IDENTITY, inv, mulMatrix, type Matrix } from "../geometry/Matrix.ts"
import type { LinearRamp, PlusGradient, RampTable, WrapMode } from "../plus-objects/PlusBrush.ts"
import type { BrushSampler } from "./BrushSampler.ts"
import { linearRampOf, rampColorAt } from "./rampColors.ts"

/** One interval of a table in the 16.16 fixed point of its coordinates. */
const FIX_ONE = 0x10000
/** Enough for hard edges between colours; two colours need a single interval. */
const SHAPED_INTERVALS = 1024

/** Samples a linear gradient as it lies under `device`, or null for one without extent. */
export function linearRampSampler(
  gradient: PlusGradient,
  device: Matrix,
  halfPixel: boolean,
  sourceCopy: boolean
): BrushSampler | null {
  const { rect, transform, wrapMode } = gradient
  const ramp = linearRampOf(gradient)
  const back = inv(mulMatrix(transform ?? IDENTITY, device))
  if (!rect || rect.w === 0 || !ramp || !back) return null
  const table = createRampTable(ramp)
  const scale = (table.intervals * FIX_ONE) / rect.w
  const offset = halfPixel ? 0.5 : 0
  return (x0, y0, w, h, out) => {
    for (let row = 0; row < h; row++) {
      const y = y0 + row + offset
      for (let column = 0; column < w; column++) {
        const along = back[0] * (x0 + column + offset) + back[2] * y + back[4] - rect.x
        const u = foldRampCoordinate(along * scale, table.intervals, wrapMode)
        writeRampColor(table, u, out, (row * w + column) * 4, sourceCopy)
      }
    }
  }
}

function createRampTable(ramp: LinearRamp): RampTable {
  const isPlain = !ramp.preset && !ramp.blend && !ramp.gammaCorrected
  const intervals = isPlain ? 1 : SHAPED_INTERVALS
  const knots = new Uint8Array((intervals + 1) * 4)
  for (let k = 0; k <= intervals; k++) {
    knots.set(rampColorAt(ramp, k / intervals).map(Math.round), k * 4)
  }
  return { intervals, knots }
}

/** The coordinate within one period. A linear gradient flips along its axis alone. */
export function foldRampCoordinate(u: number, intervals: number, wrap: WrapMode): number {
  const end = intervals * FIX_ONE
  if (wrap === "clamp") return Math.min(end, Math.max(0, u))
  const period = wrap === "tile-flip-x" || wrap === "tile-flip-xy" ? 2 * end : end
  const folded = u % period
  return folded < 0 ? folded + period : folded
}

/**
 * Writes the straight colour at a folded coordinate. One without alpha is left out, so the pixels must be
 * clear before. `truncate` divides by alpha as a copy of the source does.
 */
export function writeRampColor(
  { intervals: n, knots }: RampTable,
  u: number,
  out: Uint8Array | Uint8ClampedArray,
  o: number,
  truncate: boolean
): void {
  const k = Math.floor(u / FIX_ONE)
  const f = Math.floor(u / 256) & 255
  // Behind the last knot the way leads back.
  const from = Math.min(n, k <= n ? k : 2 * n - k) * 4
  const to = Math.min(n, k + 1 <= n ? k + 1 : Math.max(0, 2 * n - k - 1)) * 4
  const mix = (channel: number) =>
    (knots[from + channel]! * (256 - f) + knots[to + channel]! * f + 128) >> 8
  const alpha = mix(3)
  if (alpha === 0) return
  for (let channel = 0; channel < 3; channel++) {
    const p = mix(channel)
    out[o + channel] =
      alpha === 255
        ? p
        : truncate
          ? unpremultiply(p, alpha)
          : Math.min(255, Math.round((p * 255) / alpha))
  }
  out[o + 3] = alpha
}

/** The straight value of a premultiplied one by a reciprocal in 16.16, which rounds down. */
export function unpremultiply(p: number, alpha: number): number {
  return Math.min(255, Math.floor((p * Math.floor((255 * FIX_ONE) / alpha)) / FIX_ONE))
}
