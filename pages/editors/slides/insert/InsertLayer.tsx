/*
 * Lies over the slide while a tool is chosen and turns a click, a drag or Enter into a request for
 * a new element. Enter is handled here for all tools, while the pointer is left to LineLayer for
 * lines and to BoxLayer for the rest. An insert is handed to the interaction and onEnd follows at
 * once, without waiting for it. A cancelled pointer calls onEnd and inserts nothing.
 */
import { type PointerEvent, useEffect, useState } from "react"
import type { SlideBounds, SlidePoint } from "#shared/records/presentations/choices.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { squareFrameDrag } from "../../slides-presenter/index.ts"
import { boundsStyle } from "../selection/handles/placing.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { toSlidePoint } from "../surface/slidePlaces.ts"
import { badgeCursor } from "./badgeCursor.ts"
import {
  boxRequest,
  type BoxTool,
  insertBounds,
  type InsertTool,
  lineRequest,
  regionBetween
} from "./insertGeometry.ts"
import { DEFAULT_LINE_RATIO, LineLayer } from "./LineLayer.tsx"
import { glyphPath } from "./toolGlyphs.ts"

interface InsertLayerProps<Tool extends InsertTool = InsertTool> {
  readonly slide: SlideState
  readonly tool: Tool
  readonly onEnd: () => void
}

/** Takes the next press on the slide. By keys, Enter puts the new thing in the middle. */
export function InsertLayer({ slide, tool, onEnd }: InsertLayerProps) {
  const { interaction } = useOpenDeck().session
  useEffect(() => {
    const press = (event: KeyboardEvent): void => {
      // Enter in a field or on a button keeps its own meaning there, and so does a press that
      // something else has already handled.
      const isElsewhere =
        event.defaultPrevented ||
        (event.target instanceof Element &&
          event.target.closest("input, textarea, button, [contenteditable]") !== null)
      if (isElsewhere || event.key !== "Enter") return
      event.stopPropagation()
      event.preventDefault()
      void interaction.insertElement(requestInMiddle(tool, slide))
      onEnd()
    }
    // In the capture phase the window sees the key before the elements below it, and can stop it
    // there. The removal has to name the same phase to find the listener.
    addEventListener("keydown", press, { capture: true })
    return () => removeEventListener("keydown", press, { capture: true })
  }, [interaction, slide, tool, onEnd])

  const cursor = badgeCursor(glyphPath(tool))
  return tool.kind === "line" ? (
    <LineLayer slide={slide} tool={tool} cursor={cursor} onEnd={onEnd} />
  ) : (
    <BoxLayer slide={slide} tool={tool} cursor={cursor} onEnd={onEnd} />
  )
}

function requestInMiddle(tool: InsertTool, slide: SlideState) {
  const middle = { x: slide.width / 2, y: slide.height / 2 }
  if (tool.kind !== "line") {
    // The empty box is there to get a size from insertBounds. Only that size is used, and the
    // place is worked out again around the middle: a box of 200 by 100 on a slide of 1000 by 500
    // starts at (400, 200).
    const { width, height } = insertBounds({ ...middle, width: 0, height: 0 }, slide, tool)
    const bounds = { x: middle.x - width / 2, y: middle.y - height / 2, width, height }
    return boxRequest(tool, bounds)
  }
  // Half the length goes to each side: on a slide 1000 wide the line is 250 long and runs from x
  // 375 to 625.
  const reach = (slide.width * DEFAULT_LINE_RATIO) / 2
  const ends = {
    start: { x: middle.x - reach, y: middle.y },
    end: { x: middle.x + reach, y: middle.y }
  }
  return lineRequest(tool, ends, {})
}

/** A click puts the new thing there, a drag gives it its box. */
function BoxLayer({
  slide,
  tool,
  cursor,
  onEnd
}: InsertLayerProps<BoxTool> & { readonly cursor: string }) {
  const { interaction } = useOpenDeck().session
  const [start, setStart] = useState<SlidePoint | null>(null)
  // Stays null until the pointer moves after the press, so a plain click shows no frame.
  const [region, setRegion] = useState<SlideBounds | null>(null)
  const pointOf = (event: PointerEvent): SlidePoint =>
    toSlidePoint(slide, event.currentTarget.getBoundingClientRect(), event)
  /** With Shift it is a square. */
  const regionTo = (event: PointerEvent, from: SlidePoint): SlideBounds => {
    const drag = { start: from, current: pointOf(event) }
    const { current } = event.shiftKey ? squareFrameDrag(drag, slide) : drag
    return regionBetween(from, current, slide)
  }
  const release = (event: PointerEvent): void => {
    if (!start) return
    // Worked out anew from the release, since the region in state is null after a click without a
    // move.
    const drawn = regionTo(event, start)
    void interaction.insertElement(boxRequest(tool, insertBounds(drawn, slide, tool)))
    onEnd()
  }
  return (
    <div
      className="absolute inset-0 touch-none"
      style={{ cursor }}
      onPointerDown={(event) => {
        if (event.button !== 0) return
        event.stopPropagation()
        // With the capture, moves and the release still arrive here when the pointer leaves the
        // slide.
        event.currentTarget.setPointerCapture(event.pointerId)
        setStart(pointOf(event))
      }}
      // What is drawn gets the keys that follow: the focus stays on the slide.
      onMouseDown={(event) => event.preventDefault()}
      onPointerMove={(event) => {
        if (start) setRegion(regionTo(event, start))
      }}
      onPointerUp={release}
      onPointerCancel={onEnd}
    >
      {region && (
        <div className="absolute border border-accent" style={boundsStyle(region, slide)} />
      )}
    </div>
  )
}
