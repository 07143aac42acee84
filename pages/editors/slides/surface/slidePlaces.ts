import type { SlidePoint } from "#shared/records/presentations/choices.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"

/** A place of the window, on a slide that is drawn in this frame. */
export const toSlidePoint = (
  { width, height }: Pick<SlideState, "width" | "height">,
  frame: Pick<DOMRect, "left" | "top" | "width" | "height">,
  { clientX, clientY }: { readonly clientX: number; readonly clientY: number }
): SlidePoint => ({
  x: ((clientX - frame.left) / frame.width) * width,
  y: ((clientY - frame.top) / frame.height) * height
})

/** Whether an element's box, turned as it is, lies under a point. */
export function isInside({ bounds, rotation }: ElementState, { x, y }: SlidePoint): boolean {
  if (!bounds) return false
  const centreX = bounds.x + bounds.width / 2
  const centreY = bounds.y + bounds.height / 2
  const angle = (-rotation * Math.PI) / 180
  const [dx, dy] = [x - centreX, y - centreY]
  const across = dx * Math.cos(angle) - dy * Math.sin(angle)
  const along = dx * Math.sin(angle) + dy * Math.cos(angle)
  return Math.abs(across) <= bounds.width / 2 && Math.abs(along) <= bounds.height / 2
}

/** The topmost shape or cell there that has a text. */
export const textOwnerAt = (
  { elements }: Pick<SlideState, "elements">,
  point: SlidePoint
): ElementState | undefined =>
  elements
    .flatMap((element) => [element, ...(element.table?.cells ?? [])])
    .findLast((element) => element.textParagraphs.length > 0 && isInside(element, point))
