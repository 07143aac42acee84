/*
 * Answers null for every table, whatever the element or the context holds.
 */
import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { RendererTable } from "../../renderer/RendererSlide.ts"
import type { RenderResult } from "../RenderResult.ts"

export function renderTable(
  _element: RendererTable,
  _context: RendererContext
): RenderResult | null {
  return null
}
