import type { Matrix } from "../../geometry/Matrix.ts"
import type { WrapMode } from "../../plus-objects/PlusBrush.ts"

export type ResampleKernel = "nearest" | "bilinear" | "bicubic" | "hq-bilinear" | "hq-bicubic"

/** How an EMF+ record wants a bitmap drawn. */
export interface ResampleSpec {
  /** The part of the image to draw, in its pixels. */
  readonly srcX: number
  readonly srcY: number
  readonly srcW: number
  readonly srcH: number
  /** From pixels of the image to device pixels. */
  readonly toDevice: Matrix
  readonly kernel: ResampleKernel
  /** True when pixels lie around the middle between whole numbers, false when around these. */
  readonly halfPixelOffset: boolean
  /** The record gave a parallelogram and not a rectangle. */
  readonly pointsForm?: boolean | undefined
  /** What lies outside the image; transparent when missing. */
  readonly edge?: ImageEdge | undefined
}

export interface ImageEdge {
  readonly wrap: WrapMode
  /** Outside a clamped image: red, green, blue and alpha. */
  readonly clampColor: readonly [number, number, number, number]
}

const kernels: Partial<Record<number, ResampleKernel>> = {
  2: "hq-bicubic",
  4: "bicubic",
  5: "nearest",
  6: "hq-bilinear",
  7: "hq-bicubic"
}

/** The kernel of an EMF+ interpolation mode. */
export function resampleKernelFor(interpolationMode: number | undefined): ResampleKernel {
  return kernels[interpolationMode ?? 0] ?? "bilinear"
}
