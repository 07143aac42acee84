import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { RendererShape } from "../../renderer/RendererSlide.ts"
import type { RenderResult } from "../RenderResult.ts"

/** The text of a shape, in the shape's own box. */
export function renderText(_shape: RendererShape, _context: RendererContext): RenderResult | null {
  return null
}
