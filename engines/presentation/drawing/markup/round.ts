/** A hundredth of a pixel is finer than any screen shows. */
export function round(value: number): number {
  return Math.round(value * 100) / 100
}
