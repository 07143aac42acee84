/** In points. One step on is the next of them, beyond them a tenth. */
export const FONT_SIZES = [
  8, 9, 10, 11, 12, 14, 16, 18, 20, 24, 28, 32, 36, 40, 44, 48, 54, 60, 72, 96
]

/** Of what a file may say. */
const MOST = 4000

export function steppedSize(size: number, step: -1 | 1): number {
  const known =
    step === 1 ? FONT_SIZES.find((one) => one > size) : FONT_SIZES.findLast((one) => one < size)
  if (known !== undefined) return known
  // Rounded to the nearest, 5 points would stay 5.
  return step === 1 ? Math.min(MOST, Math.round(size * 1.1)) : Math.max(1, Math.floor(size * 0.9))
}

/** As people type it, with a comma or a point. Null for what is no size. */
export function readFontSize(text: string): number | null {
  const size = Math.round(Number(text.trim().replace(",", ".")) * 10) / 10
  return size >= 1 && size <= MOST ? size : null
}
