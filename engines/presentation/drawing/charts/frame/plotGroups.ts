/*
 * Finds out which series of a chart are drawn as lines, from the type of the chart or, in a
 * combination, from its plot groups, which are inferred when the chart has none.
 */
import type { ChartSeries } from "../../../reading/charts/ChartModel.ts"
import type { RendererChart, RendererPlotGroup } from "../../model/RendererChart.ts"

/** For a combination that doesn't say how its series belong together: by their type. */
export function inferredComboPlotGroups(
  series: readonly ChartSeries[]
): readonly RendererPlotGroup[] {
  const indexes = new Map<RendererPlotGroup["chartType"], number[]>()
  for (const [index, { chartType }] of series.entries()) {
    // A series without a type joins no group, so it doesn't count as a line either.
    if (!chartType) continue
    const group = indexes.get(chartType)
    if (group) group.push(index)
    else indexes.set(chartType, [index])
  }
  // Groups stand in the order of their first series: bar, line, bar gives bar [0, 2] and then line
  // [1].
  return Array.from(indexes, ([chartType, seriesIndexes]) => ({
    chartType,
    seriesIndexes,
    axisIds: []
  }))
}

export function lineSeriesIndexes(chart: RendererChart): readonly number[] {
  const { chartType, radarStyle, series, plotGroups } = chart
  if (chartType === "combo") {
    const groups = plotGroups ?? inferredComboPlotGroups(series)
    return groups.flatMap((group) => (group.chartType === "line" ? group.seriesIndexes : []))
  }
  const areLines =
    chartType === "line" ||
    chartType === "scatter" ||
    (chartType === "radar" && radarStyle !== "filled")
  return areLines ? Array.from(series.keys()) : []
}
