// Distances are in 64ths of a pixel, unit vectors in 2.14 and scales in 16.16 fixed point.

export const ONE = 16_384
export const SCALE_ONE = 65_536

/** a * b / c, halves away from zero. */
export function mulDiv(a: number, b: number, c: number): number {
  const quotient = Math.floor(Math.abs((a * b) / c) + 0.5)
  return (a < 0 !== b < 0) !== c < 0 ? -quotient : quotient
}

/** a * b / c, towards zero. */
export function mulDivGdi(a: number, b: number, c: number): number {
  return Math.trunc((a * b) / c)
}

export function mulFix(value: number, scale: number): number {
  return Math.floor((value * scale) / SCALE_ONE + 0.5)
}

export function mulFix14(value: number, unit: number): number {
  return Math.floor((value * unit) / ONE + 0.5)
}

/** The direction of a difference as a unit vector; null for none. */
export function normalize(x: number, y: number): readonly [x: number, y: number] | null {
  const length = Math.hypot(x, y)
  if (length === 0) return null
  return [Math.round((x / length) * ONE), Math.round((y / length) * ONE)]
}
