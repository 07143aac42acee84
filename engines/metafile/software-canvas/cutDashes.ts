/*
 * Walks a line once and carries the current dash and the length left in it over from segment to
 * segment, so dashes bend round corners.
 */
import type { Polyline } from "../geometry/flattenSegments.ts"
import type { StrokeStyle } from "./strokeOutline.ts"

/** More dashes than this no picture shows; a hostile one would ask for millions. */
const MOST_DASHES = 20_000

/** The dashes of a line, each an open line of its own. */
export function cutDashes(
  { pts, closed }: Polyline,
  { lineDash, lineDashOffset }: Pick<StrokeStyle, "lineDash" | "lineDashOffset">
): Polyline[] {
  const period = lineDash.reduce((sum, length) => sum + length, 0)
  const line = closed ? [...pts, pts[0]!, pts[1]!] : pts
  if (!(period > 0)) return [{ pts: [...line], closed: false }]
  let index = 0
  // A negative offset is brought into the period: for dashes 4 and 2, -1 becomes 5, so the loop
  // skips the 4 and the line starts in the gap with 1 left.
  let left = ((lineDashOffset % period) + period) % period
  while (left >= lineDash[index]!) left -= lineDash[index++]!
  left = lineDash[index]! - left
  const dashes: Polyline[] = []
  let dash: number[] | null = index % 2 === 0 ? [line[0]!, line[1]!] : null
  for (let i = 0; i + 3 < line.length && dashes.length < MOST_DASHES; i += 2) {
    const [x0 = 0, y0 = 0, x1 = 0, y1 = 0] = line.slice(i, i + 4)
    const length = Math.hypot(x1 - x0, y1 - y0)
    let at = 0
    // With no negative dash lengths, `left` stays at least 0, so a segment of no length never gets
    // to the division.
    while (length - at > left && dashes.length < MOST_DASHES) {
      at += left
      const [x, y] = [x0 + ((x1 - x0) * at) / length, y0 + ((y1 - y0) * at) / length]
      if (dash) {
        dash.push(x, y)
        dashes.push({ pts: dash, closed: false })
      }
      dash = dash ? null : [x, y]
      index = (index + 1) % lineDash.length
      left = lineDash[index]!
    }
    left -= length - at
    dash?.push(x1, y1)
  }
  if (dash) dashes.push({ pts: dash, closed: false })
  return dashes
}
