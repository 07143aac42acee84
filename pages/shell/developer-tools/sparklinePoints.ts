/** Two minutes. */
export const HISTORY_LENGTH = 60

/** The oldest first; null where there was no reading. */
export type History = readonly (number | null)[]

/** The points of a polyline that ends at the right edge with the newest value. */
export function sparklinePoints(values: History, width: number, height: number): string {
  const highest = Math.max(1, ...values.map((value) => value ?? 0))
  const step = width / (HISTORY_LENGTH - 1)
  const first = HISTORY_LENGTH - values.length
  return values
    .flatMap((value, index) => {
      if (value === null) return []
      const x = (first + index) * step
      return `${x.toFixed(1)},${(height - (value / highest) * height).toFixed(1)}`
    })
    .join(" ")
}
