import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { IDENTITY, inv, mulMatrix, type Matrix } from "../geometry/Matrix.ts"
import type {
  PatternRepetition,
  PatternTransform,
  SurfacePaint,
  SurfacePattern
} from "../surface/DrawingSurface.ts"
import { createSampler, type Wrapping } from "./createSampler.ts"
import { parseColor, placeIn, SoftwareGradient } from "./gradients.ts"

/** Colours are red, green and blue times alpha, from 0 to 255, and alpha times 255. */
export type Shader =
  | { readonly solid: readonly [r: number, g: number, b: number, a: number] }
  /** Writes the colours of some pixels of a row. */
  | { readonly shadeRow: (x: number, y: number, count: number, out: Float64Array) => void }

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
  return imageShader(picture, mulMatrix(matrix, fillTransform), smoothing, {
    wrapX: repetition === "repeat" || repetition === "repeat-x",
    wrapY: repetition === "repeat" || repetition === "repeat-y",
    extend: false
  })
}

/** A picture as a paint; `toDevice` maps its pixels to those of the device. */
export function imageShader(
  picture: DecodedPicture,
  toDevice: Matrix,
  smoothing: boolean,
  wrapping: Wrapping
): Shader | null {
  const back = inv(toDevice)
  if (!back) return null
  const sample = createSampler(picture, smoothing, wrapping, toDevice)
  const [a, b, c, d, e, f] = back
  return {
    shadeRow: (x, y, count, out) => {
      const [u, v] = [a * (x + 0.5) + c * (y + 0.5) + e, b * (x + 0.5) + d * (y + 0.5) + f]
      sample(u, v, a, b, count, out)
    }
  }
}

function gradientShader(gradient: SoftwareGradient, toDevice: Matrix): Shader | null {
  const back = inv(toDevice)
  if (!back) return null
  const [a, b, c, d, e, f] = back
  const place = placeIn(gradient)
  return {
    shadeRow: (x, y, count, out) => {
      for (let i = 0; i < count; i++) {
        const [px, py] = [x + i + 0.5, y + 0.5]
        gradient.writeColor(place(a * px + c * py + e, b * px + d * py + f), out, i * 4)
      }
    }
  }
}
