/*
 * Drops elements that lie far outside the slide, walking down through groups with the transforms
 * gathered on the way. Each element that is no group is judged by its box in slide coordinates; a
 * group stays as long as one of its children does.
 */
import { frameMatrix } from "../markup/frameMatrix.ts"
import { frameSize } from "../markup/frameSize.ts"
import { type Matrix, multiplyMatrices, translation } from "../markup/matrix.ts"
import type { Size } from "../markup/RenderResult.ts"
import type { RendererElement } from "../model/RendererSlide.ts"
import { transformedBox } from "../paint/effects/filterRegion.ts"
import { placeGroupChild } from "../svg/elements/renderGroup.ts"

/** The element, and in a group its children, unless it lies more than a whole slide away from the slide. */
export function leaveOutFar(
  element: RendererElement,
  slide: Size,
  around: Matrix = translation(0, 0)
): RendererElement | undefined {
  const frame = multiplyMatrices(around, frameMatrix(element.transform))
  if (element.type !== "group") {
    const { x, y, width, height } = transformedBox(frameSize(element.transform), frame)
    // On a slide 960 px wide, an element goes when it begins beyond 1920 or ends before -960.
    const isFar =
      x > 2 * slide.width ||
      y > 2 * slide.height ||
      x + width < -slide.width ||
      y + height < -slide.height
    return isFar ? undefined : element
  }
  // The child placed in its group serves only for the test. What is kept gets its own transform
  // back, or the group's placing would be applied twice when it is drawn.
  const children = element.children.flatMap((child) => {
    const near = leaveOutFar(placeGroupChild(child, element), slide, frame)
    return near ? [{ ...near, transform: child.transform }] : []
  })
  return children.length > 0 ? { ...element, children } : undefined
}
