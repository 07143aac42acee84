/** Where the dither of a block begins in its pattern. */
export interface DitherStart {
  readonly startX: number
  readonly startY: number
}

/** Steps between the colours that the halftone works with: half as many as there are, from 0 to 255. */
const STEPS = 127
/** The pattern repeats after so many columns and rows; a place holds each threshold once in a row. */
const PERIOD = 65
/** Neighbours get thresholds far from each other. */
const [ACROSS, DOWN] = [18, 29]

/**
 * Rounds every channel up or down, in turns from pixel to pixel, so that areas keep their colour. The phases
 * give the dither column of each block column, and the dither row of each block row.
 */
export function ditherPixels(
  px: Uint8ClampedArray,
  w: number,
  h: number,
  dither: DitherStart,
  flipX = false,
  flipY = false,
  phaseX?: readonly number[],
  phaseY?: readonly number[]
): void {
  for (let y = 0; y < h; y++) {
    const row = phaseY?.[y] ?? (flipY ? h - 1 - y : y)
    for (let x = 0; x < w; x++) {
      const column = phaseX?.[x] ?? (flipX ? w - 1 - x : x)
      const threshold = ditherThreshold(dither, column, row)
      for (let at = (y * w + x) * 3; at < (y * w + x + 1) * 3; at++) {
        px[at] = ditherQuantize(px[at]!, threshold)
      }
    }
  }
}

/** From 0 up to 1. */
function ditherThreshold({ startX, startY }: DitherStart, column: number, row: number): number {
  const place = (startX + column) * ACROSS + (startY + row) * DOWN
  return (((place % PERIOD) + PERIOD) % PERIOD) / PERIOD
}

function ditherQuantize(value: number, threshold: number): number {
  return Math.round((Math.floor((value * STEPS) / 255 + threshold) * 255) / STEPS)
}

/** Rows that the filter reads beyond the first and the last. */
export const MARGIN_ROWS = 2

/** Of so strong an enlargement, the filter reads no row before the first. */
export function isStrong(SW: number, SH: number, W: number, H: number): boolean {
  return W > 5 * SW || H > 5 * SH
}

/** The source of a stretch to W by H, dithered, with the rows that the filter reads beyond its edges. */
export function ditherFilteredSource(
  rect: Uint8ClampedArray,
  SW: number,
  SH: number,
  W: number,
  H: number,
  dither: DitherStart,
  flipY: boolean
): Uint8ClampedArray {
  const [above, below] = isStrong(SW, SH, W, H) ? [0, 1] : [MARGIN_ROWS, MARGIN_ROWS]
  const rows = Array.from({ length: above + SH + below }, (_, row) => row)
  const px = new Uint8ClampedArray(rows.length * SW * 3)
  for (const row of rows) {
    const from = Math.min(SH - 1, Math.max(0, row - above)) * SW * 3
    px.set(rect.subarray(from, from + SW * 3), row * SW * 3)
  }
  const phases = rows.map((row) => (flipY ? H - 1 - row + above : row - above))
  const step = above === 0 ? 0 : flipY ? PERIOD - MARGIN_ROWS : MARGIN_ROWS
  const startY = (dither.startY + step) % PERIOD
  ditherPixels(px, SW, rows.length, { ...dither, startY }, false, false, undefined, phases)
  return px
}
