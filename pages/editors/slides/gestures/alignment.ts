import type { SlideBounds } from "#shared/records/presentations/choices.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { rotatedBoundingBox } from "../../slides-presenter/index.ts"
import type { Gesture, Placement } from "./Gesture.ts"

export type Axis = "x" | "y"
type SlideSize = Pick<SlideState, "width" | "height">

export interface Interval {
  readonly start: number
  readonly end: number
}

export type Intervals = Readonly<Record<Axis, Interval>>
export type BoxPoint = "start" | "center" | "end"

/** A box that may come to lie in line with others. */
export interface Alignment {
  readonly box: Intervals
  readonly others: readonly Intervals[]
  /** Those of its points that the gesture moves. */
  readonly points: Readonly<Record<Axis, readonly BoxPoint[]>>
  readonly slide: SlideSize
}

export interface AlignmentLine {
  readonly position: number
  /** Which points of the box may lie on it. */
  readonly points: readonly BoxPoint[]
  /** What its element covers on the other axis; null for lines of the slide. */
  readonly across: Interval | null
}

export interface Guide extends Interval {
  /** The one on which its position is measured: a guide on "x" is upright. */
  readonly axis: Axis
  readonly position: number
}

const ANY_POINT: readonly BoxPoint[] = ["start", "center", "end"]
const CENTER: readonly BoxPoint[] = ["center"]
const EDGES: readonly BoxPoint[] = ["start", "end"]
const AXES: readonly Axis[] = ["x", "y"]
const OTHER_AXIS = { x: "y", y: "x" } as const

/** In slide units: what is drawn less than this apart looks as if it lay on one line. */
const ON_LINE = 0.01
const SLIDE_SPAN_TOLERANCE = 1

/** Null for gestures that nothing pulls. */
export function gestureAlignment(
  { handle, elementIds }: Gesture,
  draft: Placement,
  slide: Pick<SlideState, "width" | "height" | "elements">
): Alignment | null {
  if (handle.kind !== "move" && handle.kind !== "resize") return null
  // Sides that lie at an angle are in line with nothing.
  if (handle.kind === "resize" && draft.rotation !== 0) return null
  const points =
    handle.kind === "move"
      ? { x: ANY_POINT, y: ANY_POINT }
      : { x: side(handle.horizontal), y: side(handle.vertical) }
  return {
    box: intervalsOf(rotatedBoundingBox(draft.bounds, draft.rotation)),
    others: slide.elements.flatMap((element) =>
      element.bounds && isStill(element, elementIds)
        ? [intervalsOf(rotatedBoundingBox(element.bounds, element.rotation))]
        : []
    ),
    points,
    slide
  }
}

const side = (anchor: -1 | 0 | 1): readonly BoxPoint[] =>
  anchor === 0 ? [] : anchor === -1 ? ["start"] : ["end"]

/** Lines follow what they are glued to, and what is in a group has no place of its own. */
const isStill = ({ elementId, groupId, kind }: ElementState, carried: readonly string[]): boolean =>
  groupId === null && kind !== "connector" && !carried.includes(elementId)

const intervalsOf = ({ x, y, width, height }: SlideBounds): Intervals => ({
  x: { start: x, end: x + width },
  y: { start: y, end: y + height }
})

/** Those that come first win where two are equally near. */
export function alignmentLines(
  axis: Axis,
  others: readonly Intervals[],
  slide: SlideSize
): readonly AlignmentLine[] {
  const length = axis === "x" ? slide.width : slide.height
  const ofSlide = (share: number, points: readonly BoxPoint[]): AlignmentLine => ({
    position: length * share,
    points,
    across: null
  })
  return [
    ofSlide(1 / 2, ANY_POINT),
    ofSlide(1 / 4, CENTER),
    ofSlide(3 / 4, CENTER),
    ...others.flatMap((other): AlignmentLine[] => {
      const { start, end } = other[axis]
      // A background is no neighbour.
      if (start <= SLIDE_SPAN_TOLERANCE && end >= length - SLIDE_SPAN_TOLERANCE) return []
      const across = other[OTHER_AXIS[axis]]
      return [
        { position: start, points: EDGES, across },
        { position: (start + end) / 2, points: CENTER, across },
        { position: end, points: EDGES, across }
      ]
    })
  ]
}

/** What brings the box onto the nearest line of each axis, if one is nearer than the radius. */
export function alignmentShift(
  { box, others, points, slide }: Alignment,
  radius: number
): { readonly x: number; readonly y: number } {
  const shiftOn = (axis: Axis): number => {
    let nearest = radius
    let shift = 0
    for (const line of alignmentLines(axis, others, slide)) {
      for (const point of line.points) {
        if (!points[axis].includes(point)) continue
        const distance = line.position - placeOf(point, box[axis])
        if (Math.abs(distance) >= nearest) continue
        nearest = Math.abs(distance)
        shift = distance
      }
    }
    return shift
  }
  return { x: shiftOn("x"), y: shiftOn("y") }
}

/** Joins the box to what it is in line with. */
export function alignedGuides({ box, others, points, slide }: Alignment): readonly Guide[] {
  return AXES.flatMap((axis) => {
    const across = OTHER_AXIS[axis]
    const met = new Map<number, AlignmentLine[]>()
    for (const line of alignmentLines(axis, others, slide)) {
      const position = points[axis]
        .filter((point) => line.points.includes(point))
        .map((point) => placeOf(point, box[axis]))
        .find((place) => Math.abs(place - line.position) < ON_LINE)
      if (position === undefined) continue
      const lines = met.get(position)
      if (lines) lines.push(line)
      else met.set(position, [line])
    }
    return Array.from(met, ([position, lines]): Guide => {
      const reaches = lines.map((line) => line.across)
      if (reaches.includes(null)) {
        return { axis, position, start: 0, end: across === "x" ? slide.width : slide.height }
      }
      const all = [box[across], ...reaches.flatMap((reach) => reach ?? [])]
      return {
        axis,
        position,
        start: Math.min(...all.map(({ start }) => start)),
        end: Math.max(...all.map(({ end }) => end))
      }
    })
  })
}

const placeOf = (point: BoxPoint, { start, end }: Interval): number =>
  point === "start" ? start : point === "end" ? end : (start + end) / 2
