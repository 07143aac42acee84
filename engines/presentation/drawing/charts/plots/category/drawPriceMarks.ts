/*
 * Draws the high-low lines and up-down bars of a line layer, one group for each category. All
 * values are turned into pixel heights first, so the extremes give the line and the first and last
 * series give the bar.
 */
import type { ResolvedColor } from "../../../../../office-files/index.ts"
import { axisLine, axisLineDefault } from "../../axes/valueAxis.ts"
import type { ValueScale } from "../../axes/valueScale.ts"
import { renderAreaStyleRect } from "../../frame/chartStrokes.ts"
import type { BarStack } from "../../series/barStacks.ts"
import { type CategoryPlot, categoryPlace, valuePlace } from "./CategoryPlot.ts"

const DEFAULT_GAP_WIDTH = 150
const UP: ResolvedColor = { hex: "#FFFFFF", alpha: 1 }
const DOWN: ResolvedColor = { hex: "#404040", alpha: 1 }

/** Between the lines of one category: how far prices went, and where they began and ended. */
export function drawPriceMarks(
  plot: CategoryPlot,
  stacks: readonly BarStack[],
  scale: ValueScale
): string {
  const { chart } = plot
  const { highLowLines, upDownBars } = chart
  if (!highLowLines && !upDownBars) return ""
  const marks = chart.categories.map((_, index) => {
    // Series that are blank here drop out, so first and last mean those that have a value. A
    // single one gives a bar of height 0, which counts as up.
    const heights = stacks.flatMap(({ bars }) => {
      const bar = bars[index]
      return bar ? [valuePlace(plot, bar.end, scale)] : []
    })
    const [first, last] = [heights[0], heights.at(-1)]
    if (first === undefined || last === undefined) return ""
    const x = categoryPlace(plot, index)
    const lines = highLowLines
      ? axisLine(chart, highLowLines.line, x, Math.min(...heights), x, Math.max(...heights))
      : ""
    if (!upDownBars) return lines
    const { gapWidth = DEFAULT_GAP_WIDTH, up, down } = upDownBars
    const band = plot.rect.w / plot.bands.count
    // The gap is a percentage of the bar's width, held between 0 and 500. A band of 100 pixels
    // with a gap of 150 gives 100 / 2.5 = 40.
    const width = band / (1 + Math.min(500, Math.max(0, gapWidth)) / 100)
    // Pixels count downwards.
    const style = last <= first ? { fill: UP, ...up } : { fill: DOWN, ...down }
    const [top, height] = [Math.min(first, last), Math.abs(last - first)]
    const bar = renderAreaStyleRect(
      style,
      x - width / 2,
      top,
      width,
      height,
      axisLineDefault(chart)
    )
    return lines + bar
  })
  return marks.join("")
}
