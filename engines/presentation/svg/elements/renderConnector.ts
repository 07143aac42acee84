/*
 * Draws a connector as a line without fill, in a group that carries its transform and effects. The
 * geometry is made first, then the stroke attributes are spliced into it, and a double outline is
 * added as markup of its own. The definitions of all steps are returned together, since the markup
 * may refer to them.
 */
import type { RendererConnector } from "../../renderer/RendererSlide.ts"
import { buildTransformAttr } from "../buildTransformAttr.ts"
import { PRESENTATION_GEOMETRY_ATTRIBUTE } from "../editorAttributes.ts"
import { renderEffectGroup } from "../effects/renderEffectGroup.ts"
import { frameSize } from "../frameSize.ts"
import { renderDoubleOutline } from "../outlines/renderDoubleOutline.ts"
import { renderOutlineAttrs } from "../outlines/renderOutlineAttrs.ts"
import { renderOutlinedGeometry } from "../outlines/renderOutlinedGeometry.ts"
import type { RenderResult } from "../RenderResult.ts"
import { spliceAttributes } from "../spliceAttributes.ts"

export function renderConnector(connector: RendererConnector): RenderResult {
  const { transform, geometry, outline, effects } = connector
  const { width, height } = frameSize(transform)
  const stroke = renderOutlineAttrs(outline, { width, height })
  const outlined = renderOutlinedGeometry(geometry, transform, outline, effects)
  // Takes the markup before any stroke is spliced in, and gets the stroke attributes separately.
  // Without a double outline the single line is stroked as usual.
  const double = renderDoubleOutline(outlined.markup, outline, stroke.attributes, width, height)
  // The heads belong to the single line, which stays for them alone.
  const line = spliceAttributes(
    outlined.markup,
    `${double ? 'stroke="none"' : stroke.attributes} fill="none" ${PRESENTATION_GEOMETRY_ATTRIBUTE}=""`
  )
  // The double outline follows the line and so is painted over it, and both lie inside the effect
  // group.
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
