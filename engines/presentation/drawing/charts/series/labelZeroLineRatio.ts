import type { RendererChart } from "../../model/RendererChart.ts"
import { clampedRatio, stackedValueScale } from "../axes/valueScale.ts"
import { barStacks } from "./barStacks.ts"

/** Where category labels sit on the value axis, as a fraction; nothing when they stand below the plot. */
export function labelZeroLineRatio(chart: RendererChart): number | undefined {
  const { chartType, categoryLabelsAtZero, valueAxes: [axis] = [] } = chart
  if (!categoryLabelsAtZero || chartType === "combo" || !hasCategoryLabelsBelow(chart)) {
    return undefined
  }
  // Powers never come to zero, and a second axis has one of its own.
  if (axis?.logBase !== undefined) return undefined
  const series = chart.series.filter(({ valueAxisId = axis?.id }) => valueAxisId === axis?.id)
  const own = { ...chart, series }
  const { min, max } = stackedValueScale(own, barStacks(own, chartType === "bar"))
  return min < 0 ? clampedRatio(0, min, max) : undefined
}

export function hasCategoryLabelsBelow({
  chartType,
  barLayout,
  categoryAxis
}: RendererChart): boolean {
  const isLying = chartType === "bar" && barLayout?.direction === "bar"
  return !isLying && !categoryAxis?.hidden && !categoryAxis?.labelsHidden
}
