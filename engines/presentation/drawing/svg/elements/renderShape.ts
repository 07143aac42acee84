/*
 * Draws a shape as painted geometry with its text on top. Fill and stroke are turned into
 * attributes and spliced into the geometry's markup, and the text is drawn apart from that. In the
 * end both go into one effect group, or the text gets a group of its own, depending on whether the
 * effects are meant for the letters too.
 */
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { buildTransformAttr } from "../../markup/buildTransformAttr.ts"
import { PRESENTATION_GEOMETRY_ATTRIBUTE } from "../../markup/editorAttributes.ts"
import { frameSize } from "../../markup/frameSize.ts"
import type { RenderResult, Size } from "../../markup/RenderResult.ts"
import { withinFrame } from "../../markup/SlideGround.ts"
import { spliceAttributes } from "../../markup/spliceAttributes.ts"
import type { RendererShape } from "../../model/RendererSlide.ts"
import { renderEffectGroup } from "../../paint/effects/renderEffectGroup.ts"
import { paintModifiedFills } from "../../paint/fills/modifiedFills.ts"
import { renderFill } from "../../paint/fills/renderFill.ts"
import { renderDoubleOutline } from "../../paint/outlines/renderDoubleOutline.ts"
import { renderOutlineAttrs } from "../../paint/outlines/renderOutlineAttrs.ts"
import { renderOutlinedGeometry } from "../../paint/outlines/renderOutlinedGeometry.ts"
import { renderText } from "./renderText.ts"
import { tryToDraw } from "./tryToDraw.ts"

export function renderShape(
  shape: RendererShape,
  context: RendererContext,
  isMirrored: boolean
): RenderResult {
  const { transform, geometry, fill, outline, effects } = shape
  // A filled shape with only a shadow gives false, the same shape with a reflection true, and one
  // with neither fill nor outline true as well.
  const box = frameSize(transform)
  // Letters throw a shadow of their own only where no shape is behind them, but are always reflected.
  const hasTextEffects = (fill.type === "none" && !outline) || effects?.reflection !== undefined
  const outlined = renderOutlinedGeometry(
    geometry,
    transform,
    outline,
    effects,
    hasTextEffects && shape.textBody !== undefined
  )
  // Geometry that turns out to be a connector is a line without an inside, so its paint is made
  // from an empty fill.
  const inside = outlined.isConnector ? ({ type: "none" } as const) : fill
  const paint = renderFill(inside, box, withinFrame(context, transform))
  const stroke = renderOutlineAttrs(outline, box)
  const double = renderDoubleOutline(
    outlined.markup,
    outline,
    stroke.attributes,
    box.width,
    box.height
  )
  // The list is also handed to paintModifiedFills and is spread into the result only at the end,
  // so what is added on the way isn't lost.
  const definitions = [
    ...paint.definitions,
    ...stroke.definitions,
    ...outlined.definitions,
    ...(double ? [double.definition] : [])
  ]
  const painted = spliceAttributes(
    outlined.markup,
    `${PRESENTATION_GEOMETRY_ATTRIBUTE}="" ${paint.attributes} ${double ? 'stroke="none"' : stroke.attributes}`
  )
  const drawing = paintModifiedFills(painted, fill, box, definitions) + (double?.markup ?? "")

  // The text has a guard of its own: if it fails, the shape is still drawn.
  const drawnText = tryToDraw("text", context, () => renderText(shape, context))
  const text = drawnText ? uprightText(drawnText.content, shape, isMirrored, box) : ""
  const frame = buildTransformAttr(transform)
  // When false, the text goes into a second group with the same transform but outside the effects.
  // That is so for a filled shape with a shadow: the box throws it, the letters don't.
  const isAlone = !effects || hasTextEffects || text === ""
  const content = isAlone
    ? renderEffectGroup(frame, outlined.effects, drawing + text)
    : `${renderEffectGroup(frame, outlined.effects, drawing)}<g transform="${frame}">${text}</g>`
  return { content, definitions: [...definitions, ...(drawnText?.definitions ?? [])] }
}

/** Text is never seen in a mirror: where its shape is, by itself or by its groups, it is mirrored once more. */
function uprightText(
  text: string,
  { transform: { flipH, flipV } }: RendererShape,
  isMirrored: boolean,
  { width }: Size
): string {
  // Two flips make a half turn and no mirror image, hence the comparison. A shape with flipH alone
  // inside a mirrored group is left as it is, for the two mirrors cancel out.
  if ((flipH !== flipV) === isMirrored) return text
  // The scale sends x to -x and the shift brings it back into the box: at a width of 200, x = 30
  // lands at 170.
  return `<g transform="translate(${width}, 0) scale(-1, 1)">${text}</g>`
}
