import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import type { Matrix } from "../geometry/Matrix.ts"
import type { Premultiplied } from "./paints.ts"

/** Writes the colour at a place of the picture, in its pixels; false outside it. */
export type Sampler = (u: number, v: number, out: Premultiplied) => boolean

/** Premultiplied pixels, so that clear ones don't tint their neighbours. */
interface Level {
  readonly data: Float32Array
  readonly width: number
  readonly height: number
  /** Pixels of the picture for one of these. */
  readonly scale: number
}

/** Reads a picture between its pixels, and as a mean of many where it is drawn much smaller. */
export function createSampler(
  picture: DecodedPicture,
  smoothing: boolean,
  wrapX: boolean,
  wrapY: boolean,
  [a, b, c, d]: Matrix
): Sampler {
  const shrinking = 1 / Math.max(Math.hypot(a, b), Math.hypot(c, d))
  let level = premultiplied(picture)
  if (smoothing) {
    while (shrinking / level.scale >= 2 && level.width > 1 && level.height > 1)
      level = halved(level)
  }
  const { data, width, height, scale } = level
  const pixel = (x: number, y: number) => {
    const column = wrapX ? modulo(x, width) : Math.min(width - 1, Math.max(0, x))
    const row = wrapY ? modulo(y, height) : Math.min(height - 1, Math.max(0, y))
    return (row * width + column) * 4
  }
  return (u, v, out) => {
    if (!wrapX && (u < 0 || u >= picture.width)) return false
    if (!wrapY && (v < 0 || v >= picture.height)) return false
    const [x, y] = [u / scale, v / scale]
    if (!smoothing) {
      const at = pixel(Math.floor(x), Math.floor(y))
      for (let channel = 0; channel < 4; channel++) out[channel] = data[at + channel]!
      return true
    }
    const [left, top] = [Math.floor(x - 0.5), Math.floor(y - 0.5)]
    const [fx, fy] = [x - 0.5 - left, y - 0.5 - top]
    const [p, q] = [pixel(left, top), pixel(left + 1, top)]
    const [r, s] = [pixel(left, top + 1), pixel(left + 1, top + 1)]
    for (let channel = 0; channel < 4; channel++) {
      const above = data[p + channel]! * (1 - fx) + data[q + channel]! * fx
      const below = data[r + channel]! * (1 - fx) + data[s + channel]! * fx
      out[channel] = above * (1 - fy) + below * fy
    }
    return true
  }
}

function premultiplied({ data, width, height }: DecodedPicture): Level {
  const out = new Float32Array(data.length)
  for (let i = 0; i < data.length; i += 4) {
    const alpha = data[i + 3]! / 255
    out[i] = data[i]! * alpha
    out[i + 1] = data[i + 1]! * alpha
    out[i + 2] = data[i + 2]! * alpha
    out[i + 3] = data[i + 3]!
  }
  return { data: out, width, height, scale: 1 }
}

/** Each pixel the mean of four. */
function halved({ data, width, height, scale }: Level): Level {
  const w = Math.ceil(width / 2)
  const h = Math.ceil(height / 2)
  const out = new Float32Array(w * h * 4)
  for (let y = 0; y < h; y++) {
    for (let x = 0; x < w; x++) {
      const right = Math.min(width - 1, 2 * x + 1)
      const below = Math.min(height - 1, 2 * y + 1)
      for (let channel = 0; channel < 4; channel++) {
        const at = (column: number, row: number) => data[(row * width + column) * 4 + channel]!
        const sum = at(2 * x, 2 * y) + at(right, 2 * y) + at(2 * x, below) + at(right, below)
        out[(y * w + x) * 4 + channel] = sum / 4
      }
    }
  }
  return { data: out, width: w, height: h, scale: scale * 2 }
}

function modulo(value: number, by: number): number {
  return ((value % by) + by) % by
}
