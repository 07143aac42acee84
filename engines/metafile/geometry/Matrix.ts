/** Maps (x, y) to (a·x + c·y + e, b·x + d·y + f), in the order of a canvas transform. */
export type Matrix = readonly [a: number, b: number, c: number, d: number, e: number, f: number]

export interface Point {
  readonly x: number
  readonly y: number
}

export const IDENTITY: Matrix = [1, 0, 0, 1, 0, 0]

export function isIdentity(m: Matrix): boolean {
  return m[0] === 1 && m[1] === 0 && m[2] === 0 && m[3] === 1 && m[4] === 0 && m[5] === 0
}

/** The matrix that maps through `first`, then through `then`. */
export function mulMatrix(first: Matrix, then: Matrix): Matrix {
  const [a, b, c, d, e, f] = first
  const [p, q, r, s, t, u] = then
  return [
    a * p + b * r,
    a * q + b * s,
    c * p + d * r,
    c * q + d * s,
    e * p + f * r + t,
    e * q + f * s + u
  ]
}

export function mapPoint(m: Matrix, x: number, y: number): Point {
  return { x: m[0] * x + m[2] * y + m[4], y: m[1] * x + m[3] * y + m[5] }
}

export function inv([a, b, c, d, e, f]: Matrix): Matrix | null {
  const det = a * d - b * c
  if (det === 0 || !Number.isFinite(det)) return null
  return [d / det, -b / det, -c / det, a / det, (c * f - d * e) / det, (b * e - a * f) / det]
}

/** The inverse of the linear part alone: a, b, c, d. */
export function invertLinear([a, b, c, d]: Matrix):
  | readonly [number, number, number, number]
  | null {
  const det = a * d - b * c
  if (!Number.isFinite(det) || Math.abs(det) < 1e-12) return null
  return [d / det, -b / det, -c / det, a / det]
}

/** How much longer a horizontal unit becomes. */
export function scaleAlongX(m: Matrix): number {
  return Math.hypot(m[0], m[1])
}

/** How much longer a vertical unit becomes. */
export function scaleAlongY(m: Matrix): number {
  return Math.hypot(m[2], m[3])
}
