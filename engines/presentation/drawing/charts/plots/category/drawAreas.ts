/*
 * Turns one area layer into SVG polygons and data labels. Each polygon joins two rows of points at
 * the same category places: the ends of the bars above, and below them their starts, or the
 * baseline where the layer isn't stacked. Shapes and labels go back apart, so the caller can clip
 * the first and write the second over them.
 */
import { round } from "../../../markup/round.ts"
import type { ValueScale } from "../../axes/valueScale.ts"
import { chartStrokeAttr, fillAttr } from "../../frame/chartStrokes.ts"
import { pointDataLabel, renderDataLabel } from "../../series/dataLabels.ts"
import type { CategoryLayer } from "./categoryLayers.ts"
import {
  baseline,
  type CategoryPlot,
  categoryPlace,
  type DrawnLayer,
  plotPoints,
  valuePlace
} from "./CategoryPlot.ts"

/** Between the line of a series and that of the one below. */
export function drawAreas(
  plot: CategoryPlot,
  { stacks, chart }: CategoryLayer,
  scale: ValueScale
): DrawnLayer {
  const isStacked = chart.barLayout?.grouping !== undefined
  const shapes = stacks.map(({ series, bars }) => {
    const upper: string[] = []
    const lower: string[] = []
    for (const [index, bar] of bars.entries()) {
      const x = round(categoryPlace(plot, index))
      // A blank point is a zero here, or the area would have a hole down to the axis.
      upper.push(`${x},${round(valuePlace(plot, bar?.end ?? 0, scale))}`)
      const start = isStacked ? valuePlace(plot, bar?.start ?? 0, scale) : baseline(plot, scale)
      lower.push(`${x},${round(start)}`)
    }
    const outline = chartStrokeAttr(series.outline)
    // The lower row is reversed so that the polygon runs round its border: upper A B C and lower a
    // b c give A B C c b a. Unreversed, the outline would cross itself.
    const points = [...upper, ...lower.toReversed()].join(" ")
    return `<polygon points="${points}" ${fillAttr(series.color)}${outline}/>`
  })
  const { frame, context } = plot
  const labels = stacks.flatMap((stack) =>
    plotPoints(plot, stack, scale).map((point, index) => {
      const label = point && pointDataLabel(plot.chart, stack.series, index, context)
      const bar = stack.bars[index]
      if (!label || !bar) return ""
      // Halfway through the bar's own values: from 10 to 30, the label stands at 20.
      const middle = valuePlace(plot, (bar.start + bar.end) / 2, scale)
      return renderDataLabel(label, point.px, middle, frame, context)
    })
  )
  return { shapes: shapes.join(""), labels: labels.join("") }
}
