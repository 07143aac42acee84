import type { TurnMatrix } from "./GlyphOutline.ts"

export interface RotatedSize {
  /** The size at which the outline is fitted; 0 for that of the font. */
  readonly ppem: number
  /** From the fitted outline to the turned one. */
  readonly matrix: TurnMatrix
}

const FRACTION = 65_536

/**
 * Turned letters are fitted at a whole size whose larger side matches the turned one, and only then turned.
 * Null for what is no rotation.
 */
export function rotationMatrix(
  m: TurnMatrix,
  ppem: number,
  integerPpem: boolean
): RotatedSize | null {
  const isRotation = Math.abs(m[0] - m[3]) <= 1e-6 && Math.abs(m[1] + m[2]) <= 1e-6
  if (!isRotation || ppem <= 0) return null
  if (!integerPpem) return { ppem: 0, matrix: m }
  const isAlongX = Math.abs(m[0]) >= Math.abs(m[1])
  const [major, minor] = isAlongX ? [m[0], m[1]] : [m[1], m[0]]
  const majorParts = Math.round(Math.abs(major) * ppem * 32)
  const hintPpem = Math.floor((majorParts + 16) / 32)
  if (hintPpem < 1) return null
  const q = Math.round((Math.round(Math.abs(minor) * ppem * 32) / majorParts) * FRACTION) / FRACTION
  const [straight, across] = isAlongX ? [1, q] : [q, 1]
  return {
    ppem: hintPpem,
    matrix: [
      signed(straight, m[0]),
      signed(across, m[1]),
      signed(across, m[2]),
      signed(straight, m[3])
    ]
  }
}

function signed(value: number, sign: number): number {
  return sign < 0 ? -value : value
}
