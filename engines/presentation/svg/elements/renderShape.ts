/*
 * Draws a shape from its geometry, fill, outline and text. The outlined geometry comes first,
 * since it decides whether the shape counts as a connector and its markup is what fill and stroke
 * are spliced into. The text is drawn separately and joins the shape inside the effect group or
 * stands beside it, depending on whether the effects apply to letters. Definitions are collected
 * along the way and returned with the markup.
 */
import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { RendererShape } from "../../renderer/RendererSlide.ts"
import { buildTransformAttr } from "../buildTransformAttr.ts"
import { PRESENTATION_GEOMETRY_ATTRIBUTE } from "../editorAttributes.ts"
import { renderEffectGroup } from "../effects/renderEffectGroup.ts"
import { paintModifiedFills } from "../fills/modifiedFills.ts"
import { renderFill } from "../fills/renderFill.ts"
import { frameSize } from "../frameSize.ts"
import { renderDoubleOutline } from "../outlines/renderDoubleOutline.ts"
import { renderOutlineAttrs } from "../outlines/renderOutlineAttrs.ts"
import { renderOutlinedGeometry } from "../outlines/renderOutlinedGeometry.ts"
import type { RenderResult, Size } from "../RenderResult.ts"
import { spliceAttributes } from "../spliceAttributes.ts"
import { renderText } from "./renderText.ts"
import { tryToDraw } from "./tryToDraw.ts"

export function renderShape(
  shape: RendererShape,
  context: RendererContext,
  isMirrored: boolean
): RenderResult {
  const { transform, geometry, fill, outline, effects } = shape
  const box = frameSize(transform)
  const outlined = renderOutlinedGeometry(geometry, transform, outline, effects)
  // A geometry that turns out to be a connector gets no fill, whatever the shape says.
  const paint = renderFill(outlined.isConnector ? { type: "none" } : fill, box, context)
  const stroke = renderOutlineAttrs(outline, box)
  const double = renderDoubleOutline(
    outlined.markup,
    outline,
    stroke.attributes,
    box.width,
    box.height
  )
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
  // `definitions` is handed over here and copied only at the end, so entries added to it in
  // between are returned as well.
  const drawing = paintModifiedFills(painted, fill, box, definitions) + (double?.markup ?? "")

  const drawnText = tryToDraw("text", context, () => renderText(shape, context))
  // When no text was drawn, the shape is still returned, with an empty string in its place.
  const text = drawnText ? uprightText(drawnText.content, shape, isMirrored, box) : ""
  // Letters throw a shadow of their own only where no shape is behind them, but are always reflected.
  const hasTextEffects = (fill.type === "none" && !outline) || effects?.reflection !== undefined
  const frame = buildTransformAttr(transform)
  // One group is enough when there are no effects, when the letters share them, or when there is
  // no text. Otherwise the text must stay outside the effect group, or it would throw the shape's
  // shadow too.
  const isAlone = !effects || hasTextEffects || text === ""
  // The separate text group repeats the frame, because outside the effect group it would lose the
  // shape's place and rotation.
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
  // Two flips of the shape make a half turn and no mirror image. A shape flipped once inside
  // mirrored groups is also left alone, as the two cancel out; flipped once outside of them, its
  // text is mirrored back.
  if ((flipH !== flipV) === isMirrored) return text
  // Maps x to width - x: in a box 200 wide, 30 goes to 170, so the text stays within its box.
  return `<g transform="translate(${width}, 0) scale(-1, 1)">${text}</g>`
}
