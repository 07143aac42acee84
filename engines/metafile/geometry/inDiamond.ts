const BOUNDARY = {
  top: 1,
  bottom: 2,
  left: 4,
  right: 8,
  upperLeft: 16,
  upperRight: 32,
  lowerLeft: 64,
  lowerRight: 128
} as const

/**
 * Whether an offset from the centre of a pixel lies in its diamond, which decides the pixels of thin lines.
 * Offsets are sixteenths of a pixel times `den`; `rule` has a bit for each part of the boundary that counts
 * as inside.
 */
export function inDiamond(u: number, v: number, den: number, rule: number): boolean {
  const distance = Math.abs(u) + Math.abs(v)
  const limit = 8 * den
  if (distance !== limit) return distance < limit
  return (rule & boundaryPart(u, v)) !== 0
}

function boundaryPart(u: number, v: number): number {
  if (u === 0) return v < 0 ? BOUNDARY.top : BOUNDARY.bottom
  if (v === 0) return u < 0 ? BOUNDARY.left : BOUNDARY.right
  if (v < 0) return u < 0 ? BOUNDARY.upperLeft : BOUNDARY.upperRight
  return u < 0 ? BOUNDARY.lowerLeft : BOUNDARY.lowerRight
}
