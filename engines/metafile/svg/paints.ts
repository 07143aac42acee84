import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { IDENTITY, type Matrix } from "../geometry/Matrix.ts"
import { pictureImage } from "../software-canvas/pictureImage.ts"
import type {
  DrawingSurface,
  PatternRepetition,
  PatternTransform,
  SurfaceGradient,
  SurfacePaint,
  SurfacePattern
} from "../surface/DrawingSurface.ts"
import type { SvgNode } from "./SvgNode.ts"
import { tileShapes } from "./tileShapes.ts"

let paints = 0

export interface GradientStop {
  readonly offset: number
  readonly color: string
}

export class SvgGradient implements SurfaceGradient {
  readonly stops: GradientStop[] = []
  readonly type: "linear" | "radial"
  readonly coords: readonly number[]
  #key: string | null = null

  constructor(type: "linear" | "radial", coords: readonly number[]) {
    this.type = type
    this.coords = coords
  }

  addColorStop(offset: number, color: string): void {
    if (!(offset >= 0 && offset <= 1)) throw new RangeError("Gradient stop offset out of range")
    this.stops.push({ offset, color })
    this.#key = null
  }

  /** The same for all gradients that look the same. */
  get key(): string {
    const stops = () => this.stops.map(({ offset, color }) => `${offset} ${color}`)
    this.#key ??= [this.type, ...this.coords, ...stops()].join()
    return this.#key
  }

  /** The same gradient on a surface of pixels. */
  on(surface: DrawingSurface): SurfaceGradient {
    const [a = 0, b = 0, c = 0, d = 0, e = 0, f = 0] = this.coords
    const gradient =
      this.type === "linear"
        ? surface.createLinearGradient(a, b, c, d)
        : surface.createRadialGradient(a, b, c, d, e, f)
    for (const { offset, color } of this.stops) gradient.addColorStop(offset, color)
    return gradient
  }
}

export class SvgPattern implements SurfacePattern {
  readonly uid = ++paints
  readonly payload: DecodedPicture
  readonly repetition: PatternRepetition
  /** What shows its picture, for one that is no more than a hatch. */
  readonly shapes: readonly SvgNode[] | null
  matrix: Matrix = IDENTITY

  constructor(payload: DecodedPicture, repetition: PatternRepetition) {
    this.payload = payload
    this.repetition = repetition
    this.shapes = tileShapes(payload)
  }

  setTransform({ a = 1, b = 0, c = 0, d = 1, e = 0, f = 0 }: PatternTransform): void {
    this.matrix = [a, b, c, d, e, f]
  }

  /** The same pattern on a surface of pixels, or null when that cannot take its picture. */
  on(surface: DrawingSurface): SurfacePattern | null {
    const image = pictureImage(surface, this.payload)
    const pattern = image && surface.createPattern(image, this.repetition || "repeat")
    const [a, b, c, d, e, f] = this.matrix
    pattern?.setTransform({ a, b, c, d, e, f })
    return pattern
  }
}

/** A paint of an SVG surface as one of a surface of pixels, or null for none. */
export function paintOn(surface: DrawingSurface, paint: SurfacePaint): SurfacePaint | null {
  return paint instanceof SvgGradient || paint instanceof SvgPattern ? paint.on(surface) : paint
}
