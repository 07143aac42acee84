import type { Box, Point, Size, SlideElement } from "./Box.ts"
import { rotatedBoundingBox } from "./rotatedBoundingBox.ts"

/** In units of the slide: so near its edges something still fills it. */
const SELECTION_CONTAINMENT_TOLERANCE = 2
/** Touching something does not mean it. */
const MIN_SELECTED_AREA_RATIO = 0.5

/** Whether it is a background. */
export const isFullSlidePresentationElement = ({
  bounds,
  slide
}: {
  readonly bounds: Box
  readonly slide: Size
}): boolean =>
  bounds.x <= SELECTION_CONTAINMENT_TOLERANCE &&
  bounds.y <= SELECTION_CONTAINMENT_TOLERANCE &&
  bounds.x + bounds.width >= slide.width - SELECTION_CONTAINMENT_TOLERANCE &&
  bounds.y + bounds.height >= slide.height - SELECTION_CONTAINMENT_TOLERANCE

interface SlideDrag {
  /** In pixels of the drawn slide. They may lie beside it. */
  readonly start: Point
  readonly end: Point
  readonly renderedWidth: number
  readonly renderedHeight: number
  readonly slide: Size
}

/** What a drag has marked, in units of the slide. */
export function getPresentationSelectionRegion({
  start,
  end,
  renderedWidth,
  renderedHeight,
  slide
}: SlideDrag): Box {
  const [left, right] = sortWithin(start.x, end.x, renderedWidth)
  const [top, bottom] = sortWithin(start.y, end.y, renderedHeight)
  const scaleX = slide.width / renderedWidth
  const scaleY = slide.height / renderedHeight
  return {
    x: left * scaleX,
    y: top * scaleY,
    width: (right - left) * scaleX,
    height: (bottom - top) * scaleY
  }
}

function sortWithin(one: number, other: number, size: number): readonly [number, number] {
  const clamp = (value: number) => Math.min(Math.max(value, 0), size)
  return [clamp(Math.min(one, other)), clamp(Math.max(one, other))]
}

/** What a marked region means. Parts of groups and backgrounds are never meant. */
export const getPresentationElementsInRegion = <Element extends SlideElement>({
  elements,
  region,
  slide
}: {
  readonly elements: readonly Element[]
  readonly region: Box
  readonly slide: Size
}): readonly Element[] =>
  elements.filter(({ bounds, groupId, rotation }) => {
    if (!bounds || groupId) return false
    const drawn = rotatedBoundingBox(bounds, rotation)
    return (
      getCoveredShare(drawn, region) >= MIN_SELECTED_AREA_RATIO &&
      !isFullSlidePresentationElement({ bounds: drawn, slide })
    )
  })

/** Of a straight line, which has no area, the share of its length. */
const getCoveredShare = (box: Box, region: Box): number =>
  getCoveredPart(box.x, box.width, region.x, region.width) *
  getCoveredPart(box.y, box.height, region.y, region.height)

function getCoveredPart(start: number, size: number, from: number, length: number): number {
  const isInside = start >= from && start <= from + length
  if (size === 0) return isInside ? 1 : 0
  const covered = Math.min(start + size, from + length) - Math.max(start, from)
  return Math.max(covered, 0) / size
}

/** The smallest box that holds all. */
export function coveringRegion(regions: readonly [Box, ...Box[]]): Box {
  const x = Math.min(...regions.map((region) => region.x))
  const y = Math.min(...regions.map((region) => region.y))
  return {
    x,
    y,
    width: Math.max(...regions.map((region) => region.x + region.width)) - x,
    height: Math.max(...regions.map((region) => region.y + region.height)) - y
  }
}

interface CommentPlace {
  readonly elements: readonly SlideElement[]
  /** What was marked for the comment. */
  readonly fallbackRegion: Box
  /** By its `builderElementId`. */
  readonly focusedElementId?: string | null | undefined
  readonly selectedElements: readonly { readonly id: string }[]
}

/** Where the mark of a comment points. It follows what was commented on, for as long as that is there. */
export function getPresentationCommentAnchorRegion({
  elements,
  fallbackRegion,
  focusedElementId,
  selectedElements
}: CommentPlace): Box {
  const focused = focusedElementId
    ? elements.find(({ builderElementId }) => builderElementId === focusedElementId)?.bounds
    : undefined
  if (focused) return focused
  const ids = new Set(selectedElements.map(({ id }) => id))
  let largest: Box | undefined
  for (const { bounds, builderElementId } of elements) {
    if (!bounds || !builderElementId || !ids.has(builderElementId)) continue
    if (!largest || areaOf(bounds) > areaOf(largest)) largest = bounds
  }
  return largest ?? fallbackRegion
}

const areaOf = ({ width, height }: Box): number => width * height
