const COSMETIC_USER_UNIT = 3

/** Dashes and gaps of a cosmetic pen in pixels, or null for a solid line. */
export function cosmeticStyle(
  style: number,
  userStyle: readonly number[] = []
): readonly number[] | null {
  switch (style & 15) {
    case 1:
      return [18, 6]
    case 2:
      return [3, 3]
    case 3:
      return [9, 6, 3, 6]
    case 4:
      return [9, 3, 3, 3, 3, 3]
    case 7:
      return userPattern(userStyle, COSMETIC_USER_UNIT)
    case 8:
      return [1, 1]
    default:
      return null
  }
}

/** Dashes and gaps of a geometric pen in the units of its width, or null for a solid line. */
export function geometricStyle(
  flags: number,
  width: number,
  userStyle: readonly number[] = [],
  userScale = 1
): readonly number[] | null {
  const w = Math.max(1, width)
  switch (flags & 15) {
    case 1:
      return [3 * w, w]
    case 2:
      return [w, w]
    case 3:
      return [3 * w, w, w, w]
    case 4:
      return [3 * w, w, w, w, w, w]
    case 7:
      return userPattern(userStyle, userScale)
    default:
      return null
  }
}

function userPattern(userStyle: readonly number[], unit: number): readonly number[] | null {
  const pattern = userStyle.map((length) => Math.max(0, length) * unit)
  return pattern.some((length) => length > 0) ? pattern : null
}
