import type { ChartSeries } from "../../../reading/charts/ChartModel.ts"
import type { RendererChart } from "../../model/RendererChart.ts"

/** In the values' own units, or in fractions of the category's total. */
export interface Bar {
  readonly start: number
  readonly end: number
}

export interface BarStack {
  readonly series: ChartSeries
  /** By category index; null for a blank point. */
  readonly bars: readonly (Bar | null)[]
}

/** Bars that aren't stacked all begin at zero. */
export function barStacks(
  { series, barLayout }: Pick<RendererChart, "series" | "barLayout">,
  separateSigns: boolean = true
): readonly BarStack[] {
  const grouping = barLayout?.grouping
  if (!grouping) {
    return series.map((series) => ({
      series,
      bars: series.values.map((value) => (value === null ? null : { start: 0, end: value }))
    }))
  }
  const totals: number[] = []
  for (const { values } of series) {
    for (const [index, value] of values.entries()) {
      totals[index] = (totals[index] ?? 0) + Math.abs(value ?? 0)
    }
  }
  const above: number[] = []
  const below: number[] = []
  return series.map((series) => ({
    series,
    bars: series.values.map((value, index) => {
      if (value === null) return null
      const sums = separateSigns && value < 0 ? below : above
      const start = sums[index] ?? 0
      const end = start + value
      sums[index] = end
      const unit = grouping === "percentStacked" ? totals[index] || 1 : 1
      return { start: start / unit, end: end / unit }
    })
  }))
}
