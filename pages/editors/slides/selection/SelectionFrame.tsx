/*
 * Draws the frame of a selected element and turns presses on its parts into grabs. Elements with
 * two ends get a line with a point at each end, all others a box with resize handles, strips to
 * move by and corner zones to turn by. Every press ends in `onGrab` with a handle that says what
 * the gesture will do; nothing is moved here. Sizes in slide units are multiplied by the stage's
 * width over the slide's to get pixels.
 */
import type { PointerEvent } from "react"
import type { SlideBounds } from "#shared/records/presentations/choices.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { cn } from "../../../base/design-system/index.ts"
import { rotatedBoundingBox } from "../../slides-presenter/index.ts"
import { diagramEndsOf } from "../gestures/diagrams.ts"
import type { Handle, HandleAnchor, Placement } from "../gestures/Gesture.ts"
import {
  boundsStyle,
  handleStyle,
  lineHitStyle,
  pointStyle,
  type Room,
  zonePlacement
} from "./handles/placing.ts"
import { resizeHandleClass } from "./handles/resizeHandleClass.ts"
import { rotationCursor } from "./handles/rotationCursor.ts"
import type { StageFrame } from "./useStageFrame.ts"

interface SelectionFrameProps {
  readonly element: ElementState
  readonly placement: Placement
  readonly slide: SlideState
  readonly stage: StageFrame
  /** Several have none: they can only be moved together. */
  readonly hasHandles: boolean
  /**
   * The handle carries the kind of gesture and, for a resize, the side or corner, or, for a line,
   * the end.
   */
  readonly onGrab: (event: PointerEvent, element: ElementState, handle: Handle) => void
}

/**
 * -1 is left or top, 1 is right or bottom, and 0 is the middle.
 */
const SIDES: readonly HandleAnchor[] = [
  { horizontal: 0, vertical: -1 },
  { horizontal: 1, vertical: 0 },
  { horizontal: 0, vertical: 1 },
  { horizontal: -1, vertical: 0 }
]
const CORNERS: readonly HandleAnchor[] = [
  { horizontal: -1, vertical: -1 },
  { horizontal: 1, vertical: -1 },
  { horizontal: 1, vertical: 1 },
  { horizontal: -1, vertical: 1 }
]
/**
 * Unique among sides and corners together, since a side has exactly one 0 and a corner none.
 */
const keyOf = ({ horizontal, vertical }: HandleAnchor): string => `${horizontal},${vertical}`

/** Files can turn these; a table or a chart always stands upright. */
const canRotate = ({ kind }: ElementState): boolean =>
  kind === "shape" || kind === "image" || kind === "group"

/** In pixels. */
const ROOM_BETWEEN_SIDES = 20
/**
 * Measured against the longer side. Below it only the bottom right corner is left.
 */
const ROOM_BETWEEN_CORNERS = 32

/** Small elements have fewer, or nothing would be left of them to move them by. */
function handlesFor({ width, height }: SlideBounds, scale: number): readonly HandleAnchor[] {
  const isTiny = Math.max(width, height) * scale < ROOM_BETWEEN_CORNERS
  if (isTiny) return [{ horizontal: 1, vertical: 1 }]
  // The handles at top and bottom need height between them, those at left and right need width. At
  // a scale of 0.5 an element of 200 by 30 is 100 by 15 pixels: top and bottom go, left and right
  // stay.
  const sides = SIDES.filter(
    ({ horizontal }) => (horizontal === 0 ? height : width) * scale >= ROOM_BETWEEN_SIDES
  )
  return [...sides, ...CORNERS]
}

/** What shows that an element is selected, and what one grabs it by. */
export function SelectionFrame(props: SelectionFrameProps) {
  const { placement, slide, stage, hasHandles, element } = props
  const { bounds, rotation } = placement
  // The placement goes first, as it may hold ends that are just being dragged.
  const lineEnds = placement.lineEnds ?? diagramEndsOf(element)
  if (lineEnds) return <LineFrame {...props} lineEnds={lineEnds} />
  // The outline lets presses through to the element, and only the parts on it take them. The
  // resize handles come after it, so they lie over the strips where both meet.
  return (
    <>
      <div
        className="pointer-events-none absolute outline-[1.5px] outline-[#3b82f6]"
        style={boundsStyle(bounds, slide, rotation)}
      >
        {hasHandles && element.canTransform && <Surroundings {...props} />}
      </div>
      {hasHandles &&
        element.canTransform &&
        handlesFor(bounds, stage.width / slide.width).map((anchor) => (
          <div
            key={keyOf(anchor)}
            className={cn(
              "pointer-events-auto absolute -translate-1/2",
              resizeHandleClass(anchor, rotation)
            )}
            style={handleStyle(bounds, slide, anchor, rotation)}
            onPointerDown={(event) => props.onGrab(event, element, { kind: "resize", ...anchor })}
          />
        ))}
    </>
  )
}

/**
 * Strips that lie wholly outside the frame, so a press inside still reaches the text. The class
 * string also serves as the key.
 */
const RIMS = [
  "-top-3 left-0 h-3 w-full",
  "-bottom-3 left-0 h-3 w-full",
  "top-0 -left-3 h-full w-3",
  "top-0 -right-3 h-full w-3"
]

/** Beside its sides one moves an element that is full of text, and beside its corners one turns it. */
function Surroundings({ element, placement, slide, stage, onGrab }: SelectionFrameProps) {
  const { bounds, rotation } = placement
  const box = rotatedBoundingBox(bounds, rotation)
  const scale = stage.width / slide.width
  // How far each corner zone may reach, in pixels. On a slide 1000 wide at a scale of 0.5, an
  // element at x 100 with width 200 has 50 to its left and 350 to its right, plus what lies around
  // the stage. A turned element gets no such limits.
  const room: Room =
    rotation === 0
      ? {
          left: stage.around.left + box.x * scale,
          top: stage.around.top + box.y * scale,
          right: stage.around.right + (slide.width - box.x - box.width) * scale,
          bottom: stage.around.bottom + (slide.height - box.y - box.height) * scale
        }
      : {}
  // All four corners send the same grab. Only their place and cursor differ.
  return (
    <>
      {RIMS.map((rim) => (
        <div
          key={rim}
          className={cn("pointer-events-auto absolute cursor-move", rim)}
          onPointerDown={(event) => onGrab(event, element, { kind: "move" })}
        />
      ))}
      {canRotate(element) &&
        CORNERS.map((anchor) => (
          <div
            key={keyOf(anchor)}
            className="pointer-events-auto absolute"
            style={{
              ...zonePlacement(anchor, room),
              cursor: rotationCursor(anchor, rotation, "clockwise")
            }}
            onPointerDown={(event) => onGrab(event, element, { kind: "rotate" })}
          />
        ))}
    </>
  )
}

/**
 * The points come after the strip, so a press on an end takes the end and not the whole line.
 * Without handles the points let presses through.
 */
function LineFrame({
  element,
  lineEnds,
  slide,
  stage,
  hasHandles,
  onGrab
}: SelectionFrameProps & { readonly lineEnds: NonNullable<Placement["lineEnds"]> }) {
  // Asks the element again, since `lineEnds` looks the same for both kinds. Only a real line gets
  // a strip to move it by.
  const kind = diagramEndsOf(element) ? "diagramEnd" : "lineEnd"
  return (
    <>
      <div
        className={cn("absolute", kind === "lineEnd" && "pointer-events-auto cursor-move")}
        style={lineHitStyle(lineEnds, slide, stage.width)}
        onPointerDown={(event) => onGrab(event, element, { kind: "move" })}
      />
      {(["start", "end"] as const).map((end) => (
        <div
          key={end}
          className={cn(
            "absolute size-3 -translate-1/2 rounded-full border-[1.5px] border-[#3b82f6] bg-[white] shadow-sm",
            hasHandles ? "pointer-events-auto cursor-crosshair" : "pointer-events-none"
          )}
          style={pointStyle(lineEnds[end], slide)}
          onPointerDown={(event) => onGrab(event, element, { kind, end })}
        />
      ))}
    </>
  )
}
