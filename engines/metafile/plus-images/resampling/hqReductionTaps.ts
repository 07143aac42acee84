import { cubicIntegral, tentIntegral } from "./axisFilter.ts"

/** The pixels that an output pixel takes in, in a row. */
export interface TapList {
  readonly first: number
  readonly weights: readonly number[]
}

const ONE = 0x10000
/** Parts of an output pixel that the weights tell apart. */
const BINS = 128

/**
 * The taps of the high-quality modes for a smaller picture, in 16.16 fixed point. `step` is how far the
 * source moves for one output pixel, `position` where it is then, counted from `origin`.
 */
export function hqReductionTaps(
  cubic: boolean,
  scale: number,
  step: number,
  position: (k: number) => number,
  origin: number,
  from: number,
  to: number
): readonly TapList[] {
  const scale16 = cubic ? 2 * Math.round(Math.fround(scale) * 32_768) : Math.round(2 ** 32 / step)
  const radius = ((cubic ? 2 : 1) * step) / ONE + 1
  const cumulative = cubic ? hqCubicCdf : hqTentCdf
  const lists: TapList[] = []
  for (let k = from; k <= to; k++) {
    const p = position(k)
    const centre = origin + p / ONE
    const first = Math.ceil(centre - radius)
    const last = Math.floor(centre + radius)
    const before = (t: number) =>
      cumulative(Math.floor((((t - 0.5 - origin) * ONE - p) * scale16) / 2 ** 25))
    const weights: number[] = []
    let sum = before(first)
    for (let t = first; t <= last; t++) {
      const next = before(t + 1)
      weights.push((next - sum) / ONE)
      sum = next
    }
    lists.push({ first, weights })
  }
  return lists
}

let cubicCdf: Int32Array | null = null

/** What the cubic kernel has summed up at an edge, from -32768 to 32768. */
function hqCubicCdf(edge: number): number {
  if (edge < -2 * BINS) return -ONE / 2
  if (edge >= 2 * BINS) return ONE / 2
  cubicCdf ??= buildCubicCdf()
  return cubicCdf[edge + 2 * BINS]!
}

function hqTentCdf(edge: number): number {
  return Math.round(tentIntegral(edge / BINS) * ONE)
}

function buildCubicCdf(): Int32Array {
  const table = new Int32Array(4 * BINS)
  for (let bin = 0; bin < BINS; bin++) {
    const { first, weights } = hqCubicBinWeights(bin)
    let sum = -ONE / 2
    for (let i = 0; i <= weights.length; i++) {
      const edge = BINS * (first + i) - BINS / 2 - bin - 1
      if (edge >= -2 * BINS && edge < 2 * BINS) table[edge + 2 * BINS] = sum
      sum += weights[i] ?? 0
    }
  }
  return table
}

/** Whole weights for a sample in one part of a pixel. They add up to one. */
function hqCubicBinWeights(bin: number): TapList {
  const centre = (bin + 1) / BINS
  const first = Math.ceil(centre - 2.5)
  const weights = Array.from({ length: 5 }, (_, i) => {
    const from = first + i - 0.5 - centre
    return Math.round((cubicIntegral(from + 1) - cubicIntegral(from)) * ONE)
  })
  const rest = ONE - weights.reduce((sum, weight) => sum + weight, 0)
  weights[weights.indexOf(Math.max(...weights))]! += rest
  return { first, weights }
}
