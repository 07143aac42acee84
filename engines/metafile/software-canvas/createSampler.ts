import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import type { Matrix } from "../geometry/Matrix.ts"

/**
 * Writes the premultiplied colours of places in a picture, in its pixels, that lie one step of (du, dv)
 * apart; clear ones where there is no picture.
 */
export type Sampler = (
  u: number,
  v: number,
  du: number,
  dv: number,
  count: number,
  out: Float64Array
) => void

export interface Wrapping {
  readonly wrapX: boolean
  readonly wrapY: boolean
  /** Beyond its sides, the picture goes on with its last pixels instead of being clear. */
  readonly extend: boolean
}

/** Reads a picture between its pixels, and as a mean of many where it is drawn much smaller. */
export function createSampler(
  picture: DecodedPicture,
  smoothing: boolean,
  wrapping: Wrapping,
  [a, b, c, d, e, f]: Matrix
): Sampler {
  const isInPlace =
    a === 1 && b === 0 && c === 0 && d === 1 && Number.isInteger(e) && Number.isInteger(f)
  if (!smoothing || isInPlace) return nearestSampler(picture, wrapping)
  const shrinking = 1 / Math.max(Math.hypot(a, b), Math.hypot(c, d))
  return smoothSampler(levelFor(picture, shrinking), picture, wrapping)
}

function nearestSampler(
  { data, width, height }: DecodedPicture,
  { wrapX, wrapY, extend }: Wrapping
): Sampler {
  return (u, v, du, dv, count, out) => {
    for (let i = 0, at = 0; i < count; i++, at += 4) {
      let x = Math.floor(u + i * du)
      let y = Math.floor(v + i * dv)
      if (x < 0 || x >= width) x = wrapX ? modulo(x, width) : extend ? nearest(x, width) : -1
      if (y < 0 || y >= height) y = wrapY ? modulo(y, height) : extend ? nearest(y, height) : -1
      if (x < 0 || y < 0) {
        out.fill(0, at, at + 4)
        continue
      }
      const from = (y * width + x) * 4
      const alpha = data[from + 3]!
      const share = alpha / 255
      out[at] = data[from]! * share
      out[at + 1] = data[from + 1]! * share
      out[at + 2] = data[from + 2]! * share
      out[at + 3] = alpha
    }
  }
}

function smoothSampler(
  { data, width, height, scale }: Level,
  picture: DecodedPicture,
  { wrapX, wrapY, extend }: Wrapping
): Sampler {
  const column = (x: number) => (wrapX ? modulo(x, width) : nearest(x, width)) * 4
  const row = (y: number) => (wrapY ? modulo(y, height) : nearest(y, height)) * width * 4
  return (u, v, du, dv, count, out) => {
    for (let i = 0, at = 0; i < count; i++, at += 4) {
      const x = u + i * du
      const y = v + i * dv
      const isBeside = !wrapX && (x < 0 || x >= picture.width)
      if (!extend && (isBeside || (!wrapY && (y < 0 || y >= picture.height)))) {
        out.fill(0, at, at + 4)
        continue
      }
      const left = Math.floor(x / scale - 0.5)
      const top = Math.floor(y / scale - 0.5)
      const fx = x / scale - 0.5 - left
      const fy = y / scale - 0.5 - top
      const [p, q] = [column(left), column(left + 1)]
      const [above, below] = [row(top), row(top + 1)]
      for (let channel = 0; channel < 4; channel++) {
        const upper = data[above + p + channel]! * (1 - fx) + data[above + q + channel]! * fx
        const lower = data[below + p + channel]! * (1 - fx) + data[below + q + channel]! * fx
        out[at + channel] = upper * (1 - fy) + lower * fy
      }
    }
  }
}

/** Premultiplied pixels, so that clear ones don't tint their neighbours. */
interface Level {
  readonly data: Float32Array
  readonly width: number
  readonly height: number
  /** Pixels of the picture for one of these. */
  readonly scale: number
}

/** The sizes that a picture was drawn in, from its own down; many records draw the same one. */
const levels = new WeakMap<DecodedPicture, Level[]>()

function levelFor(picture: DecodedPicture, shrinking: number): Level {
  const known = levels.get(picture) ?? [premultiplied(picture)]
  levels.set(picture, known)
  let at = 0
  while (shrinking / known[at]!.scale >= 2 && known[at]!.width > 1 && known[at]!.height > 1) {
    known[at + 1] ??= halved(known[at]!)
    at++
  }
  return known[at]!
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
    const upper = 2 * y * width
    const lower = Math.min(height - 1, 2 * y + 1) * width
    for (let x = 0; x < w; x++) {
      const left = 2 * x
      const right = Math.min(width - 1, left + 1)
      for (let channel = 0; channel < 4; channel++) {
        const sum =
          data[(upper + left) * 4 + channel]! +
          data[(upper + right) * 4 + channel]! +
          data[(lower + left) * 4 + channel]! +
          data[(lower + right) * 4 + channel]!
        out[(y * w + x) * 4 + channel] = sum / 4
      }
    }
  }
  return { data: out, width: w, height: h, scale: scale * 2 }
}

function nearest(value: number, size: number): number {
  return Math.min(size - 1, Math.max(0, value))
}

function modulo(value: number, by: number): number {
  return ((value % by) + by) % by
}
