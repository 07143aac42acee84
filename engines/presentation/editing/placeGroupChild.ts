import type { SourceTransform } from "../reading/paint/SourceTransform.ts"
import { placeOnSlide } from "../reading/shapes/placeOnSlide.ts"
import type { ShapeNode, SourceGroup } from "../reading/shapes/ShapeNode.ts"

/**
 * Where a group's child lies on the slide, when the group lies in `groupBox` there. Nothing for the children
 * of a turned or flipped group.
 */
export function placeGroupChild(
  child: ShapeNode,
  group: SourceGroup,
  groupBox: SourceTransform | undefined
): SourceTransform | undefined {
  const transform = child.kind === "raw" ? undefined : child.transform
  if (!groupBox || !transform) return undefined
  if (groupBox.rotation || groupBox.flipHorizontal || groupBox.flipVertical) return undefined
  const space = group.childTransform ?? { ...groupBox, offsetX: 0, offsetY: 0 }
  return placeOnSlide(transform, space, groupBox)
}
