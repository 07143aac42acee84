/*
 * Finds the elements that a drawn box selects: those outside any group and smaller than the slide,
 * with at least half the area of their outer box inside it.
 */
import type { SlideBounds, SlidePoint } from "#shared/records/presentations/choices.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { outerBox } from "../gestures/turning.ts"

/** So much of an element has to lie in the region. */
const MINIMUM_SHARE = 0.5

export const regionBetween = (from: SlidePoint, to: SlidePoint): SlideBounds => ({
  x: Math.min(from.x, to.x),
  y: Math.min(from.y, to.y),
  width: Math.abs(to.x - from.x),
  height: Math.abs(to.y - from.y)
})

/** What somebody means who draws a box around it. */
export const elementsInRegion = (slide: SlideState, region: SlideBounds): readonly ElementState[] =>
  slide.elements.filter((element) => {
    if (!element.bounds || element.groupId !== null || coversSlide(element, slide)) return false
    const box = outerBox(element.bounds, element.rotation)
    return (
      shareWithin(box.x, box.width, region.x, region.width) *
        shareWithin(box.y, box.height, region.y, region.height) >=
      MINIMUM_SHARE
    )
  })

/** As a background does. */
export const coversSlide = (
  { bounds }: Pick<ElementState, "bounds">,
  { width, height }: Pick<SlideState, "width" | "height">
): boolean =>
  bounds !== null &&
  bounds.x <= 1 &&
  bounds.y <= 1 &&
  bounds.x + bounds.width >= width - 1 &&
  bounds.y + bounds.height >= height - 1

/**
 * Works along one axis: a start of 0 and length of 100 against a region from 40 reaching 100 give
 * 0.6. The same on the other axis makes 0.36, too little to select.
 */
function shareWithin(start: number, length: number, from: number, reach: number): number {
  // A level line has no height.
  if (length === 0) return start >= from && start <= from + reach ? 1 : 0
  // Spans that lie apart give a negative overlap. Without the floor of 0, two negatives would
  // multiply into a positive share.
  return Math.max(Math.min(start + length, from + reach) - Math.max(start, from), 0) / length
}
