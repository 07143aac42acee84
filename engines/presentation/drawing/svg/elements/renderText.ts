import type { RendererContext } from "../../fonts/RendererContext.ts"
import { renderTextBody } from "../../layout/drawing/renderTextBody.ts"
import type { RenderResult } from "../../markup/RenderResult.ts"
import type { RendererShape } from "../../model/RendererSlide.ts"

/** The text of a shape, in the shape's own box. */
export function renderText(
  { textBody, transform, geometry }: RendererShape,
  context: RendererContext
): RenderResult | null {
  return textBody ? renderTextBody(textBody, transform, context, geometry) : null
}
