/*
 * Previews a new line under the pointer and inserts it on release. Each pointer position goes
 * through connectorGlue, which turns pixels into slide units and pulls the ends onto sites nearby.
 * Before the press only the sites near the pointer are shown, and after it the line as well. The
 * release works out the line once more from its own event, so it does not depend on the last move.
 */
import { type PointerEvent, useState } from "react"
import type { SlidePoint } from "#shared/records/presentations/choices.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { distance } from "../gestures/lines.ts"
import { PresentationConnectionSites } from "../gestures/PresentationConnectionSites.tsx"
import { MIN_SHAPE_SIZE } from "../gestures/resolveGestureDraft.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { connectorGlue, type GluedLine } from "./connectorGlue.ts"
import { linePath, lineRequest, type LineTool } from "./insertGeometry.ts"

interface LineLayerProps {
  readonly slide: SlideState
  readonly tool: LineTool
  readonly cursor: string
  readonly onEnd: () => void
}

/** Of the slide's width: what a click alone puts there. */
export const DEFAULT_LINE_RATIO = 0.25

/** Draws a line whose ends stick to what they come near. With Shift it is level, upright or diagonal. */
export function LineLayer({ slide, tool, cursor, onEnd }: LineLayerProps) {
  const { interaction } = useOpenDeck().session
  /** In pixels of the drawn slide. */
  const [start, setStart] = useState<SlidePoint | null>(null)
  // Unlike the start above, its points are in slide units, which is why the preview's viewBox has
  // the size of the slide.
  const [line, setLine] = useState<GluedLine | null>(null)

  const follow = (event: PointerEvent, from: SlidePoint | null): GluedLine => {
    const frame = event.currentTarget.getBoundingClientRect()
    const end = { x: event.clientX - frame.left, y: event.clientY - frame.top }
    // Before the press the pointer stands for both ends. Shift counts only after it, as there is
    // no start to be level with, and only for the straight connector.
    const glued = connectorGlue(
      { start: from ?? end, end },
      frame,
      slide,
      slide.elements,
      event.shiftKey && from !== null && tool.shape === "straightConnector1"
    )
    setLine(glued)
    // Returned as well as stored, because release needs it before the next render.
    return glued
  }
  const release = (event: PointerEvent): void => {
    if (!start) return
    const { start: from, end } = follow(event, start)
    // Measured between the glued points, so a short drag with both ends stuck to the same site is
    // a click too.
    const isClick = distance(from.point, end.point) < MIN_SHAPE_SIZE
    const length = slide.width * DEFAULT_LINE_RATIO
    // On a slide 1000 wide, a click at x 100 gives a line from 100 to 350. This end is glued to
    // nothing, even where the start is.
    const to = isClick ? { point: { x: from.point.x + length, y: from.point.y } } : end
    // An end without a connection is left out altogether. The end made for a click has no such
    // property, hence the check with in.
    const connections = {
      ...(from.connection && { start: from.connection }),
      ...("connection" in to && to.connection && { end: to.connection })
    }
    const ends = { start: from.point, end: to.point }
    void interaction.insertElement(lineRequest(tool, ends, connections))
    onEnd()
  }
  return (
    <div
      className="absolute inset-0 touch-none"
      style={{ cursor }}
      onPointerDown={(event) => {
        if (event.button !== 0) return
        event.stopPropagation()
        event.currentTarget.setPointerCapture(event.pointerId)
        const frame = event.currentTarget.getBoundingClientRect()
        setStart({ x: event.clientX - frame.left, y: event.clientY - frame.top })
      }}
      // What is drawn gets the keys that follow: the focus stays on the slide.
      onMouseDown={(event) => event.preventDefault()}
      onPointerMove={(event) => follow(event, start)}
      onPointerUp={release}
      onPointerCancel={onEnd}
    >
      {line && start && (
        <svg
          viewBox={`0 0 ${slide.width} ${slide.height}`}
          className="pointer-events-none absolute inset-0 size-full overflow-visible"
        >
          <path
            d={linePath(tool, { start: line.start.point, end: line.end.point })}
            fill="none"
            stroke="#3b82f6"
            strokeWidth={2}
            vectorEffect="non-scaling-stroke"
          />
        </svg>
      )}
      {line && (
        <PresentationConnectionSites
          connection={line.end.connection}
          slide={slide}
          targets={line.near}
        />
      )}
    </div>
  )
}
