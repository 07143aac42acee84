/*
 * Settles the rectangle that a plot is drawn in, from a manual layout if the chart has one, and
 * paints the area behind it.
 */
import { renderAreaStyleRect } from "../frame/chartStrokes.ts"
import { manualPlotArea } from "../frame/manualPlotArea.ts"
import type { PlotRect } from "../frame/PlotRect.ts"
import type { PlotInput } from "./Plot.ts"

/** Where the plot lies: as the author put it, or where there is room. */
export function placePlot({ chart, frame }: PlotInput, auto: PlotRect): PlotRect {
  const { plotAreaLayout, chartType } = chart
  const rect = plotAreaLayout
    ? manualPlotArea(plotAreaLayout, auto, frame.w, frame.h, chartType)
    : auto
  // Margins larger than the room would give a negative size, which an SVG rect can't have.
  return { ...rect, w: Math.max(0, rect.w), h: Math.max(0, rect.h) }
}

export function renderPlotArea({ chart }: PlotInput, { x, y, w, h }: PlotRect): string {
  return chart.plotArea ? renderAreaStyleRect(chart.plotArea, x, y, w, h) : ""
}
