import { writeArgb } from "../colour/writeRgb.ts"
import type { PlusHatch } from "../plus-objects/PlusBrush.ts"

/** The side of the cell that a hatch repeats. */
export const HATCH_SIZE = 8
const FOREGROUND = 256
/** What a line one pixel wide covers of the pixels on a diagonal, and of those beside it, of 256. */
const LINE_WEIGHT = 234
const EDGE_WEIGHT = 64

const FORWARD_DIAGONAL = 2
const BACKWARD_DIAGONAL = 3
const DIAGONAL_CROSS = 5

/** In this order the pixels of a four by four cell turn to the foreground as a hatch gets denser. */
const dither = [0, 8, 2, 10, 12, 4, 14, 6, 3, 11, 1, 9, 15, 7, 13, 5]

/** Eight rows for each style that is not drawn smoothly; the high bit is the leftmost pixel. */
const HATCH_PATTERNS: Partial<Record<number, readonly number[]>> = {
  // Lines.
  0: rows((_, j) => j === 0),
  1: rows((i) => i === 0),
  4: rows((i, j) => i === 0 || j === 0),
  // From 5 to 90 percent of the foreground.
  6: percent(5),
  7: percent(10),
  8: percent(20),
  9: percent(25),
  10: percent(30),
  11: percent(40),
  12: percent(50),
  13: percent(60),
  14: percent(70),
  15: percent(75),
  16: percent(80),
  17: percent(90),
  // Diagonals, down and up in turn: light, dark and wide.
  18: rows((i, j) => (i - j) % 4 === 0),
  19: rows((i, j) => (i + j) % 4 === 3),
  20: rows((i, j) => (i - j + 8) % 4 < 2),
  21: rows((i, j) => (i + j) % 4 > 1),
  22: rows((i, j) => (i - j + 9) % 8 < 3),
  23: rows((i, j) => (i + j + 2) % 8 < 3),
  // Upright and level lines in turn: light, narrow and dark.
  24: rows((i) => i % 4 === 0),
  25: rows((_, j) => j % 4 === 0),
  26: rows((i) => i % 2 === 0),
  27: rows((_, j) => j % 2 === 0),
  28: rows((i) => i % 4 < 2),
  29: rows((_, j) => j % 4 < 2),
  // Dashes: falling, rising, level and upright.
  30: rows((i, j) => (i - j) % 4 === 0 && j < 4),
  31: rows((i, j) => (i + j) % 4 === 3 && j < 4),
  32: rows((i, j) => j === (i < 4 ? 0 : 4)),
  33: rows((i, j) => i === (j < 4 ? 0 : 4)),
  // Small and large confetti.
  34: [
    0b10000000, 0b00010000, 0b00000010, 0b01000000, 0b00001000, 0b00000001, 0b00100000, 0b00000100
  ],
  35: [
    0b01100000, 0b01100110, 0b00000110, 0b00011000, 0b10011001, 0b11100001, 0b01100110, 0b00000110
  ],
  // Zigzag and waves.
  36: [
    0b10000001, 0b01000010, 0b00100100, 0b00011000, 0b10000001, 0b01000010, 0b00100100, 0b00011000
  ],
  37: [
    0b00000000, 0b01100000, 0b10011001, 0b00000110, 0b00000000, 0b01100000, 0b10011001, 0b00000110
  ],
  // Bricks: sloping and level.
  38: rows((i, j) => i + j === 7 || (i === j && i > 3)),
  39: rows((i, j) => j % 4 === 0 || i === (j < 4 ? 0 : 4)),
  // Weave, plaid and divots.
  40: rows((i, j) => ((i >> 2) + (j >> 2) === 1 ? i : j) % 2 === 0),
  41: rows((i, j) => (j < 4 ? (i + j) % 2 === 0 : i < 4)),
  42: [
    0b00000000, 0b00010000, 0b00001000, 0b00010000, 0b00000000, 0b10000000, 0b00000001, 0b10000000
  ],
  // A grid and diamonds of dots.
  43: rows((i, j) => (j === 0 && i % 2 === 0) || (i === 0 && j % 2 === 0)),
  44: rows((i, j) => i % 2 === 0 && (i === j || i + j === 8 || i + j === 0)),
  // Shingles, trellis and spheres.
  45: [
    0b00000011, 0b10000100, 0b01001000, 0b00110000, 0b00001100, 0b00000010, 0b00000001, 0b00000001
  ],
  46: rows((i, j) => j % 2 === 0 || (i + j) % 4 > 1),
  47: [
    0b00111100, 0b01011110, 0b10111111, 0b11111111, 0b11111111, 0b11111111, 0b01111110, 0b00111100
  ],
  // A small grid, small and large squares, diamonds as lines and filled.
  48: rows((i, j) => i % 4 === 0 || j % 4 === 0),
  49: rows((i, j) => ((i >> 1) + (j >> 1)) % 2 === 0),
  50: rows((i, j) => (i >> 2) + (j >> 2) !== 1),
  51: rows((i, j) => i === j || (i + j) % 8 === 0),
  52: rows((i, j) => Math.abs(i - 4) + Math.abs(j - 4) < 4)
}

function rows(isSet: (i: number, j: number) => boolean): readonly number[] {
  return Array.from({ length: HATCH_SIZE }, (_, j) => {
    let row = 0
    for (let i = 0; i < HATCH_SIZE; i++) row = (row << 1) | Number(isSet(i, j))
    return row
  })
}

function percent(share: number): readonly number[] {
  const level = Math.round((share * dither.length) / 100)
  return rows((i, j) => dither[(j % 4) * 4 + (i % 4)]! < level)
}

/** How much of the foreground a pixel of the cell shows, from 0 to 256. */
export function hatchWeight(style: number, i: number, j: number): number {
  if (style === FORWARD_DIAGONAL) return diagonalWeight(i - j)
  if (style === BACKWARD_DIAGONAL) return diagonalWeight(i + j - 7)
  if (style === DIAGONAL_CROSS) return Math.max(diagonalWeight(i - j), diagonalWeight(i + j - 7))
  return ((HATCH_PATTERNS[style]?.[j] ?? 0) >> (7 - i)) & 1 ? FOREGROUND : 0
}

function diagonalWeight(distance: number): number {
  const d = (distance + 2 * HATCH_SIZE) % HATCH_SIZE
  if (d === 0) return LINE_WEIGHT
  return d === 1 || d === HATCH_SIZE - 1 ? EDGE_WEIGHT : 0
}

/** The cell as straight RGBA. */
export function hatchTile({ style, fore, back }: PlusHatch): Uint8Array {
  const tile = new Uint8Array(HATCH_SIZE * HATCH_SIZE * 4)
  for (let pixel = 0; pixel < HATCH_SIZE * HATCH_SIZE; pixel++) {
    const weight = hatchWeight(style, pixel % HATCH_SIZE, Math.floor(pixel / HATCH_SIZE))
    writeArgb(tile, pixel * 4, hatchMix(fore, back, weight))
  }
  return tile
}

/** Colours count by their alpha, so that a clear background doesn't tint the lines. */
function hatchMix(fore: number, back: number, weight: number): number {
  const f = (fore >>> 24) * weight
  const b = (back >>> 24) * (FOREGROUND - weight)
  if (f + b === 0) return 0
  const channel = (shift: number) =>
    Math.round((((fore >>> shift) & 255) * f + ((back >>> shift) & 255) * b) / (f + b))
  const alpha = Math.round((f + b) / FOREGROUND)
  return ((alpha << 24) | (channel(16) << 16) | (channel(8) << 8) | channel(0)) >>> 0
}
