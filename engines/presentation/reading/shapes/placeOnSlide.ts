import type { SourceTransform } from "../paint/SourceTransform.ts"
import type { ChildTransform } from "./ShapeNode.ts"

/** Where something that has its place in a space of its own lies on the slide, when `frame` shows that space. */
export function placeOnSlide(
  transform: SourceTransform,
  space: ChildTransform,
  frame: SourceTransform
): SourceTransform {
  const scaleX = space.width === 0 ? 1 : frame.width / space.width
  const scaleY = space.height === 0 ? 1 : frame.height / space.height
  return {
    ...transform,
    offsetX: frame.offsetX + (transform.offsetX - space.offsetX) * scaleX,
    offsetY: frame.offsetY + (transform.offsetY - space.offsetY) * scaleY,
    width: transform.width * scaleX,
    height: transform.height * scaleY
  }
}
