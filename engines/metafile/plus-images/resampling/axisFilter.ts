import type { ResampleKernel } from "./ResampleSpec.ts"

const BICUBIC_A = -0.5
const HQ_BICUBIC_A = -0.5

/** Weighs the pixels along one axis of an image. */
export interface AxisFilter {
  /** How far from a sample its pixels reach. */
  readonly radius: number
  /** What pixel `i` counts for a sample at `c`; a pixel lies around its own number. */
  weight(i: number, c: number): number
}

/** `scale` is device pixels a pixel of the image; `copy` says that each falls on one device pixel. */
export function axisFilter(kernel: ResampleKernel, scale: number, copy: boolean): AxisFilter {
  if (kernel === "bilinear")
    return { radius: 1, weight: (i, c) => Math.max(0, 1 - Math.abs(i - c)) }
  if (kernel === "bicubic") return { radius: 2, weight: (i, c) => cubicKernel(i - c, BICUBIC_A) }
  if (kernel === "nearest" || copy) {
    return { radius: 0.5, weight: (i, c) => (i === Math.floor(c + 0.5) ? 1 : 0) }
  }
  // A smaller picture takes in more pixels: the kernel grows as the picture shrinks.
  const stretch = Math.min(1, Math.abs(scale))
  const isCubic = kernel === "hq-bicubic"
  const integral = isCubic ? (t: number) => cubicIntegral(t, HQ_BICUBIC_A) : tentIntegral
  return {
    radius: (isCubic ? 2 : 1) / stretch + 0.5,
    weight: (i, c) => integral(stretch * (i + 0.5 - c)) - integral(stretch * (i - 0.5 - c))
  }
}

/** The integral of the cubic convolution kernel from 0 to `t`. */
export function cubicIntegral(t: number, a = HQ_BICUBIC_A): number {
  const x = Math.min(2, Math.abs(t))
  const sum =
    x < 1 ? innerIntegral(x, a) : innerIntegral(1, a) + outerIntegral(x, a) - outerIntegral(1, a)
  return t < 0 ? -sum : sum
}

function innerIntegral(x: number, a: number): number {
  return x * (x * x * (((a + 2) / 4) * x - (a + 3) / 3) + 1)
}

function outerIntegral(x: number, a: number): number {
  return a * x * (x * (x * (x / 4 - 5 / 3) + 4) - 4)
}

/** The integral of the linear kernel from 0 to `t`. */
export function tentIntegral(t: number): number {
  const x = Math.min(1, Math.abs(t))
  return Math.sign(t) * (x - (x * x) / 2)
}

function cubicKernel(t: number, a: number): number {
  const x = Math.abs(t)
  if (x >= 2) return 0
  if (x >= 1) return a * (x * (x * (x - 5) + 8) - 4)
  return x * x * ((a + 2) * x - (a + 3)) + 1
}
