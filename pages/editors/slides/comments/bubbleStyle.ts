import type { CSSProperties } from "react"
import type { SlideBounds } from "#shared/records/presentations/choices.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"

// In pixels of the window.

const COMMENT_BUBBLE_WIDTH = 376
const MARGIN = 12
/** With less above it, a region has its box below. */
const ROOM_ABOVE = 180

/** Where the box of a comment stands: above what it is about, or below. */
export function bubbleStyle(
  region: SlideBounds,
  slide: Pick<SlideState, "width" | "height">,
  frame: Pick<DOMRect, "left" | "top" | "width" | "height">
): CSSProperties {
  const left = frame.left + (region.x / slide.width) * frame.width
  const top = frame.top + (region.y / slide.height) * frame.height
  const bottom = frame.top + ((region.y + region.height) / slide.height) * frame.height
  const rightLimit = Math.max(MARGIN, innerWidth - COMMENT_BUBBLE_WIDTH - MARGIN)
  const isBelow = top < ROOM_ABOVE
  return {
    left: Math.min(Math.max(left, MARGIN), rightLimit),
    top: isBelow ? bottom + MARGIN : top - MARGIN,
    transform: isBelow ? undefined : "translateY(-100%)",
    width: COMMENT_BUBBLE_WIDTH
  }
}
