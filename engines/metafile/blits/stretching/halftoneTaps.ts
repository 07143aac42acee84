import { gdiNearest } from "./axisSamples.ts"

/** A source pixel and its share in a destination pixel. */
export type Tap = readonly [index: number, weight: number]
export type TapList = readonly (readonly Tap[])[]

/** The weights of a reduction add up to it. */
export const FIX = 1 << 16
/** Each destination pixel is shared out in so many parts, as a power of two. */
const REDUCE_BITS = 8
const ENLARGE_UNIT = 8192

/** One tap for each pixel of an axis that is not made shorter, and for others the parts that they cover. */
export function halftoneAxis(
  start: number,
  srcLen: number,
  dstLen: number,
  reverse: boolean
): TapList {
  const step = Math.ceil((srcLen * FIX) / dstLen)
  const taps = Array.from({ length: dstLen }, (_, index): Tap[] => {
    if (dstLen >= srcLen) return [[start + gdiNearest(index, srcLen, dstLen), 1]]
    return meetings(index * step, (index + 1) * step, FIX, srcLen).map(([at, low, high]): Tap => [
      start + at,
      high - low
    ])
  })
  return reverse ? taps.toReversed() : taps
}

/** A reduction whose weights add up to `FIX` for each destination pixel. */
export function halftoneReduceTaps(srcLen: number, dstLen: number, reverse: boolean): TapList {
  if (dstLen >= srcLen) return halftoneAxis(0, srcLen, dstLen, reverse)
  const shares = 1 << REDUCE_BITS
  const taps = Array.from({ length: dstLen }, (_, index) => {
    const start = index * srcLen
    return meetings(start, start + srcLen, dstLen, srcLen).map(([at, low, high]): Tap => {
      const share = (place: number) => Math.floor(((place - start) * shares) / srcLen)
      return [at, (share(high) - share(low)) * (FIX / shares)]
    })
  })
  return reverse ? taps.toReversed() : taps
}

/** Each destination pixel between the two source pixels around its middle; the weights add up to 1. */
export function halftoneEnlargeTaps(src: number, dst: number): TapList {
  return Array.from({ length: dst }, (_, index) => {
    const middle = ((index + 0.5) * src) / dst - 0.5
    const left = Math.floor(middle)
    const pixels = [Math.max(0, left), Math.min(src - 1, left + 1)]
    let before = 0
    return pixels.map((at, tap): Tap => {
      const end = tap === 1 ? ENLARGE_UNIT : (1 - (middle - left)) * ENLARGE_UNIT
      const cumulative = tap === 1 ? ENLARGE_UNIT : Math.ceil(end - 1e-7)
      const weight = (cumulative - before) / ENLARGE_UNIT
      before = cumulative
      return [at, weight]
    })
  })
}

/** The cells of an even grid that an interval meets, each with the part of it that lies inside. */
function meetings(
  from: number,
  to: number,
  cell: number,
  cells: number
): readonly (readonly [index: number, low: number, high: number])[] {
  const met: (readonly [number, number, number])[] = []
  for (let at = Math.floor(from / cell); at < cells && at * cell < to; at++) {
    met.push([at, Math.max(from, at * cell), Math.min(to, (at + 1) * cell)])
  }
  return met
}
