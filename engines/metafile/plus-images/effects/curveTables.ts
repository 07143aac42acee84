/** The adjustments of the colour curve effect, by their number. */
export const CURVE = {
  exposure: 0,
  density: 1,
  contrast: 2,
  highlight: 3,
  shadow: 4,
  midtone: 5,
  whiteSaturation: 6,
  blackSaturation: 7
} as const

interface Curve {
  /** Intensities that it takes. */
  readonly lowest: number
  readonly highest: number
  /** The output for an input level, both from 0 to 1 and beyond. */
  readonly level: (x: number, intensity: number) => number
}

const curves: readonly Curve[] = [
  // More light: white moves down to brighter levels until everything is white. Less light scales all levels.
  {
    lowest: -255,
    highest: 255,
    level: (x, i) => (i > 0 ? (x * 255) / (255 - i) : x * (1 + i / 255))
  },
  // The same at the other end: black turns grey, or dark levels turn black.
  {
    lowest: -255,
    highest: 255,
    level: (x, i) => (i > 0 ? x + (1 - x) * (i / 255) : 1 - ((1 - x) * 255) / (255 + i))
  },
  {
    lowest: -100,
    highest: 100,
    level: (x, i) => 0.5 + (x - 0.5) * (i > 0 ? 100 / (100 - i) : 1 + i / 100)
  },
  // Midtone curves that act the more the lighter, or the darker, a level is. Half of their strength keeps
  // lighter levels above darker ones.
  { lowest: -100, highest: 100, level: (x, i) => x + x * (x ** midtoneGamma(i / 2) - x) },
  { lowest: -100, highest: 100, level: (x, i) => x + (1 - x) * (x ** midtoneGamma(i / 2) - x) },
  { lowest: -100, highest: 100, level: (x, i) => x ** midtoneGamma(i) },
  // The level that becomes white, and the one that becomes black.
  { lowest: 1, highest: 255, level: (x, i) => (x * 255) / i },
  { lowest: 0, highest: 254, level: (x, i) => (x * 255 - i) / (255 - i) }
]

const tables: Uint8Array[] = []

/** The 256 output levels of a curve at an intensity that it takes. All of a curve are made at once. */
export function nativeCurveLookup(curve: number, intensity: number): Uint8Array {
  const { lowest, highest, level } = curves[curve]!
  const table = (tables[curve] ??= Uint8Array.from(
    { length: (highest - lowest + 1) * 256 },
    (_, index) => toLevel(level((index & 255) / 255, lowest + (index >> 8)))
  ))
  const start = (intensity - lowest) * 256
  return table.subarray(start, start + 256)
}

/** Where a curve is a step, 0 / 0 is the level at the step itself, which stays dark. */
function toLevel(value: number): number {
  return Math.round(Math.min(1, Math.max(0, value || 0)) * 255)
}

/** The levels of an adjustment at any intensity, or null when there is no such adjustment. */
export function curveAdjustmentLut(adjustment: number, intensity: number): Uint8Array | null {
  const curve = curves[adjustment]
  if (!curve) return null
  const whole = Math.trunc(intensity)
  return nativeCurveLookup(
    adjustment,
    Math.min(curve.highest, Math.max(curve.lowest, whole))
  ).slice()
}

const f32 = Math.fround

/** The exponent for a midtone value from -100 to 100. Above 0 it is below 1 and makes a picture lighter. */
export function midtoneGamma(t: number): number {
  const size = Math.abs(t)
  let gamma = 1
  let low = 0
  let high = 50
  while (size >= high && high < 100) {
    gamma++
    low = high
    high = f32((high + 100) / 2)
  }
  gamma = size >= 100 ? 10 : Math.min(10, f32(gamma + f32(f32(size - low) / f32(high - low))))
  return t < 0 ? gamma : f32(1 / gamma)
}
