/*
 * Draws a chart in a group placed by its frame's transform, with the frame's fill as a rectangle
 * beneath it. Sizes are converted from EMU to pixels first, since both the fill and the chart are
 * laid out in those.
 */
import { drawChart } from "../../charts/drawChart.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { buildTransformAttr } from "../../markup/buildTransformAttr.ts"
import { emuToPixels } from "../../markup/emuToPixels.ts"
import type { RenderResult } from "../../markup/RenderResult.ts"
import { round } from "../../markup/round.ts"
import type { RendererChartElement } from "../../model/RendererSlide.ts"
import { renderFill } from "../../paint/fills/renderFill.ts"

/** A turned frame turns its chart, but a flipped one shows it as it is. */
export function renderChart(
  { chart, fill, transform }: RendererChartElement,
  context: RendererContext
): RenderResult | null {
  const frame = { w: emuToPixels(transform.extentWidth), h: emuToPixels(transform.extentHeight) }
  // Also turns away NaN, which a test for `<= 0` would let through.
  if (!(frame.w > 0 && frame.h > 0)) return null
  const size = { width: frame.w, height: frame.h }
  const ground = fill && fill.type !== "none" ? renderFill(fill, size, context) : undefined
  const area = ground
    ? `<rect width="${round(frame.w)}" height="${round(frame.h)}" ${ground.attributes}/>`
    : ""
  // The frame's fill takes the place of the chart area's own. That is cleared in a copy, so the
  // element itself stays as it was.
  const drawn = ground ? { ...chart, chartArea: { ...chart.chartArea, fill: null } } : chart
  // The flips are cleared before the transform is built; everything else in it is kept.
  const place = buildTransformAttr({ ...transform, flipH: false, flipV: false })
  return {
    content: `<g transform="${place}">${area}${drawChart(drawn, frame, context)}</g>`,
    definitions: ground?.definitions ?? []
  }
}
