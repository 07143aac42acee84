/*
 * Flattens a motion path into straight pieces and finds the point at a given share of the way.
 * Each stop carries the share of the total length behind it, which the lookup uses to pick the two
 * stops around a share. Shares go by length, not by command, so equal shares cover equal distances
 * along the pieces.
 */
import type { SlideBuild } from "#engines/presentation/index.ts"

type MotionPath = NonNullable<SlideBuild["path"]>

export interface Point {
  readonly x: number
  readonly y: number
}

export interface PathStop extends Point {
  /** The share of the way that lies behind it. */
  readonly along: number
}

const PIECES_OF_A_CURVE = 24

/** The way of a motion path in short straight pieces. Null for one that leads nowhere. */
export function playablePath({ commands }: MotionPath): readonly PathStop[] | null {
  const points: Point[] = []
  let start: Point = { x: 0, y: 0 }
  for (const command of commands) {
    const from = points.at(-1) ?? start
    // Closing goes back to the point of the latest move, which is why a move sets the start as
    // well as adding a stop.
    if (command.kind === "close") points.push(start)
    else if (command.kind === "curve") {
      for (let piece = 1; piece <= PIECES_OF_A_CURVE; piece++) {
        points.push(curvePoint(from, command, piece / PIECES_OF_A_CURVE))
      }
    } else {
      const { x, y } = command
      if (command.kind === "move") start = { x, y }
      points.push({ x, y })
    }
  }
  const lengths = [0]
  for (const [index, point] of points.entries()) {
    const before = points[index - 1]
    if (!before) continue
    const step = Math.hypot(point.x - before.x, point.y - before.y)
    lengths.push(lengths.at(-1)! + step)
  }
  const length = lengths.at(-1)!
  // Shares divide by the length, so a path of one point or with a coordinate that isn't finite
  // ends here.
  if (!Number.isFinite(length) || length === 0) return null
  return points.map((point, index) => ({ x: point.x, y: point.y, along: lengths[index]! / length }))
}

function curvePoint(
  from: Point,
  curve: Extract<MotionPath["commands"][number], { readonly kind: "curve" }>,
  at: number
): Point {
  const rest = 1 - at
  const mix = (start: number, first: number, second: number, end: number): number =>
    rest ** 3 * start + 3 * rest ** 2 * at * first + 3 * rest * at ** 2 * second + at ** 3 * end
  return {
    x: mix(from.x, curve.x1, curve.x2, curve.x),
    y: mix(from.y, curve.y1, curve.y2, curve.y)
  }
}

/**
 * Between shares 0.25 and 1, 0.5 lies a third of the way. Outside the range the first or last stop
 * holds.
 */
export function pathPointAt(stops: readonly PathStop[], along: number): Point {
  const next = stops.findIndex((stop) => stop.along >= along)
  const end = stops[next] ?? stops.at(-1)
  const start = stops[next - 1]
  if (!end) return { x: 0, y: 0 }
  if (!start || end.along === start.along) return end
  const share = (along - start.along) / (end.along - start.along)
  return { x: start.x + (end.x - start.x) * share, y: start.y + (end.y - start.y) * share }
}
