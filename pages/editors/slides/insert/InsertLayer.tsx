import { type PointerEvent, useEffect, useState } from "react"
import type { SlideBounds, SlidePoint } from "#shared/records/presentations/choices.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { toSlidePoint } from "../surface/slidePlaces.ts"
import { boxRequest, insertBounds, type InsertTool, regionBetween } from "./insertGeometry.ts"

interface InsertLayerProps {
  readonly slide: SlideState
  readonly tool: InsertTool
  readonly onEnd: () => void
}

/** Takes the next press on the slide: a click puts the new thing there, a drag gives it its box. */
export function InsertLayer({ slide, tool, onEnd }: InsertLayerProps) {
  const { interaction } = useOpenDeck().session
  const [start, setStart] = useState<SlidePoint | null>(null)
  const [region, setRegion] = useState<SlideBounds | null>(null)

  useEffect(() => {
    const leave = (event: KeyboardEvent): void => {
      if (event.key !== "Escape") return
      event.stopPropagation()
      onEnd()
    }
    addEventListener("keydown", leave, { capture: true })
    return () => removeEventListener("keydown", leave, { capture: true })
  }, [onEnd])

  const pointOf = (event: PointerEvent): SlidePoint =>
    toSlidePoint(slide, event.currentTarget.getBoundingClientRect(), event)
  const release = (event: PointerEvent): void => {
    if (!start) return
    const drawn = regionBetween(start, pointOf(event), slide)
    void interaction.insertElement(boxRequest(tool, insertBounds(drawn, slide, tool)))
    onEnd()
  }
  return (
    <div
      className="absolute inset-0 cursor-crosshair"
      onPointerDown={(event) => {
        if (event.button !== 0) return
        event.stopPropagation()
        event.currentTarget.setPointerCapture(event.pointerId)
        setStart(pointOf(event))
      }}
      onPointerMove={(event) => {
        if (start) setRegion(regionBetween(start, pointOf(event), slide))
      }}
      onPointerUp={release}
      onPointerCancel={onEnd}
    >
      {region && (
        <div
          className="absolute border border-accent"
          style={{
            left: share(region.x, slide.width),
            top: share(region.y, slide.height),
            width: share(region.width, slide.width),
            height: share(region.height, slide.height)
          }}
        />
      )}
    </div>
  )
}

const share = (length: number, whole: number): string => `${(100 * length) / whole}%`
