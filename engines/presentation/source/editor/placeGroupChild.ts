/*
 * Converts a child's box from the coordinates of its group to those of the slide. The arithmetic
 * is that of the renderer's own group placement, so both transforms are first brought into the
 * renderer's form and the result is brought back.
 */
import type { SourceTransform } from "../../paint/SourceTransform.ts"
import type { RendererTransform } from "../../renderer/RendererSlide.ts"
import { placeGroupChild as placeInFrame } from "../../svg/elements/renderGroup.ts"
import type { ChildTransform, ShapeNode, SourceGroup } from "../ShapeNode.ts"

/**
 * Where a group's child lies on the slide, when the group lies in `groupBox` there. Nothing for the children
 * of a turned or flipped group.
 */
export function placeGroupChild(
  child: ShapeNode,
  group: SourceGroup,
  groupBox: SourceTransform | undefined
): SourceTransform | undefined {
  // Raw children have no transform to place.
  const transform = child.kind === "raw" ? undefined : child.transform
  if (!groupBox || !transform) return undefined
  if (groupBox.rotation || groupBox.flipHorizontal || groupBox.flipVertical) return undefined
  // Without a child transform, the children's space is as large as the group and starts at its
  // corner.
  const childTransform = rendererTransform(
    group.childTransform ?? { ...groupBox, offsetX: 0, offsetY: 0 }
  )
  const placed = placeInFrame(
    { transform: rendererTransform(transform) },
    { transform: rendererTransform(groupBox), childTransform }
  ).transform
  // The placed offset counts from the group's corner, so the group's own offset is added. The
  // spread keeps the child's rotation and flips.
  return {
    ...transform,
    offsetX: groupBox.offsetX + placed.offsetX,
    offsetY: groupBox.offsetY + placed.offsetY,
    width: placed.extentWidth,
    height: placed.extentHeight
  }
}

/**
 * Source rotations are in 60,000ths of a degree: 5400000 becomes 90. A transform without rotation
 * or flips gets 0 and false.
 */
export function rendererTransform(transform: SourceTransform | ChildTransform): RendererTransform {
  const { rotation = 0, flipHorizontal, flipVertical }: SourceTransform = transform
  return {
    offsetX: transform.offsetX,
    offsetY: transform.offsetY,
    extentWidth: transform.width,
    extentHeight: transform.height,
    rotation: rotation / 60000,
    flipH: flipHorizontal === true,
    flipV: flipVertical === true
  }
}
