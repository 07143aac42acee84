import type { Point } from "../geometry/Matrix.ts"
import type { ClipMask } from "./ClipMask.ts"

/** A surface of premultiplied pixels, four bytes each, clear at first. */
export class SoftwareRasterCanvas {
  readonly width: number
  readonly height: number
  readonly data: Uint8ClampedArray
  /** How often text was drawn, of which there is nothing to see. */
  textDraws = 0
  /** Where that text would be. */
  readonly unknown: { readonly ring: readonly Point[]; readonly clip: ClipMask | null }[] = []

  constructor(width: number, height: number) {
    this.width = width
    this.height = height
    this.data = new Uint8ClampedArray(width * height * 4)
  }

  /** The whole surface with straight alpha. */
  get pixels(): Uint8ClampedArray {
    return this.readRgba(0, 0, this.width, this.height)
  }

  /** A rectangle with straight alpha; what lies outside the surface is clear. */
  readRgba(x: number, y: number, w: number, h: number): Uint8ClampedArray {
    const out = new Uint8ClampedArray(w * h * 4)
    const table = unpremultiplyTable()
    for (let row = Math.max(0, -y); row < Math.min(h, this.height - y); row++) {
      for (let column = Math.max(0, -x); column < Math.min(w, this.width - x); column++) {
        const from = ((y + row) * this.width + x + column) * 4
        const to = (row * w + column) * 4
        const alpha = this.data[from + 3]!
        out[to] = table[alpha * 256 + this.data[from]!]!
        out[to + 1] = table[alpha * 256 + this.data[from + 1]!]!
        out[to + 2] = table[alpha * 256 + this.data[from + 2]!]!
        out[to + 3] = alpha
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
