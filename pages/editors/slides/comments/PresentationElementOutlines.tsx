/*
 * Lays a box over each element whose id is among the selected ones, turned as the element is.
 */
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { boundsStyle } from "../selection/handles/placing.ts"

interface PresentationElementOutlinesProps {
  readonly elements: readonly ElementState[]
  readonly selectedElements: readonly { readonly id: string }[]
  readonly slide: Pick<SlideState, "width" | "height">
}

/** Marks the elements that a comment is about. */
export function PresentationElementOutlines({
  elements,
  selectedElements,
  slide
}: PresentationElementOutlinesProps) {
  const ids = new Set(selectedElements.map(({ id }) => id))
  // Goes through the slide's elements and not the ids, so an id that is no longer on the slide
  // draws nothing, and neither does an element without bounds.
  return elements.map(
    ({ elementId, bounds, rotation }) =>
      bounds &&
      ids.has(elementId) && (
        <div
          key={elementId}
          aria-hidden
          data-presentation-comment-outline=""
          className="pointer-events-none absolute border-2 border-[#3b82f6] bg-[#3b82f6]/10"
          style={boundsStyle(bounds, slide, rotation)}
        />
      )
  )
}
