/*
 * Resamples a rectangle of a decoded picture to the visible part of its destination, along one of
 * two paths. A halftone that changes the size dithers the source, weighs it along both axes and
 * then touches up the result; all else picks or combines whole pixels. Both paths lay out the full
 * destination axes first and cut them to the visible box afterwards, so clipping doesn't change
 * which source pixels a destination pixel shows.
 */
import type { DecodedPicture } from "../../codecs/DecodedPicture.ts"
import type { Placement } from "../axisMap.ts"
import type { Box } from "../executeBlit.ts"
import { axisSamples, type SampleRun } from "./axisSamples.ts"
import { ditherFilteredSource, isStrong, MARGIN_ROWS } from "./ditherPixels.ts"
import { halftonePairDespeckle } from "./halftonePairDespeckle.ts"
import { halftoneSharpen } from "./halftoneSharpen.ts"
import { halftoneEnlargeTaps, halftoneReduceTaps, type TapList } from "./halftoneTaps.ts"

export const STRETCH = { blackOnWhite: 1, whiteOnBlack: 2, colorOnColor: 3, halftone: 4 } as const

/** Longer axes than this show so little of a bitmap that nobody stretches them on purpose. */
export const LONGEST_AXIS = 1 << 15

/** The RGBA pixels that GDI sets in the visible box of a destination, by its stretch mode. */
export function stretchBitmap(
  picture: DecodedPicture,
  source: Box,
  place: Placement,
  mode: number
): Uint8ClampedArray {
  const { box, left, top, width, height, flipX, flipY } = place
  // A negative extent runs back from its origin: x = 10 with w = -4 covers 6 to 9. Mirroring comes
  // from `place` alone.
  const x = Math.min(source.x, source.x + source.w)
  const y = Math.min(source.y, source.y + source.h)
  const [w, h] = [Math.abs(source.w), Math.abs(source.h)]
  const isInside = x >= 0 && y >= 0 && x + w <= picture.width && y + h <= picture.height
  // The halftone path copies its rectangle without checking bounds, so one that leaves the picture
  // must go to `sampled`, which checks each pixel.
  if (mode === STRETCH.halftone && isInside && (w !== width || h !== height)) {
    // Taps count from the corner of the source rectangle, whereas the runs further down hold
    // coordinates of the whole picture.
    const columns = tapsFor(w, width, flipX).slice(box.x - left, box.x - left + box.w)
    const rows = tapsFor(h, height, flipY).slice(box.y - top, box.y - top + box.h)
    const isReduced = width < w && height < h
    return halftoned(ditheredSource(picture, x, y, w, h, place), w, columns, rows, isReduced)
  }
  const combine = mode === STRETCH.blackOnWhite || mode === STRETCH.whiteOnBlack
  const columns = axisSamples(x, w, width, flipX, combine).slice(box.x - left, box.x - left + box.w)
  const rows = axisSamples(y, h, height, flipY, combine).slice(box.y - top, box.y - top + box.h)
  return sampled(picture, columns, rows, mode === STRETCH.whiteOnBlack)
}

function tapsFor(srcLen: number, dstLen: number, reverse: boolean): TapList {
  // An axis of equal length comes here too and gets a single tap of weight 1 for each pixel.
  if (dstLen <= srcLen) return halftoneReduceTaps(srcLen, dstLen, reverse)
  const taps = halftoneEnlargeTaps(srcLen, dstLen)
  return reverse ? taps.toReversed() : taps
}

/** Takes the bits that all pixels of a run have in common, or those that any has. Beside the bitmap: clear. */
function sampled(
  { data, width, height }: DecodedPicture,
  columns: readonly SampleRun[],
  rows: readonly SampleRun[],
  takesAny: boolean
): Uint8ClampedArray {
  const out = new Uint8ClampedArray(columns.length * rows.length * 4)
  const words = new Uint32Array(out.buffer)
  const isAligned = data.byteOffset % 4 === 0
  // A 32-bit view must begin at a multiple of four bytes, so unaligned data is copied first. Whole
  // words let one operation combine all four channels.
  const pixels = isAligned
    ? new Uint32Array(data.buffer, data.byteOffset, width * height)
    : new Uint32Array(data.slice().buffer)
  let to = 0
  for (const row of rows) {
    for (const column of columns) {
      // The start must not affect the result: no bits for OR, all bits for AND.
      let value = takesAny ? 0 : -1
      for (const y of row) {
        for (const x of column) {
          const isInside = x >= 0 && y >= 0 && x < width && y < height
          // Under AND, one pixel beside the bitmap clears the whole run; under OR it adds nothing.
          const pixel = isInside ? pixels[y * width + x]! : 0
          value = takesAny ? value | pixel : value & pixel
        }
      }
      words[to++] = value
    }
  }
  return out
}

/** The colours of a part of a picture as the filter takes them, from its first row on. */
function ditheredSource(
  { data, width }: DecodedPicture,
  x: number,
  y: number,
  w: number,
  h: number,
  { left, top, width: W, height: H, flipY }: Placement
): Uint8ClampedArray {
  const rect = new Uint8ClampedArray(w * h * 3)
  for (let row = 0, to = 0; row < h; row++) {
    for (let from = ((y + row) * width + x) * 4; to < (row + 1) * w * 3; from += 4, to += 3) {
      rect[to] = data[from]!
      rect[to + 1] = data[from + 1]!
      rect[to + 2] = data[from + 2]!
    }
  }
  // The dither is anchored to the corner of the whole destination, not of the visible box, so its
  // pattern stays put when the clip changes.
  const dithered = ditherFilteredSource(rect, w, h, W, H, { startX: left, startY: top }, flipY)
  // Drops the margin above so that tap 0 meets the first source row. A strong enlargement has no
  // such margin.
  return isStrong(w, h, W, H) ? dithered : dithered.subarray(MARGIN_ROWS * w * 3)
}

/** Weighs the pixels along the rows first, then the results down the columns. */
function halftoned(
  source: Uint8ClampedArray,
  width: number,
  columns: TapList,
  rows: TapList,
  isReduced: boolean
): Uint8ClampedArray {
  const w = columns.length
  const weighed = new Map<number, Float32Array>()
  // Weighs a source row once and keeps it for the destination rows that share it: two rows
  // enlarged to five are weighed twice in all, not once per tap.
  const rowOf = (y: number): Float32Array => {
    const known = weighed.get(y)
    if (known) return known
    const line = new Float32Array(w * 3)
    const start = y * width
    for (const [x, taps] of columns.entries()) {
      // Weights add up to `FIX` in a reduction but to 1 otherwise; dividing by the total serves
      // both.
      const total = taps.reduce((sum, [, weight]) => sum + weight, 0)
      for (const [at, weight] of taps) {
        for (let channel = 0; channel < 3; channel++) {
          line[x * 3 + channel]! += (source[(start + at) * 3 + channel]! * weight) / total
        }
      }
    }
    weighed.set(y, line)
    return line
  }
  const rgb = new Uint8ClampedArray(w * rows.length * 3)
  const sums = new Float32Array(w * 3)
  for (const [y, taps] of rows.entries()) {
    const total = taps.reduce((sum, [, weight]) => sum + weight, 0)
    sums.fill(0)
    for (const [at, weight] of taps) {
      const line = rowOf(at)
      for (let i = 0; i < sums.length; i++) sums[i]! += (line[i]! * weight) / total
    }
    rgb.set(sums, y * w * 3)
    // Rows come in order, so those before the last ones are not needed again.
    for (const known of weighed.keys())
      if (!taps.some(([at]) => at === known)) weighed.delete(known)
  }
  if (isReduced) halftoneSharpen(rgb, w, rows.length)
  // Runs after sharpening, on the final colours. A result of two by two counts as two rows.
  if (rows.length === 2 || w === 2) halftonePairDespeckle(rgb, w, rows.length, rows.length === 2)
  // The filter carries no alpha, so the result is opaque.
  const out = new Uint8ClampedArray(w * rows.length * 4).fill(255)
  for (let i = 0; i < w * rows.length; i++) out.set(rgb.subarray(i * 3, i * 3 + 3), i * 4)
  return out
}
