import type { Placement } from "./Gesture.ts"
import { lineLength } from "./lines.ts"
import { centreOf } from "./turning.ts"

type Shape = Omit<Placement, "lineConnections">

/** What brings something that is drawn in one place into another, in slide units. Null where it lies there. */
export function drawnMatrix(from: Shape, to: Shape): DOMMatrix | null {
  if (isSamePlace(from, to)) return null
  return from.lineEnds && to.lineEnds ? lineMatrix(from.lineEnds, to.lineEnds) : boxMatrix(from, to)
}

const scale = (length: number, drawn: number): number => (drawn === 0 ? 1 : length / drawn)

function boxMatrix(from: Shape, to: Shape): DOMMatrix {
  const [before, after] = [centreOf(from.bounds), centreOf(to.bounds)]
  return new DOMMatrix()
    .translate(after.x, after.y)
    .rotate(to.rotation)
    .scale(scale(to.bounds.width, from.bounds.width), scale(to.bounds.height, from.bounds.height))
    .rotate(-from.rotation)
    .translate(-before.x, -before.y)
}

/** A line grows along itself alone, and keeps its thickness. */
function lineMatrix(
  from: NonNullable<Shape["lineEnds"]>,
  to: NonNullable<Shape["lineEnds"]>
): DOMMatrix {
  const angleOf = ({ start, end }: typeof from): number =>
    (Math.atan2(end.y - start.y, end.x - start.x) * 180) / Math.PI
  const drawn = lineLength(from)
  return new DOMMatrix()
    .translate(to.start.x, to.start.y)
    .rotate(angleOf(to))
    .scale(drawn === 0 ? 1 : lineLength(to) / drawn, 1)
    .rotate(-angleOf(from))
    .translate(-from.start.x, -from.start.y)
}

/** Files count in whole units of their own, a hundredth of ours. */
const ROUNDING = 0.05

function isSamePlace(one: Shape, other: Shape): boolean {
  const values = ({ bounds, rotation, lineEnds }: Shape): readonly number[] => [
    bounds.x,
    bounds.y,
    bounds.width,
    bounds.height,
    rotation,
    ...(lineEnds ? [lineEnds.start.x, lineEnds.start.y, lineEnds.end.x, lineEnds.end.y] : [])
  ]
  const others = values(other)
  return values(one).every((value, place) => Math.abs(value - others[place]!) < ROUNDING)
}
