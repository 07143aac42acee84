import type { Point } from "../geometry/Matrix.ts"
import type { DevicePen } from "./DevicePen.ts"

/** A dash of a line, which may hold one of its ends. */
export interface Dash {
  readonly points: Point[]
  readonly hasStart: boolean
  readonly hasEnd: boolean
}

/** A line with more dashes than this is drawn without: nobody could tell them apart. */
export const MOST_DASHES = 5000
/** Dashes without length keep a direction, for their caps. */
const SHORTEST = 1e-3

/** The dashes of a line. Those of a nib that is no circle are measured where it is none. */
export function cutPlusDashes(
  line: readonly Point[],
  closed: boolean,
  { dash: lengths, dashOffset, dashMetric }: DevicePen
): Dash[] {
  const points = closed ? [...line, line[0]!] : line
  const period = lengths?.reduce((sum, length) => sum + length, 0) ?? 0
  const [a, b, c, d] = dashMetric ?? [1, 0, 0, 1]
  const lengthOf = (dx: number, dy: number) => Math.hypot(a * dx + c * dy, b * dx + d * dy)
  const total = points.reduce((sum, { x, y }, i) => {
    const next = points[i + 1]
    return next ? sum + lengthOf(next.x - x, next.y - y) : sum
  }, 0)
  if (!lengths || !(total * lengths.length < period * 2 * MOST_DASHES)) {
    return [{ points: [...points], hasStart: !closed, hasEnd: !closed }]
  }
  let index = 0
  let left = ((dashOffset % period) + period) % period
  while (left >= lengths[index]! && index < lengths.length - 1) left -= lengths[index++]!
  left = lengths[index]! - left
  const dashes: Dash[] = []
  let dash: Point[] | null = index % 2 === 0 ? [points[0]!] : null
  let hasStart = !closed
  const finish = (hasEnd: boolean) => {
    if (dash) dashes.push({ points: dash, hasStart, hasEnd })
    hasStart = false
  }
  for (let i = 0; i + 1 < points.length; i++) {
    const [p, q] = [points[i]!, points[i + 1]!]
    const [dx, dy] = [q.x - p.x, q.y - p.y]
    const length = lengthOf(dx, dy)
    let at = 0
    while (length - at > left) {
      at += left
      const cut = { x: p.x + (dx * at) / length, y: p.y + (dy * at) / length }
      dash?.push(cut)
      finish(false)
      dash = dash ? null : [cut]
      index = (index + 1) % lengths.length
      left = Math.max(lengths[index]!, index % 2 === 0 ? SHORTEST : 0)
    }
    left -= length - at
    dash?.push(q)
  }
  finish(!closed)
  return dashes
}
