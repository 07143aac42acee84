import { IDENTITY, mulMatrix, type Matrix } from "../geometry/Matrix.ts"
import { down32 } from "../geometry/singlePrecision.ts"
import type { PlusTexture, WrapMode } from "../plus-objects/PlusBrush.ts"
import type { BrushSampler } from "./BrushSampler.ts"

/** Samples a texture as it lies under `device`; null when that has no inverse. */
export function textureSampler(
  { width, height, rgba, wrapMode, transform }: PlusTexture,
  device: Matrix,
  halfPixel: boolean
): BrushSampler | null {
  const back = invertTextureMatrix(mulMatrix(transform ?? IDENTITY, device))
  if (!back || width === 0 || height === 0) return null
  return (x0, y0, w, h, out) => {
    const us = new Float32Array(w)
    const vs = new Float32Array(w)
    for (let row = 0; row < h; row++) {
      textureRowPositions(back, halfPixel, x0, y0 + row, us, vs)
      for (let i = 0; i < w; i++) {
        const column = wrapped(Math.floor(us[i]!), width, wrapMode, "x")
        const line = wrapped(Math.floor(vs[i]!), height, wrapMode, "y")
        if (column < 0 || line < 0) continue
        const from = (line * width + column) * 4
        const to = (row * w + i) * 4
        for (let channel = 0; channel < 4; channel++) out[to + channel] = rgba[from + channel]!
      }
    }
  }
}

/** The inverse in the single precision of GDI+, each step rounded down. */
export function invertTextureMatrix(matrix: Matrix): Matrix | null {
  const [a, b, c, d, e, f] = matrix.map(Math.fround) as unknown as Matrix
  const det = productDifference(a, d, b, c)
  if (det === 0 || !Number.isFinite(det)) return null
  const r = down32(1 / det)
  const times = (value: number) => down32(value * r)
  return [
    times(d),
    times(-b),
    times(-c),
    times(a),
    times(productDifference(c, f, d, e)),
    times(productDifference(b, e, a, f))
  ]
}

/** pq - rs */
function productDifference(p: number, q: number, r: number, s: number): number {
  return down32(down32(p * q) - down32(r * s))
}

/** Steps along the row as GDI+ does, so its error grows the same way. */
export function textureRowPositions(
  [a, b, c, d, e, f]: Matrix,
  halfPixel: boolean,
  x0: number,
  y: number,
  us: Float32Array,
  vs: Float32Array
): void {
  const o = halfPixel ? 0.5 : 0
  const first = (p: number, q: number, r: number) =>
    down32(down32(down32(down32(p * (x0 + o)) + down32(q * (y + o))) + r) - o)
  let u = first(a, c, e)
  let v = first(b, d, f)
  for (let i = 0; i < us.length; i++) {
    us[i] = u
    vs[i] = v
    u = down32(u + a)
    v = down32(v + b)
  }
}

/** The texel that a place shows, or -1 outside a texture that doesn't repeat. */
function wrapped(place: number, size: number, wrap: WrapMode, axis: "x" | "y"): number {
  if (wrap === "clamp") return place >= 0 && place < size ? place : -1
  const tile = Math.floor(place / size)
  const within = place - tile * size
  const flips = wrap === "tile-flip-xy" || wrap === `tile-flip-${axis}`
  return flips && tile % 2 !== 0 ? size - 1 - within : within
}
