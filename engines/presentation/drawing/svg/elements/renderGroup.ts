import type { RendererContext } from "../../fonts/RendererContext.ts"
import { buildTransformAttr } from "../../markup/buildTransformAttr.ts"
import { frameSize } from "../../markup/frameSize.ts"
import type { RenderResult } from "../../markup/RenderResult.ts"
import { withinFrame } from "../../markup/SlideGround.ts"
import type { RendererElement, RendererGroup } from "../../model/RendererSlide.ts"
import { renderEffectGroup } from "../../paint/effects/renderEffectGroup.ts"
import { renderEffects } from "../../paint/effects/renderEffects.ts"
import { renderElement } from "./renderElement.ts"

/** Each shadow and reflection draws all that it holds once more, copies included. */
const MOST_NESTED_EFFECTS = 3

/** In pixels, for what lines and letters reach beyond the children's boxes. */
const OUTLINE_ROOM = 10

/** Effects of a group are those of its children together. */
export function renderGroup(
  group: RendererGroup,
  context: RendererContext,
  isMirrored: boolean
): RenderResult {
  const { transform, children } = group
  const mirrorsChildren = isMirrored !== (transform.flipH !== transform.flipV)
  const inside = withinFrame(context, transform)
  const drawn = children
    .map((child) => renderElement(placeGroupChild(child, group), inside, mirrorsChildren))
    .filter((child) => child !== null)
  const hasEffects = group.effects && !nestsEffects(children, MOST_NESTED_EFFECTS)
  const effects = renderEffects(hasEffects ? group.effects : null, transform, {
    ...frameSize(transform),
    padding: OUTLINE_ROOM
  })
  return {
    content: renderEffectGroup(
      buildTransformAttr(transform),
      effects,
      drawn.map(({ content }) => content).join("")
    ),
    definitions: [...drawn.flatMap(({ definitions }) => definitions), ...effects.filterDefs]
  }
}

/** Whether so many groups with effects lie within each other. */
function nestsEffects(elements: readonly RendererElement[], depth: number): boolean {
  if (depth === 0) return true
  return elements.some(
    (element) =>
      element.type === "group" &&
      nestsEffects(element.children, element.effects ? depth - 1 : depth)
  )
}

/** The child with its frame in the group's box. Its turn and flips stay. */
export function placeGroupChild<Child extends Pick<RendererElement, "transform">>(
  child: Child,
  { transform, childTransform }: Pick<RendererGroup, "transform" | "childTransform">
): Child {
  const scaleX = scaleOf(transform.extentWidth, childTransform.extentWidth)
  const scaleY = scaleOf(transform.extentHeight, childTransform.extentHeight)
  const { offsetX, offsetY, extentWidth, extentHeight } = child.transform
  return {
    ...child,
    transform: {
      ...child.transform,
      offsetX: (offsetX - childTransform.offsetX) * scaleX,
      offsetY: (offsetY - childTransform.offsetY) * scaleY,
      extentWidth: extentWidth * scaleX,
      extentHeight: extentHeight * scaleY
    }
  }
}

function scaleOf(extent: number, childExtent: number): number {
  return childExtent === 0 ? 1 : extent / childExtent
}
