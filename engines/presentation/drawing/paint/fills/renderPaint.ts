/*
 * Writes the same kinds of paint for the inside or the outline of a shape: the caller's choice of
 * "fill" or "stroke" becomes the attribute's name. Gradients and patterns are referred to by id
 * and bring a definition along, while a plain colour needs none.
 */
import { opacityAttribute } from "../../markup/opacityAttribute.ts"
import type { Paint, Size } from "../../markup/RenderResult.ts"
import type {
  RendererGradientFill,
  RendererPatternFill,
  RendererSolidFill
} from "../../model/RendererPaint.ts"
import { renderGradientDefs } from "./renderGradientDefs.ts"
import { renderPatternFill } from "./renderPatternFill.ts"

/** Paints the inside or the outline of what is drawn in a box at the origin. */
export function renderPaint(
  fill: RendererSolidFill | RendererGradientFill | RendererPatternFill,
  paint: "fill" | "stroke",
  box: Size
): Paint {
  if (fill.type === "pattern") return renderPatternFill(fill, paint)
  if (fill.type === "gradient") {
    const { reference, definition } = renderGradientDefs(fill, box)
    return { attributes: `${paint}="${reference}"`, definitions: [definition] }
  }
  // Transparency goes into fill-opacity or stroke-opacity, so that an outline and an inside can
  // differ in it.
  const { hex, alpha } = fill.color
  const opacity = opacityAttribute(`${paint}-opacity`, alpha)
  return { attributes: `${paint}="${hex}"${opacity}`, definitions: [] }
}
