export interface Point {
  readonly x: number
  readonly y: number
}

export interface Box extends Point {
  readonly width: number
  readonly height: number
}

export type Side = "top" | "right" | "bottom" | "left"

export type Route = readonly Point[]

/** Where a share of the way lies behind one. */
export function pointAlong(route: Route, share: number): Point {
  const lengths = segmentsOf(route).map(lengthOf)
  let left = share * sum(lengths)
  for (const [place, [from, to]] of segmentsOf(route).entries()) {
    const length = lengths[place]!
    if (left <= length && length > 0) return between(from, to, left / length)
    left -= length
  }
  return route.at(-1) ?? { x: 0, y: 0 }
}

/** Which share of the way lies before the place that is nearest to a point. */
export function fractionAlong(route: Route, point: Point): number {
  let nearest = Infinity
  let before = 0
  let walked = 0
  for (const [from, to] of segmentsOf(route)) {
    const length = lengthOf([from, to])
    const along = (point.x - from.x) * (to.x - from.x) + (point.y - from.y) * (to.y - from.y)
    const share = length === 0 ? 0 : Math.min(Math.max(along / length ** 2, 0), 1)
    const distance = lengthOf([point, between(from, to, share)])
    if (distance < nearest) {
      nearest = distance
      before = walked + share * length
    }
    walked += length
  }
  return walked === 0 ? 0 : before / walked
}

type Segment = readonly [from: Point, to: Point]

const segmentsOf = (route: Route): readonly Segment[] =>
  route.slice(1).map((to, place) => [route[place]!, to])

const lengthOf = ([from, to]: Segment): number => Math.hypot(to.x - from.x, to.y - from.y)

const between = (from: Point, to: Point, share: number): Point => ({
  x: from.x + (to.x - from.x) * share,
  y: from.y + (to.y - from.y) * share
})

const sum = (numbers: readonly number[]): number =>
  numbers.reduce((total, number) => total + number, 0)

/** Whether a line crosses a box. One that begins or ends within it lies in a frame, which is no obstacle. */
export function runsThrough(route: Route, { x, y, width, height }: Box): boolean {
  const [right, bottom] = [x + width, y + height]
  const isInside = (point: Point | undefined): boolean =>
    point !== undefined && point.x > x && point.x < right && point.y > y && point.y < bottom
  if (isInside(route[0]) || isInside(route.at(-1))) return false
  return segmentsOf(route).some(
    ([from, to]) =>
      Math.max(from.x, to.x) > x &&
      Math.min(from.x, to.x) < right &&
      Math.max(from.y, to.y) > y &&
      Math.min(from.y, to.y) < bottom
  )
}

/** What a turned box takes of the slide; the angle in degrees. */
export function rotatedExtent({ x, y, width, height }: Box, angle: number): Box {
  if (angle % 360 === 0) return { x, y, width, height }
  const [cos, sin] = [Math.cos, Math.sin].map((turn) => Math.abs(turn((angle / 180) * Math.PI)))
  const [wide, high] = [width * cos! + height * sin!, width * sin! + height * cos!]
  return { x: x + (width - wide) / 2, y: y + (height - high) / 2, width: wide, height: high }
}

/** The side of a box that a point is on, or next to. */
export function sideAt({ x, y }: Point, box: Box): Side {
  const distances: readonly (readonly [Side, number])[] = [
    ["top", Math.abs(y - box.y)],
    ["right", Math.abs(x - box.x - box.width)],
    ["bottom", Math.abs(y - box.y - box.height)],
    ["left", Math.abs(x - box.x)]
  ]
  return distances.toSorted(([, one], [, other]) => one - other)[0]![0]
}

/** Where a line meets a box, and the point beside the box that it goes through first. */
export interface RouteEnd {
  readonly attachment: Point
  readonly outside: Point
}

/**
 * The whole way from one box to another. `inner` are its corners, found for boxes that are met elsewhere: the
 * first and the last of them come into line with the ends. Without any, one corner does.
 */
export function joinRoute(start: RouteEnd, end: RouteEnd, inner: Route): Route {
  const corners = inner.length === 0 ? [bend(start, end)] : [...inner]
  if (inner.length > 0) {
    corners[0] = inLineWith(start, corners[0]!)
    corners[corners.length - 1] = inLineWith(end, corners.at(-1)!)
  }
  return simplified([start.attachment, start.outside, ...corners, end.outside, end.attachment])
}

const isLevel = ({ attachment, outside }: RouteEnd): boolean =>
  Math.abs(outside.x - attachment.x) >= Math.abs(outside.y - attachment.y)

const inLineWith = (end: RouteEnd, corner: Point): Point =>
  isLevel(end) ? { x: corner.x, y: end.outside.y } : { x: end.outside.x, y: corner.y }

/** Of two corners the one through which the line doesn't turn back on itself. */
function bend(start: RouteEnd, end: RouteEnd): Point {
  const corner = { x: start.outside.x, y: end.outside.y }
  const turnsBack = [start, end].some(
    ({ attachment, outside }) =>
      (outside.x - attachment.x) * (corner.x - outside.x) +
        (outside.y - attachment.y) * (corner.y - outside.y) <
      0
  )
  return turnsBack ? { x: end.outside.x, y: start.outside.y } : corner
}

/** Without points that lie on each other, and without those in the middle of a straight run. */
export function simplified(route: Route): Route {
  const kept: Point[] = []
  for (const point of route) {
    const last = kept.at(-1)
    if (last && isNear(last.x, point.x) && isNear(last.y, point.y)) continue
    const before = kept.at(-2)
    const isOnTheWay =
      before &&
      last &&
      ((isNear(last.x, before.x) && isNear(last.x, point.x)) ||
        (isNear(last.y, before.y) && isNear(last.y, point.y)))
    if (isOnTheWay) kept.pop()
    kept.push(point)
  }
  return kept
}

const isNear = (one: number, other: number): boolean => Math.abs(one - other) <= 1
