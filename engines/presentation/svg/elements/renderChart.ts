import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { RendererChartElement } from "../../renderer/RendererSlide.ts"
import type { RenderResult } from "../RenderResult.ts"

export function renderChart(
  _element: RendererChartElement,
  _context: RendererContext
): RenderResult | null {
  return null
}
