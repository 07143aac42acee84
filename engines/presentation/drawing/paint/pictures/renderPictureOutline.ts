/*
 * Draws a picture's outline as markup of its own and adds the definitions it needs to the caller's
 * list. The geometry is rendered once, then either made into a double line or given the stroke
 * directly.
 */
import { PRESENTATION_OUTLINE_ATTRIBUTE } from "../../markup/editorAttributes.ts"
import { spliceAttributes } from "../../markup/spliceAttributes.ts"
import type { RendererImage } from "../../model/RendererSlide.ts"
import { renderGeometry } from "../../shapes/renderGeometry.ts"
import { renderDoubleOutline } from "../outlines/renderDoubleOutline.ts"
import { renderOutlineAttrs } from "../outlines/renderOutlineAttrs.ts"
import { RECTANGLE } from "./clipToGeometry.ts"

/** Lies over the picture, half of it outside. Empty without an outline. */
export function renderPictureOutline(
  { outline, geometry = RECTANGLE }: Pick<RendererImage, "outline" | "geometry">,
  width: number,
  height: number,
  definitions: string[]
): string {
  if (!outline) return ""
  const stroke = renderOutlineAttrs(outline, { width, height })
  // Both forms use the stroke's attributes, so its definitions are added before the form is
  // chosen.
  definitions.push(...stroke.definitions)
  const markup = renderGeometry(geometry, width, height)
  const double = renderDoubleOutline(markup, outline, stroke.attributes, width, height)
  if (!double) {
    // Without a fill of none the shape would hide the picture under it.
    const attributes = `fill="none" ${stroke.attributes} ${PRESENTATION_OUTLINE_ATTRIBUTE}=""`
    return spliceAttributes(markup, attributes)
  }
  definitions.push(double.definition)
  return double.markup
}
