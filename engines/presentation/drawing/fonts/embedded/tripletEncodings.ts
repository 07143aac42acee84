/** How the way from one point to the next is packed. */
export interface TripletEncoding {
  /** Data bytes after the flags. */
  readonly bytes: number
  /**
   * Zero bits mean that the point does not move along this axis.
   */
  readonly xBits: number
  readonly yBits: number
  /**
   * Added to the number from the data before the sign is applied.
   */
  readonly xBase: number
  readonly yBase: number
  readonly isXPositive: boolean
  readonly isYPositive: boolean
}

/** By the lower seven bits of a point's flags. */
export const TRIPLET_ENCODINGS: readonly TripletEncoding[] = [
  ...alongOneAxis("y"),
  ...alongOneAxis("x"),
  ...alongBoth(1, 4, [1, 17, 33, 49]),
  ...alongBoth(2, 8, [1, 257, 513]),
  ...alongBoth(3, 12, [0]),
  ...alongBoth(4, 16, [0])
]

/**
 * Ten entries, by base and then by sign. The sign is set for both axes, which does no harm as the
 * other step is 0.
 */
function alongOneAxis(axis: "x" | "y"): readonly TripletEncoding[] {
  return [0, 256, 512, 768, 1024].flatMap((base) =>
    [false, true].map((isPositive) => ({
      bytes: 1,
      xBits: axis === "x" ? 8 : 0,
      yBits: axis === "y" ? 8 : 0,
      xBase: axis === "x" ? base : 0,
      yBase: axis === "y" ? base : 0,
      isXPositive: isPositive,
      isYPositive: isPositive
    }))
  )
}

/**
 * The order is the meaning: the sign of x changes fastest, then that of y, then the base of y,
 * then that of x. With 20 + 64 + 36 + 4 + 4 entries the table covers all 128 flags.
 */
function alongBoth(
  bytes: number,
  bits: number,
  bases: readonly number[]
): readonly TripletEncoding[] {
  return bases.flatMap((xBase) =>
    bases.flatMap((yBase) =>
      [false, true].flatMap((isYPositive) =>
        [false, true].map((isXPositive) => ({
          bytes,
          xBits: bits,
          yBits: bits,
          xBase,
          yBase,
          isXPositive,
          isYPositive
        }))
      )
    )
  )
}
