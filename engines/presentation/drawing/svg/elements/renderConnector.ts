/*
 * Turns a connector into SVG markup together with the definitions it needs. The geometry becomes
 * markup first, the attributes of the outline are then spliced into that markup, and an effect
 * group carrying the transform is put around it. The stroke has to be worked out before the double
 * outline, which takes its attributes.
 */
import { buildTransformAttr } from "../../markup/buildTransformAttr.ts"
import { PRESENTATION_GEOMETRY_ATTRIBUTE } from "../../markup/editorAttributes.ts"
import { frameSize } from "../../markup/frameSize.ts"
import type { RenderResult } from "../../markup/RenderResult.ts"
import { spliceAttributes } from "../../markup/spliceAttributes.ts"
import type { RendererConnector } from "../../model/RendererSlide.ts"
import { renderEffectGroup } from "../../paint/effects/renderEffectGroup.ts"
import { renderDoubleOutline } from "../../paint/outlines/renderDoubleOutline.ts"
import { renderOutlineAttrs } from "../../paint/outlines/renderOutlineAttrs.ts"
import { renderOutlinedGeometry } from "../../paint/outlines/renderOutlinedGeometry.ts"

export function renderConnector(connector: RendererConnector): RenderResult {
  const { transform, geometry, outline, effects } = connector
  const { width, height } = frameSize(transform)
  const stroke = renderOutlineAttrs(outline, { width, height })
  const outlined = renderOutlinedGeometry(geometry, transform, outline, effects)
  // With a double outline the plain line gets stroke="none" below, so the same path is not stroked
  // twice. The markup of the double follows the line and therefore lies over it.
  const double = renderDoubleOutline(outlined.markup, outline, stroke.attributes, width, height)
  // The heads belong to the single line, which stays for them alone.
  const line = spliceAttributes(
    outlined.markup,
    `${double ? 'stroke="none"' : stroke.attributes} fill="none" ${PRESENTATION_GEOMETRY_ATTRIBUTE}=""`
  )
  // Each helper hands back its own definitions, and one left out here would not reach the caller.
  return {
    content: renderEffectGroup(
      buildTransformAttr(transform),
      outlined.effects,
      line + (double?.markup ?? "")
    ),
    definitions: [
      ...stroke.definitions,
      ...outlined.definitions,
      ...(double ? [double.definition] : [])
    ]
  }
}
