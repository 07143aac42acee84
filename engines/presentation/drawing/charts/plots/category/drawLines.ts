/*
 * Draws each stack of a line layer as a series line through its plotted points, with labels placed
 * beside them. The points are computed once per stack and serve both line and labels. Price marks
 * go in first, so the lines lie over them.
 */
import type { ValueScale } from "../../axes/valueScale.ts"
import { lineLabelCenter, pointDataLabel, renderDataLabel } from "../../series/dataLabels.ts"
import { renderLineSeries } from "../lineSeries.ts"
import type { CategoryLayer } from "./categoryLayers.ts"
import { type CategoryPlot, type DrawnLayer, plotPoints } from "./CategoryPlot.ts"
import { drawPriceMarks } from "./drawPriceMarks.ts"

export function drawLines(
  plot: CategoryPlot,
  { stacks }: CategoryLayer,
  scale: ValueScale
): DrawnLayer {
  const { chart, frame, context } = plot
  const shapes: string[] = [drawPriceMarks(plot, stacks, scale)]
  const labels: string[] = []
  for (const stack of stacks) {
    const { series } = stack
    const points = plotPoints(plot, stack, scale)
    shapes.push(renderLineSeries(series, points, chart.displayBlanksAs))
    for (const [index, point] of points.entries()) {
      // A blank point gets no label, but still counts in the index that finds the label.
      const label = point && pointDataLabel(chart, series, index, context)
      if (!label) continue
      const { x, y } = lineLabelCenter(label, point.px, point.py)
      labels.push(renderDataLabel(label, x, y, frame, context))
    }
  }
  return { shapes: shapes.join(""), labels: labels.join("") }
}
