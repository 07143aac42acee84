/** a, b, c, d, e and f as SVG has them: (x, y) goes to (a·x + c·y + e, b·x + d·y + f). */
export type Matrix = readonly [number, number, number, number, number, number]

/** Applies the last matrix first. */
export function multiplyMatrices(first: Matrix, ...others: readonly Matrix[]): Matrix {
  return others.reduce(([a, b, c, d, e, f], [a2, b2, c2, d2, e2, f2]) => {
    return [
      a * a2 + c * b2,
      b * a2 + d * b2,
      a * c2 + c * d2,
      b * c2 + d * d2,
      a * e2 + c * f2 + e,
      b * e2 + d * f2 + f
    ]
  }, first)
}

/** Of one that doesn't flatten. */
export function invertMatrix([a, b, c, d, e, f]: Matrix): Matrix {
  const area = a * d - b * c
  return [d / area, -b / area, -c / area, a / area, (c * f - d * e) / area, (b * e - a * f) / area]
}

export function translation(x: number, y: number): Matrix {
  return [1, 0, 0, 1, x, y]
}

/** About the origin, in degrees clockwise. */
export function rotation(degrees: number): Matrix {
  const cos = Math.cos(toRadians(degrees))
  const sin = Math.sin(toRadians(degrees))
  return [cos, sin, -sin, cos, 0, 0]
}

export function writeMatrix(matrix: Matrix): string {
  return `matrix(${matrix.join(", ")})`
}

export function toRadians(degrees: number): number {
  return (degrees * Math.PI) / 180
}
