import { type Box, type Point, type Side, sideAt } from "../../diagram-router/routeGeometry.ts"

/** Where a line with corners begins or ends. All lengths are EMU. */
export interface ElbowEnd {
  readonly point: Point
  /** What it is glued to; a free end has nothing around it. */
  readonly box?: Box | undefined
}

/** The form of a line with corners. */
export interface Elbow {
  readonly pieces: 2 | 3 | 4 | 5
  /** Its first piece runs to the right in a frame that is turned like this. */
  readonly rotation: number
  /** Where it turns, in shares of its frame; lines may turn outside of it. Halfway where nothing is said. */
  readonly adjustValues: Readonly<Record<string, number>>
}

/** How far a line goes before it turns: a quarter of an inch. */
const STUB = 228_600
/** What a frame measures at least in which shares have a meaning. */
export const SMALLEST_FRAME = 12_700
const QUARTER_TURN = 5_400_000
/** Clockwise, a quarter turn each. */
const SIDES: readonly Side[] = ["right", "bottom", "left", "top"]

/**
 * Leaves one box and reaches the other from outside. A free end may be reached from any side: then a line keeps as
 * many pieces as it has, or else takes as few as it can.
 */
export function elbowBetween(start: ElbowEnd, end: ElbowEnd, pieces: number): Elbow {
  const elbows = sidesOf(start).flatMap((side) =>
    sidesOf(end).map((reached) => elbowFrom(start, side, end, reached))
  )
  const isKept = (elbow: Elbow) =>
    elbow.pieces === pieces && Object.keys(elbow.adjustValues).length === 0
  return elbows.find(isKept) ?? elbows.toSorted((one, other) => one.pieces - other.pieces)[0]!
}

const sidesOf = ({ point, box }: ElbowEnd): readonly Side[] => (box ? [sideAt(point, box)] : SIDES)

function elbowFrom(start: ElbowEnd, side: Side, end: ElbowEnd, endSide: Side): Elbow {
  const quarters = SIDES.indexOf(side)
  // Seen as if the line began in the middle of everything, and to the right.
  const seen = ({ x, y }: Point): Point => {
    const [right, down] = [x - start.point.x, y - start.point.y]
    const turns = [
      { x: right, y: down },
      { x: down, y: -right },
      { x: -right, y: -down },
      { x: -down, y: right }
    ]
    return turns[quarters]!
  }
  const goal = seen(end.point)
  const [own, other] = [seenBox(start, seen), seenBox(end, seen)]
  const reached = SIDES[(SIDES.indexOf(endSide) - quarters + SIDES.length) % SIDES.length]
  const elbow = (pieces: Elbow["pieces"], ...corners: readonly number[]): Elbow => ({
    pieces,
    rotation: quarters * QUARTER_TURN,
    adjustValues: Object.fromEntries(
      corners.map((corner, place) => [
        `adj${place + 1}`,
        shareOf(corner, place === 1 ? goal.y : goal.x)
      ])
    )
  })
  if (reached === "right") {
    const between = heightBetween(own, other)
    if (other.x > SMALLEST_FRAME && isAtHeight(other, 0)) {
      return elbow(5, other.x / 2, between, goal.x + STUB)
    }
    if (goal.x < own.x && isAtHeight(own, goal.y)) {
      return elbow(5, STUB, between, (goal.x + own.x) / 2)
    }
    return elbow(3, Math.max(goal.x, 0) + STUB)
  }
  if (reached === "left") {
    if (goal.x > SMALLEST_FRAME) return elbow(3)
    return elbow(5, STUB, heightBetween(own, other), goal.x - STUB)
  }
  // From above, or from below as seen in a mirror.
  const down = reached === "top" ? 1 : -1
  if (goal.x > SMALLEST_FRAME && goal.y * down > SMALLEST_FRAME) return elbow(2)
  const before = goal.y - down * STUB
  if (before * down < 0) {
    const isAhead = other.x > SMALLEST_FRAME
    return elbow(4, isAhead ? other.x / 2 : Math.max(0, other.x + other.width) + STUB, before)
  }
  const [edge, past] =
    down === 1
      ? [own.y + own.height, Math.min(before, own.y - STUB)]
      : [own.y, Math.max(before, own.y + own.height + STUB)]
  if ((goal.y - edge) * down > 0) return elbow(4, STUB, (edge + goal.y) / 2)
  return elbow(4, STUB, goal.x > 0 ? before : past)
}

function seenBox({ point, box }: ElbowEnd, seen: (point: Point) => Point): Box {
  const { x, y, width, height } = box ?? { ...point, width: 0, height: 0 }
  const [one, other] = [seen({ x, y }), seen({ x: x + width, y: y + height })]
  return {
    x: Math.min(one.x, other.x),
    y: Math.min(one.y, other.y),
    width: Math.abs(one.x - other.x),
    height: Math.abs(one.y - other.y)
  }
}

/** Whether a level line runs into it. */
const isAtHeight = (box: Box, y: number): boolean => box.y < y && y < box.y + box.height

const shareOf = (length: number, whole: number): number =>
  Math.round((100_000 * length) / (Math.abs(whole) < SMALLEST_FRAME ? SMALLEST_FRAME : whole))

/** Where a line gets through between two boxes, one above the other, or past them where they stand side by side. */
function heightBetween(one: Box, other: Box): number {
  const [bottom, otherBottom] = [one.y + one.height, other.y + other.height]
  if (other.y >= bottom) return (bottom + other.y) / 2
  if (one.y >= otherBottom) return (otherBottom + one.y) / 2
  const above = Math.min(one.y, other.y) - STUB
  const below = Math.max(bottom, otherBottom) + STUB
  return below < -above ? below : above
}
