type Vector = readonly [number, number, number]
export type Matrix3 = readonly [Vector, Vector, Vector]

/** Colours along each side of a cube. */
const SIDE = 32

/** Where the white of each light lies in the plane of colours; the screen's own, D65, is number 6. */
const whites: readonly (readonly [x: number, y: number] | null)[] = [
  null,
  [0.44757, 0.40745],
  [0.34842, 0.35161],
  [0.31006, 0.31616],
  [0.34567, 0.3585],
  [0.33242, 0.34743],
  null,
  [0.29902, 0.31485],
  [0.37208, 0.37529]
]
const screenWhite = [0.31271, 0.32902] as const

/** Linear colours of the screen as light. */
const toLight: Matrix3 = [
  [0.4124564, 0.3575761, 0.1804375],
  [0.2126729, 0.7151522, 0.072175],
  [0.0193339, 0.119192, 0.9503041]
]
/** Light as the three kinds of cones in an eye see it, which get used to a light each for itself. */
const toCones: Matrix3 = [
  [0.8951, 0.2664, -0.1614],
  [-0.7502, 1.7135, 0.0367],
  [0.0389, -0.0685, 1.0296]
]

const cubes = new Map<number, Uint8Array>()

/** How colours look under a light, for 32 steps of red, green and blue; null where nothing changes. */
export function illuminantCube(index: number): Uint8Array | null {
  const white = whites[index]
  if (!white) return null
  const known = cubes.get(index)
  if (known) return known
  const cube = computeCube(white)
  cubes.set(index, cube)
  return cube
}

function computeCube(white: readonly [x: number, y: number]): Uint8Array {
  const from = times(toCones, lightOf(screenWhite))
  const to = times(toCones, lightOf(white))
  const used: Matrix3 = [
    [to[0] / from[0], 0, 0],
    [0, to[1] / from[1], 0],
    [0, 0, to[2] / from[2]]
  ]
  const steps = [toLight, toCones, used, invert3(toCones), invert3(toLight)]
  const seen = (color: Vector) => steps.reduce((value, step) => times(step, value), color)
  // The brightest channel of white stays full.
  const brightest = Math.max(...seen([1, 1, 1]))
  const cube = new Uint8Array(SIDE ** 3 * 3)
  const linear = Array.from({ length: SIDE }, (_, step) => linearOf(step / (SIDE - 1)))
  let at = 0
  for (const r of linear) {
    for (const g of linear) {
      for (const b of linear) {
        for (const value of seen([r, g, b])) {
          cube[at++] = Math.round(255 * encodedOf(Math.min(1, Math.max(0, value / brightest))))
        }
      }
    }
  }
  return cube
}

/** Mixes the eight colours around one. All channels from 0 to 1. */
export function lookupIlluminant(cube: Uint8Array, r: number, g: number, b: number): Vector {
  const places = [r, g, b].map((channel) => channel * (SIDE - 1))
  const bases = places.map((place) => Math.min(SIDE - 2, Math.floor(place)))
  const out: [number, number, number] = [0, 0, 0]
  for (let corner = 0; corner < 8; corner++) {
    let weight = 1
    let cell = 0
    for (let axis = 0; axis < 3; axis++) {
      const isUpper = (corner >> axis) & 1
      const fraction = places[axis]! - bases[axis]!
      weight *= isUpper ? fraction : 1 - fraction
      cell = cell * SIDE + bases[axis]! + isUpper
    }
    if (weight === 0) continue
    for (const channel of [0, 1, 2] as const) {
      out[channel] += (weight * cube[cell * 3 + channel]!) / 255
    }
  }
  return out
}

/** The inverse of a matrix, by its cofactors. */
export function invert3([[a, b, c], [d, e, f], [g, h, i]]: Matrix3): Matrix3 {
  const [x, y, z] = [e * i - f * h, f * g - d * i, d * h - e * g]
  const det = a * x + b * y + c * z
  return [
    [x / det, (c * h - b * i) / det, (b * f - c * e) / det],
    [y / det, (a * i - c * g) / det, (c * d - a * f) / det],
    [z / det, (b * g - a * h) / det, (a * e - b * d) / det]
  ]
}

function times(m: Matrix3, [x, y, z]: Vector): Vector {
  const row = ([a, b, c]: Vector) => a * x + b * y + c * z
  return [row(m[0]), row(m[1]), row(m[2])]
}

function lightOf([x, y]: readonly [x: number, y: number]): Vector {
  return [x / y, 1, (1 - x - y) / y]
}

function linearOf(value: number): number {
  return value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4
}

function encodedOf(value: number): number {
  return value <= 0.0031308 ? value * 12.92 : 1.055 * value ** (1 / 2.4) - 0.055
}
