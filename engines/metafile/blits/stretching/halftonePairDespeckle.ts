/**
 * Averages checkers in a destination that is two pixels thick: two rows of `w` pixels, or `h` rows of two
 * columns. Three channels a pixel.
 */
export function halftonePairDespeckle(
  px: Uint8ClampedArray,
  w: number,
  h: number,
  rows: boolean
): void {
  const length = rows ? w : h
  const place = (side: 0 | 1, k: number) => (rows ? side * w + k : k * w + side) * 3
  const areSame = (one: number, other: number) =>
    px[one] === px[other] && px[one + 1] === px[other + 1] && px[one + 2] === px[other + 2]
  const isChecker = Array.from(
    { length },
    (_, k) =>
      k + 1 < length &&
      areSame(place(0, k), place(1, k + 1)) &&
      areSame(place(1, k), place(0, k + 1)) &&
      !areSame(place(0, k), place(1, k))
  )
  for (let k = 0; k < length; k++) {
    if (!isChecker[k] && !isChecker[k - 1]) continue
    const [one, other] = [place(0, k), place(1, k)]
    for (let channel = 0; channel < 3; channel++) {
      const mean = (px[one + channel]! + px[other + channel]! + 1) >> 1
      px[one + channel] = mean
      px[other + channel] = mean
    }
  }
}
