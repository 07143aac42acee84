import { asEmu } from "../../office-files/index.ts"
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
  return placeOnSlide(transform, childSpaceOf(group, groupBox), groupBox)
}

/** The way back: what something on the slide is to the children of a group that has a place for them. */
export const placeInGroup = (
  transform: SourceTransform,
  group: SourceGroup,
  groupBox: SourceTransform
): SourceTransform => placeOnSlide(transform, groupBox, childSpaceOf(group, groupBox))

const childSpaceOf = ({ childTransform }: SourceGroup, groupBox: SourceTransform) =>
  childTransform ?? { ...groupBox, offsetX: asEmu(0), offsetY: asEmu(0) }
