import type { Point } from "../geometry/Matrix.ts"
import type { ClipMask } from "./ClipMask.ts"

const OPAQUE = 255

/** A surface of premultiplied pixels, four bytes each, clear at first. */
export class SoftwareRasterCanvas {
  readonly width: number
  readonly height: number
  readonly data: Uint8ClampedArray
  /** The same pixels, each as one number. */
  readonly words: Uint32Array
  /** How often text was drawn, of which there is nothing to see. */
  textDraws = 0
  /** Where that text would be. */
  readonly unknown: { readonly ring: readonly Point[]; readonly clip: ClipMask | null }[] = []

  constructor(width: number, height: number) {
    this.width = width
    this.height = height
    this.data = new Uint8ClampedArray(width * height * 4)
    this.words = new Uint32Array(this.data.buffer)
  }

  /** The whole surface with straight alpha. */
  get pixels(): Uint8ClampedArray {
    return this.readRgba(0, 0, this.width, this.height)
  }

  /** A rectangle with straight alpha; what lies outside the surface is clear. */
  readRgba(x: number, y: number, w: number, h: number): Uint8ClampedArray {
    const out = new Uint8ClampedArray(w * h * 4)
    const words = new Uint32Array(out.buffer)
    const table = unpremultiplyTable()
    const first = Math.max(0, -x)
    const end = Math.min(w, this.width - x)
    for (let row = Math.max(0, -y); row < Math.min(h, this.height - y); row++) {
      const start = (y + row) * this.width + x
      for (let column = first; column < end; column++) {
        const pixel = start + column
        const from = pixel * 4
        const to = row * w + column
        const alpha = this.data[from + 3]!
        if (alpha === 0) continue
        if (alpha === OPAQUE) {
          words[to] = this.words[pixel]!
          continue
        }
        out[to * 4] = table[alpha * 256 + this.data[from]!]!
        out[to * 4 + 1] = table[alpha * 256 + this.data[from + 1]!]!
        out[to * 4 + 2] = table[alpha * 256 + this.data[from + 2]!]!
        out[to * 4 + 3] = alpha
      }
    }
    return out
  }

  /** Remembers a quadrilateral whose pixels nobody knows. */
  markUnknown(ring: readonly Point[], clip: ClipMask | null): void {
    this.unknown.push({ ring, clip })
  }
}

let table: Uint8Array | null = null

/** The straight value of each premultiplied one, by alpha × 256 + value, in the steps of a browser. */
export function unpremultiplyTable(): Uint8Array {
  if (table) return table
  table = new Uint8Array(65_536)
  const k = Math.fround(1 / 255)
  for (let alpha = 1; alpha < 256; alpha++) {
    const r = Math.fround(1 / Math.fround(alpha * k))
    for (let p = 0; p < 256; p++) {
      const share = Math.fround(Math.fround(p * k) * r)
      table[alpha * 256 + p] = roundToEven(Math.min(255, Math.max(0, Math.fround(share * 255))))
    }
  }
  return table
}

function roundToEven(value: number): number {
  const down = Math.floor(value)
  const rest = value - down
  return rest === 0.5 ? down + (down % 2) : Math.round(value)
}
