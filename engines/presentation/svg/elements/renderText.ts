import type { RendererContext } from "../../fonts/RendererContext.ts"
import { renderTextBody } from "../../layout/drawing/renderTextBody.ts"
import type { RendererShape } from "../../renderer/RendererSlide.ts"
import type { RenderResult } from "../RenderResult.ts"

/** The text of a shape, in the shape's own box. */
export function renderText(
  { textBody, transform, geometry }: RendererShape,
  context: RendererContext
): RenderResult | null {
  return textBody ? renderTextBody(textBody, transform, context, geometry) : null
}
