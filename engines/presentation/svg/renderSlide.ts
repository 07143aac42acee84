/*
 * Draws the background and then each element, and joins the pieces into one SVG string. A piece
 * brings its definitions apart from its content, so all definitions can stand in one block ahead
 * of what is drawn.
 */
import type { RendererContext } from "../fonts/RendererContext.ts"
import type { RendererSlide } from "../renderer/RendererSlide.ts"
import { renderElement } from "./elements/renderElement.ts"
import { renderBackground } from "./renderBackground.ts"
import type { Size } from "./RenderResult.ts"

/** One slide as an SVG document that needs nothing else. */
export function renderSlide(slide: RendererSlide, size: Size, context: RendererContext): string {
  const background = renderBackground(slide.background, size, context)
  const elements = slide.elements
    .map((element) => renderElement(element, context, false))
    .filter((element) => element !== null)
  // SVG paints in document order, so the background has to come first or it would cover the
  // elements.
  const drawn = [background, ...elements]
  const definitions = drawn.flatMap((part) => part.definitions).join("")
  const { width, height } = size
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" `,
    `viewBox="0 0 ${width} ${height}">`,
    definitions && `<defs>${definitions}</defs>`,
    ...drawn.map(({ content }) => content),
    "</svg>"
  ].join("")
}
