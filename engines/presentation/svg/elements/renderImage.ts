/*
 * Answers null for every image, whatever the element or the context holds.
 */
import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { RendererImage } from "../../renderer/RendererSlide.ts"
import type { RenderResult } from "../RenderResult.ts"

export function renderImage(
  _element: RendererImage,
  _context: RendererContext
): RenderResult | null {
  return null
}
