/** The stops stand in the order of their positions. */
export type Gradient = readonly {
  /** From 0 to 1. */
  readonly position: number
  /** Such as "#135548". */
  readonly color: string
}[]

/**
 * Mixes red, green and blue separately. Both colours need the form of "#" and six digits: halfway
 * from "#000000" to "#0a0a64" is "#050532".
 */
export function interpolateColor(from: string, to: string, factor: number): string {
  const channels = [1, 3, 5].map((start) => {
    const [a, b] = [from, to].map((color) => Number.parseInt(color.slice(start, start + 2), 16))
    return Math.round(a! + factor * (b! - a!))
      .toString(16)
      .padStart(2, "0")
  })
  return `#${channels.join("")}`
}

export function interpolateGradientColor(gradient: Gradient, factor: number): string {
  if (gradient.length === 0) throw new Error("Gradient array must not be empty.")
  const next = gradient.findIndex(({ position }) => factor <= position)
  // Past the last stop the index is -1, for which `at` gives the last one. Up to the first stop,
  // start and end are the same, so the colour stays flat outside the stops.
  const end = gradient.at(next)
  const start = next > 0 ? gradient[next - 1] : end
  if (!start || !end) throw new Error("Invalid gradient color array.")
  if (start === end) return end.color
  const width = end.position - start.position
  const within = width === 0 ? 0 : (factor - start.position) / width
  return interpolateColor(start.color, end.color, within)
}
