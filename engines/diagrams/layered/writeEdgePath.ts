import type { EdgeRoute, Point } from "../graph/Graph.ts"
import { formatNumber as n } from "../svg/formatNumber.ts"

/** Where an edge ends, and the unit vector in which it runs there. */
export interface EdgeEnd extends Point {
  readonly directionX: number
  readonly directionY: number
}

export interface EdgePath {
  readonly path: string
  readonly start: EdgeEnd
  readonly end: EdgeEnd
}

/**
 * The path of an edge, which bends smoothly from run to run. It stops short of its ends by the room that
 * their markers take; `start` and `end` are where the tips of those belong.
 */
export function writeEdgePath(route: EdgeRoute, startRoom = 0, endRoom = 0): EdgePath {
  const points = route.isLoop ? route.points : joinRuns(route.points)
  const isUpright = route.isUpright !== route.isLoop
  const [first, last] = [points[0]!, points.at(-1)!]
  const forth = endAt(last, route.isLoop ? points[2]! : first, isUpright)
  const back = endAt(first, route.isLoop ? points[1]! : last, isUpright)
  const runs = [...points]
  retreat(runs, 0, 1, back, startRoom)
  retreat(runs, runs.length - 1, runs.length - 2, forth, endRoom)
  return { path: writeRuns(runs, isUpright, route.isLoop), start: back, end: forth }
}

function endAt(point: Point, from: Point, isUpright: boolean): EdgeEnd {
  const distance = isUpright ? point.y - from.y : point.x - from.x
  const sign = distance < 0 ? -1 : 1
  return { ...point, directionX: isUpright ? 0 : sign, directionY: isUpright ? sign : 0 }
}

/** Moves an end back. A run that is too short for that goes back with it. */
function retreat(runs: Point[], end: number, other: number, tip: EdgeEnd, room: number): void {
  if (room === 0) return
  const { directionX: dx, directionY: dy } = tip
  const moved = { x: tip.x - dx * room, y: tip.y - dy * room }
  const point = runs[other]!
  runs[end] = moved
  if ((point.x - moved.x) * dx + (point.y - moved.y) * dy > 0) runs[other] = moved
}

/** Two containers that an edge crosses both know the place where it goes from one to the other. */
function joinRuns(points: readonly Point[]): readonly Point[] {
  const joined: Point[] = []
  for (let index = 0; index < points.length; index += 2) {
    const [from, to] = [points[index]!, points[index + 1]!]
    const last = joined.at(-1)
    const isSame = last && Math.abs(last.x - from.x) + Math.abs(last.y - from.y) < 0.01
    if (isSame) joined[joined.length - 1] = to
    else joined.push(from, to)
  }
  return joined
}

const write = ({ x, y }: Point): string => `${n(x)} ${n(y)}`

function writeRuns(runs: readonly Point[], isUpright: boolean, isLoop: boolean): string {
  const [start, second, third, fourth] = runs
  let path = `M${write(start!)}`
  if (isLoop) return `${path}C${write(second!)} ${write(third!)} ${write(fourth!)}`
  let at = start!
  for (const [index, point] of runs.entries()) {
    if (index === 0 || (point.x === at.x && point.y === at.y)) continue
    const isStraight = index % 2 === 1 || (isUpright ? point.x === at.x : point.y === at.y)
    if (isStraight) path += `L${write(point)}`
    else if (isUpright) {
      const middle = n((at.y + point.y) / 2)
      path += `C${n(at.x)} ${middle} ${n(point.x)} ${middle} ${write(point)}`
    } else {
      const middle = n((at.x + point.x) / 2)
      path += `C${middle} ${n(at.y)} ${middle} ${n(point.y)} ${write(point)}`
    }
    at = point
  }
  return path
}
