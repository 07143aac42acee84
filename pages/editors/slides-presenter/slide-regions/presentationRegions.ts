import type { SlideBounds } from "#shared/records/presentations/choices.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { rotatedBoundingBox } from "./boxes.ts"

/** In units of the slide: so near its edges something still fills it. */
const SELECTION_CONTAINMENT_TOLERANCE = 2
/** Touching something does not mean it. */
const MIN_SELECTED_AREA_RATIO = 0.5

type Size = Pick<SlideState, "width" | "height">

/** Whether it is a background. */
export const isFullSlidePresentationElement = ({
  bounds,
  slide
}: {
  readonly bounds: SlideBounds | null
  readonly slide: Size
}): boolean =>
  bounds !== null &&
  bounds.x <= SELECTION_CONTAINMENT_TOLERANCE &&
  bounds.y <= SELECTION_CONTAINMENT_TOLERANCE &&
  bounds.x + bounds.width >= slide.width - SELECTION_CONTAINMENT_TOLERANCE &&
  bounds.y + bounds.height >= slide.height - SELECTION_CONTAINMENT_TOLERANCE

/** What a marked region means. Parts of groups and backgrounds are never meant. */
export const getPresentationElementsInRegion = <
  Element extends Pick<ElementState, "bounds" | "groupId" | "rotation">
>({
  elements,
  region,
  slide
}: {
  readonly elements: readonly Element[]
  readonly region: SlideBounds
  readonly slide: Size
}): readonly Element[] =>
  elements.filter(({ bounds, groupId, rotation }) => {
    if (!bounds || groupId !== null) return false
    const drawn = rotatedBoundingBox(bounds, rotation)
    return (
      getCoveredShare(drawn, region) >= MIN_SELECTED_AREA_RATIO &&
      !isFullSlidePresentationElement({ bounds: drawn, slide })
    )
  })

/** Of a straight line, which has no area, the share of its length. */
const getCoveredShare = (box: SlideBounds, region: SlideBounds): number =>
  getCoveredPart(box.x, box.width, region.x, region.width) *
  getCoveredPart(box.y, box.height, region.y, region.height)

function getCoveredPart(start: number, size: number, from: number, length: number): number {
  const isInside = start >= from && start <= from + length
  if (size === 0) return isInside ? 1 : 0
  const covered = Math.min(start + size, from + length) - Math.max(start, from)
  return Math.max(covered, 0) / size
}

interface CommentPlace {
  readonly elements: readonly Pick<ElementState, "bounds" | "elementId">[]
  /** What was marked for the comment. */
  readonly fallbackRegion: SlideBounds
  readonly selectedElements: readonly { readonly id: string }[]
}

/** Where the mark of a comment points. It follows what was commented on, for as long as that is there. */
export function getPresentationCommentAnchorRegion({
  elements,
  fallbackRegion,
  selectedElements
}: CommentPlace): SlideBounds {
  const ids = new Set(selectedElements.map(({ id }) => id))
  let largest: SlideBounds | undefined
  for (const { bounds, elementId } of elements) {
    if (!bounds || !ids.has(elementId)) continue
    if (!largest || areaOf(bounds) > areaOf(largest)) largest = bounds
  }
  return largest ?? fallbackRegion
}

const areaOf = ({ width, height }: SlideBounds): number => width * height
