/*
 * Turns one bar layer into SVG rectangles and data labels. For each bar it works out two pairs of
 * pixels, one across the categories and one along the values, and swaps their roles when the bars
 * lie. Labels use the same pairs, so they follow their bars in either direction.
 */
import { round } from "../../../markup/round.ts"
import type { ValueScale } from "../../axes/valueScale.ts"
import { chartStrokeAttr, fillAttr } from "../../frame/chartStrokes.ts"
import { pointColor } from "../../frame/legend.ts"
import { barSlotLayout } from "../../series/barSlotLayout.ts"
import { barLabelCenter, pointDataLabel, renderDataLabel } from "../../series/dataLabels.ts"
import type { CategoryLayer } from "./categoryLayers.ts"
import {
  bandPlace,
  baseline,
  type CategoryPlot,
  type DrawnLayer,
  valuePlace
} from "./CategoryPlot.ts"

export function drawBars(
  plot: CategoryPlot,
  { chart, stacks }: CategoryLayer,
  scale: ValueScale
): DrawnLayer {
  const { isLying, frame, context } = plot
  const slot = barSlotLayout(chart, 1)
  const isStacked = chart.barLayout?.grouping !== undefined
  const shapes: string[] = []
  const labels: string[] = []
  for (const [place, { series, bars }] of stacks.entries()) {
    const stroke = chartStrokeAttr(series.outline)
    for (const [index, bar] of bars.entries()) {
      if (!bar) continue
      // All terms share the unit of the band places. With an offset of 0.2 and a step and size of
      // 0.3, the second stack of the band at 1 runs from 1.5 to 1.8.
      const near = plot.bands.places[index]! + slot.offset + place * slot.step
      const from = bandPlace(plot, near)
      const to = bandPlace(plot, near + slot.size)
      const start = isStacked ? valuePlace(plot, bar.start, scale) : baseline(plot, scale)
      const end = valuePlace(plot, bar.end, scale)
      const paint = `${fillAttr(pointColor(series, index))}${stroke}`
      shapes.push(
        isLying
          ? rectElement(start, from, end, to, paint)
          : rectElement(from, start, to, end, paint)
      )
      const label = pointDataLabel(plot.chart, series, index, context)
      if (!label) continue
      // Room is measured along the bar, which is the label's width when bars lie and its height
      // when they stand.
      const halfSize = isLying ? label.halfWidth : label.halfHeight
      const along = barLabelCenter(label.label.position, start, end, halfSize, isStacked)
      const across = (from + to) / 2
      const [x, y] = isLying ? [along, across] : [across, along]
      labels.push(renderDataLabel(label, x, y, frame, context))
    }
  }
  return { shapes: shapes.join(""), labels: labels.join("") }
}

function rectElement(x1: number, y1: number, x2: number, y2: number, paint: string): string {
  // Ends may come in either order, and SVG takes no negative sizes. A bar from y 200 up to 120
  // becomes y 120 with height 80.
  const place = `x="${round(Math.min(x1, x2))}" y="${round(Math.min(y1, y2))}"`
  const size = `width="${round(Math.abs(x2 - x1))}" height="${round(Math.abs(y2 - y1))}"`
  return `<rect ${place} ${size} ${paint}/>`
}
