import type { CSSProperties } from "react"
import type { SlideBounds, SlidePoint } from "#shared/records/presentations/choices.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import type { HandleAnchor, LineEnds } from "../../gestures/Gesture.ts"
import { lineLength } from "../../gestures/lines.ts"
import { centreOf, turned } from "../../gestures/turning.ts"

type SlideSize = Pick<SlideState, "width" | "height">

// In pixels of the screen, however large the slide is.

const CORNER_HANDLE_SIZE = 16
const ROTATION_ZONE_SIZE = 20
const LINE_HIT_THICKNESS = 14

const percent = (share: number): string => `${share * 100}%`
const turn = (rotation: number): CSSProperties =>
  rotation === 0 ? {} : { rotate: `${rotation}deg` }

/** A box over the slide, however large that is drawn. */
export const boundsStyle = (
  { x, y, width, height }: SlideBounds,
  slide: SlideSize,
  rotation = 0
): CSSProperties => ({
  left: percent(x / slide.width),
  top: percent(y / slide.height),
  width: percent(width / slide.width),
  height: percent(height / slide.height),
  ...turn(rotation)
})

export const pointStyle = ({ x, y }: SlidePoint, slide: SlideSize): CSSProperties => ({
  left: percent(x / slide.width),
  top: percent(y / slide.height)
})

const along = (share: number): string => `calc(${percent(share)} - ${CORNER_HANDLE_SIZE}px)`

/** A handle lies centred on its point. Those of sides end where those of corners begin. */
export function handleStyle(
  bounds: SlideBounds,
  slide: SlideSize,
  { horizontal, vertical }: HandleAnchor,
  rotation: number
): CSSProperties {
  const centre = centreOf(bounds)
  const offset = { x: (horizontal * bounds.width) / 2, y: (vertical * bounds.height) / 2 }
  const { x, y } = turned(offset, rotation)
  return {
    ...pointStyle({ x: centre.x + x, y: centre.y + y }, slide),
    ...(horizontal === 0 && { width: along(bounds.width / slide.width) }),
    ...(vertical === 0 && { height: along(bounds.height / slide.height) }),
    ...turn(rotation)
  }
}

/** Along a line, and easier to grab than the line itself. `frameWidth` is that of the drawn slide, in pixels. */
export function lineHitStyle(ends: LineEnds, slide: SlideSize, frameWidth: number): CSSProperties {
  const { start, end } = ends
  const length = (lineLength(ends) * frameWidth) / slide.width
  return {
    ...pointStyle(start, slide),
    width: Math.max(length, LINE_HIT_THICKNESS),
    height: LINE_HIT_THICKNESS,
    transformOrigin: "left center",
    transform: `translateY(-50%) rotate(${Math.atan2(end.y - start.y, end.x - start.x)}rad)`
  }
}

/** Free pixels between a box and the edge of what is visible. A side without a value has enough. */
export interface Room {
  readonly left?: number
  readonly top?: number
  readonly right?: number
  readonly bottom?: number
}

/** Where one turns an element: beside its corner, and over it where there is no room beside it. */
export function zonePlacement({ horizontal, vertical }: HandleAnchor, room: Room): CSSProperties {
  const [left, width] = zoneOnAxis(horizontal, room.left, room.right)
  const [top, height] = zoneOnAxis(vertical, room.top, room.bottom)
  return { left, width, top, height }
}

function zoneOnAxis(
  side: -1 | 0 | 1,
  before = Infinity,
  behind = Infinity
): readonly [offset: string, size: string] {
  if (side === 0) return ["0px", "100%"]
  const missing = Math.max(ROTATION_ZONE_SIZE - (side === -1 ? before : behind), 0)
  const offset = side === -1 ? `${missing - ROTATION_ZONE_SIZE}px` : `calc(100% - ${missing}px)`
  return [offset, `${ROTATION_ZONE_SIZE}px`]
}
