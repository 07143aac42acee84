import type { ChartModel, ChartPlotGroup, ChartValueAxis } from "../../reading/charts/ChartModel.ts"

/** A chart model whose plot groups name the axis they are drawn against. */
export interface RendererChart extends Omit<ChartModel, "plotGroups" | "chartAreaFill"> {
  readonly valueAxes?: readonly ChartValueAxis[]
  readonly plotGroups?: readonly RendererPlotGroup[]
}

export interface RendererPlotGroup extends Pick<
  ChartPlotGroup,
  "chartType" | "seriesIndexes" | "axisIds"
> {
  readonly valueAxisId?: string
}
