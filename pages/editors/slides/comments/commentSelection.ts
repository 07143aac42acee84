/*
 * Builds the anchor of a comment from a slide and the selected elements, with the marked region or
 * else the one that covers them. Each element's text joins its own non-empty paragraphs, those of
 * its table cells and, by recursion through the group ids, those of its members, one per line.
 */
import type { SlideBounds } from "#shared/records/presentations/choices.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { coveringRegion, rotatedBoundingBox } from "../../slides-presenter/index.ts"
import type { SlideCommentAnchor } from "./DeckComments.ts"

/** What a comment on these elements is about. */
export const commentSelection = (
  { slideId, pptxSlideId, slideNumber, elements }: SlideState,
  selected: readonly ElementState[],
  region: SlideBounds = regionOf(selected)
): SlideCommentAnchor => ({
  type: "presentation",
  builderSlideId: slideId,
  pptxSlideId,
  slideNumber,
  region,
  selectedElements: selected.map((element) => ({
    id: element.elementId,
    text: textsIn(elements, element).join("\n")
  }))
})

/**
 * Turned elements count with the box around their rotated shape, and those without bounds are left
 * out.
 */
const regionOf = (elements: readonly ElementState[]): SlideBounds =>
  coveringRegion(
    elements.flatMap(({ bounds, rotation }) =>
      bounds ? [rotatedBoundingBox(bounds, rotation)] : []
    )
  )

/** Of a group with all that is in it, of a table with its cells. */
const textsIn = (
  elements: readonly ElementState[],
  { elementId, textParagraphs, table }: ElementState
): readonly string[] => [
  ...[{ textParagraphs }, ...(table?.cells ?? [])].flatMap((owner) =>
    owner.textParagraphs.flatMap(({ text }) => text || [])
  ),
  ...elements
    .filter(({ groupId }) => groupId === elementId)
    .flatMap((member) => textsIn(elements, member))
]
