import type { RendererContext } from "../fonts/RendererContext.ts"
import type { RendererBackground } from "../renderer/RendererSlide.ts"
import { PRESENTATION_BACKGROUND_ATTRIBUTE } from "./editorAttributes.ts"
import { renderFill } from "./fills/renderFill.ts"
import type { RenderResult, Size } from "./RenderResult.ts"

/** Paper is white, and shows through a background that isn't opaque. */
export function renderBackground(
  background: RendererBackground | null,
  size: Size,
  context: RendererContext
): RenderResult {
  const area = `width="${size.width}" height="${size.height}"`
  const paper = `<rect ${area} fill="#FFFFFF"/>`
  const paint = background?.fill && renderFill(background.fill, size, context)
  return {
    content:
      `<g ${PRESENTATION_BACKGROUND_ATTRIBUTE}="">${paper}` +
      `${paint ? `<rect ${area} ${paint.attributes}/>` : ""}</g>`,
    definitions: paint ? paint.definitions : []
  }
}
