/*
 * Draws a preset pattern as a small square cell that SVG repeats in user space: a rectangle in the
 * background colour with the marks in the foreground colour on top. The attribute returned points
 * to that cell by id.
 */
import { createId } from "../../markup/createId.ts"
import { opacityAttribute } from "../../markup/opacityAttribute.ts"
import type { Paint } from "../../markup/RenderResult.ts"
import type { RendererPatternFill } from "../../model/RendererPaint.ts"
import { getPatternContent } from "./getPatternContent.ts"

/** Dots keep their size whatever the size of the shape. A pattern without dots is painted in one colour. */
export function renderPatternFill(
  { preset, foregroundColor, backgroundColor }: RendererPatternFill,
  paint: "fill" | "stroke" = "fill"
): Paint {
  const { hex, alpha } = foregroundColor
  const pattern = getPatternContent(preset, hex, opacityAttribute("opacity", alpha))
  // A preset without content falls back to the foreground colour alone, with its own opacity.
  if (!pattern) {
    const attributes = `${paint}="${hex}"${opacityAttribute(`${paint}-opacity`, alpha)}`
    return { attributes, definitions: [] }
  }
  const id = createId("patt")
  const size = `width="${pattern.size}" height="${pattern.size}"`
  // The background has its own opacity, apart from that of the marks.
  const opacity = opacityAttribute("fill-opacity", backgroundColor.alpha)
  return {
    attributes: `${paint}="url(#${id})"`,
    definitions: [
      `<pattern id="${id}" patternUnits="userSpaceOnUse" ${size}>` +
        `<rect ${size} fill="${backgroundColor.hex}"${opacity}/>${pattern.marks}</pattern>`
    ]
  }
}
