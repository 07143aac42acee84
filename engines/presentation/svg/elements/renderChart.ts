/*
 * Draws a chart in pixels of its frame and wraps it in a group that puts it in its place on the
 * slide.
 */
import { drawChart } from "../../chart-drawing/drawChart.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { RendererChartElement } from "../../renderer/RendererSlide.ts"
import { buildTransformAttr } from "../buildTransformAttr.ts"
import { emuToPixels } from "../emuToPixels.ts"
import type { RenderResult } from "../RenderResult.ts"

/** A turned frame turns its chart, but a flipped one shows it as it is. */
export function renderChart(
  { chart, transform }: RendererChartElement,
  context: RendererContext
): RenderResult | null {
  const frame = { w: emuToPixels(transform.extentWidth), h: emuToPixels(transform.extentHeight) }
  // Written as a negation so that NaN, too, ends here and not only zero or negative sizes.
  if (!(frame.w > 0 && frame.h > 0)) return null
  // Only the flips are cleared; offset, size and rotation stay.
  const place = buildTransformAttr({ ...transform, flipH: false, flipV: false })
  return {
    content: `<g transform="${place}">${drawChart(chart, frame, context)}</g>`,
    definitions: []
  }
}
