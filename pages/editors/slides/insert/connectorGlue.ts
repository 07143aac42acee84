/*
 * Turns the ends of a line from pixels into slide units and glues them to connection sites in
 * reach. The start is settled first, because a straight line is levelled from where the start came
 * to lie.
 */
import type { SlidePoint } from "#shared/records/presentations/choices.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import {
  CONNECTION_SITE_SNAP_RADIUS,
  type ConnectionTarget,
  connectionTargetsNear,
  type GluedPoint,
  gluePoint,
  STRAIGHT_LINE_TOLERANCE
} from "../gestures/connectionSites.ts"
import type { LineEnds } from "../gestures/Gesture.ts"
import { isStraightLine, straightenedEnd } from "../gestures/lines.ts"

type Size = Pick<SlideState, "width" | "height">

export interface GluedLine {
  readonly start: GluedPoint
  readonly end: GluedPoint
  /** Those that show where the end could be glued. */
  readonly near: readonly ConnectionTarget[]
}

/** Where the ends of a line stick that is being drawn. They come in pixels of the drawn slide. */
export function connectorGlue(
  ends: LineEnds,
  rendered: Size,
  slide: Size,
  targets: readonly ConnectionTarget[],
  isStraight: boolean
): GluedLine {
  // Slide units in a pixel: 1000 drawn 500 wide gives 2. The radius grows by it too, so the reach
  // on screen stays the same at any scale.
  const unit = slide.width / rendered.width
  const toSlide = ({ x, y }: SlidePoint): SlidePoint => ({
    x: x * unit,
    y: (y / rendered.height) * slide.height
  })
  const radius = CONNECTION_SITE_SNAP_RADIUS * unit
  const start = gluePoint(toSlide(ends.start), targets, radius)
  const drawnEnd = toSlide(ends.end)
  // Straightened before it is glued, and then only sites within the tolerance of a straight line
  // are taken.
  const end = isStraight
    ? gluePoint(straightenedEnd(start.point, drawnEnd), targets, radius, (site) =>
        isStraightLine(start.point, site, STRAIGHT_LINE_TOLERANCE * unit)
      )
    : gluePoint(drawnEnd, targets, radius)
  return { start, end, near: connectionTargetsNear(end.point, targets, unit) }
}
