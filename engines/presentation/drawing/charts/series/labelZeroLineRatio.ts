import type { RendererChart } from "../../model/RendererChart.ts"
import { clampedRatio, stackedValueScale } from "../axes/valueScale.ts"
import { barStacks } from "./barStacks.ts"

/** Where category labels sit on the value axis, as a fraction; nothing when they stand below the plot. */
export function labelZeroLineRatio(chart: RendererChart): number | undefined {
  const { chartType, categoryLabelsAtZero } = chart
  if (!categoryLabelsAtZero || chartType === "combo" || !hasCategoryLabelsBelow(chart)) {
    return undefined
  }
  const { min, max } = stackedValueScale(chart, barStacks(chart, chartType === "bar"))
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
