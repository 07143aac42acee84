/*
 * Draws the line of a horizontal value axis and its tick labels, centred on their ticks. Labels
 * are taken from left to right, and one that would run into the last one drawn is left out.
 */
import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { RendererChart } from "../../model/RendererChart.ts"
import { axisLine, formatAxisTick, LABEL_GAP } from "../axes/valueAxis.ts"
import { tickRatio, type ValueScale } from "../axes/valueScale.ts"
import type { PlotRect } from "../frame/PlotRect.ts"
import { renderTextLines } from "../texts/chartTextLines.ts"
import { measureChartText, textAttrs, textLineHeight } from "../texts/chartTexts.ts"

/** A value axis below the plot, or above it when the file says so. Its line stands at `lineY`. */
export function renderLyingValueAxis(
  chart: RendererChart,
  rect: PlotRect,
  scale: ValueScale,
  lineY: number,
  context: RendererContext
): string {
  const { axis, ticks } = scale
  const style = chart.text?.valueAxis
  const attrs = `text-anchor="middle" ${textAttrs(style, context)}`
  const lineHeight = textLineHeight(style)
  const baseline =
    axis.position === "t"
      ? rect.y - LABEL_GAP - lineHeight * 0.25
      : rect.y + rect.h + LABEL_GAP + lineHeight * 0.75
  // The leftmost place where the next label may begin; the first one always fits.
  let free = -Infinity
  // The overlap test needs x to rise from tick to tick. `toReversed` copies, so the scale's own
  // ticks stay in order.
  const fromLeft = axis.reversed ? ticks.toReversed() : ticks
  const labels = fromLeft.map((tick) => {
    const ratio = tickRatio(tick, scale)
    // The small margin keeps end ticks that floating point puts just outside the plot.
    if (ratio < -0.001 || ratio > 1.001 || chart.valueLabelsHidden) return ""
    const x = rect.x + ratio * rect.w
    const text = formatAxisTick(chart, tick, axis)
    const half = measureChartText(style, text, context) / 2
    // A skipped label leaves `free` as it was, so the next one is measured against the last label
    // drawn.
    if (x - half < free) return ""
    free = x + half + LABEL_GAP
    return renderTextLines([text], x, baseline, style, attrs, context)
  })
  return axisLine(chart, axis.line, rect.x, lineY, rect.x + rect.w, lineY) + labels.join("")
}
