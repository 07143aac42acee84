import type { SourceTransform } from "#engines/presentation/index.ts"
import type { SlidePoint } from "#shared/records/presentations/choices.ts"

export interface LineEnds {
  readonly start: SlidePoint
  readonly end: SlidePoint
}

/** A line runs from one corner of its frame to the opposite one, in the frame's own unit. */
export const lineEndsOf = (frame: SourceTransform): LineEnds => ({
  start: pointInFrame({ x: 0, y: 0 }, frame),
  end: pointInFrame({ x: frame.width, y: frame.height }, frame)
})

/** Where something is seen that is drawn there from the top left corner of a frame, which may be turned and flipped. */
export function pointInFrame({ x, y }: SlidePoint, frame: SourceTransform): SlidePoint {
  const inside = {
    x: (frame.flipHorizontal ? -1 : 1) * (x - frame.width / 2),
    y: (frame.flipVertical ? -1 : 1) * (y - frame.height / 2)
  }
  return turned(inside, radians(frame.rotation), centreOf(frame))
}

export interface LineFrame {
  readonly offsetX: number
  readonly offsetY: number
  readonly width: number
  readonly height: number
  readonly flipHorizontal: boolean
  readonly flipVertical: boolean
}

/** The frame of a line between two points. Lines with corners are often turned, and stay so. */
export function lineFrameOf({ start, end }: LineEnds, rotation = 0): LineFrame {
  const centre = { x: (start.x + end.x) / 2, y: (start.y + end.y) / 2 }
  const way = turned({ x: end.x - start.x, y: end.y - start.y }, -radians(rotation))
  const [width, height] = [Math.round(Math.abs(way.x)), Math.round(Math.abs(way.y))]
  return {
    offsetX: Math.round(centre.x - width / 2),
    offsetY: Math.round(centre.y - height / 2),
    width,
    height,
    flipHorizontal: width > 0 && way.x < 0,
    flipVertical: height > 0 && way.y < 0
  }
}

/** Where a point goes that is fixed to a frame. */
export function movedPoint(
  point: SlidePoint,
  before: SourceTransform,
  after: SourceTransform
): SlidePoint {
  const from = centreOf(before)
  const inside = turned({ x: point.x - from.x, y: point.y - from.y }, -radians(before.rotation))
  const scaled = {
    x: before.width === 0 ? inside.x : (inside.x * after.width) / before.width,
    y: before.height === 0 ? inside.y : (inside.y * after.height) / before.height
  }
  return turned(scaled, radians(after.rotation), centreOf(after))
}

const centreOf = ({ offsetX, offsetY, width, height }: SourceTransform): SlidePoint => ({
  x: offsetX + width / 2,
  y: offsetY + height / 2
})

const radians = (angle = 0): number => (angle / 60_000 / 180) * Math.PI

function turned({ x, y }: SlidePoint, angle: number, centre = { x: 0, y: 0 }): SlidePoint {
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)]
  return { x: centre.x + x * cos - y * sin, y: centre.y + x * sin + y * cos }
}
