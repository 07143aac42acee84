import type { ChartManualLayout, ChartType } from "../../../reading/charts/ChartModel.ts"
import type { PlotRect } from "./PlotRect.ts"

/** Room for the labels of the axes, in a rectangle that holds them too. */
const LABEL_WIDTH = 40
const LABEL_HEIGHT = 20
const WITHOUT_LABELS: ReadonlySet<ChartType> = new Set<ChartType>([
  "pie",
  "doughnut",
  "ofPie",
  "radar"
])

/** Where the author put the plot. What the layout doesn't say stays as in `auto`. */
export function manualPlotArea(
  { target, xMode, yMode, wMode, hMode, ...layout }: ChartManualLayout,
  auto: PlotRect,
  chartW: number,
  chartH: number,
  chartType: ChartType
): PlotRect {
  const x = place(layout.x, xMode, auto.x, chartW)
  const y = place(layout.y, yMode, auto.y, chartH)
  const w = extent(layout.w, wMode, auto.w, chartW, x)
  const h = extent(layout.h, hMode, auto.h, chartH, y)
  if (target === "inner" || WITHOUT_LABELS.has(chartType)) return { x, y, w, h }
  return {
    x: x + LABEL_WIDTH,
    y,
    w: Math.max(0, w - LABEL_WIDTH),
    h: Math.max(0, h - LABEL_HEIGHT)
  }
}

export function place(
  fraction: number | undefined,
  mode: ChartManualLayout["xMode"],
  auto: number,
  size: number
): number {
  if (fraction === undefined) return auto
  return mode === "edge" ? fraction * size : auto + fraction * size
}

/** An extent in the mode "edge" names the far side. */
function extent(
  fraction: number | undefined,
  mode: ChartManualLayout["wMode"],
  auto: number,
  size: number,
  start: number
): number {
  if (fraction === undefined) return auto
  return mode === "edge" ? fraction * size - start : fraction * size
}
