/*
 * Turns the chart model that was read into the one the renderer takes. Much of the model passes
 * through as it is, but value axes are rebuilt field by field, and plot groups are kept only if
 * the check on their types and axes accepts them. Nothing here warns: a refused combination just
 * arrives without plotGroups.
 */
import { withoutUndefined } from "../../../../office-files/index.ts"
import type { ChartLine, ChartModel, ChartValueAxis } from "../../../reading/charts/ChartModel.ts"
import type { RendererChart } from "../../model/RendererChart.ts"

/** Only a combination of columns and lines, each with axes of its own, is drawn group by group. */
export function adaptChart(model: ChartModel): RendererChart {
  const { plotGroups, valueAxes, chartAreaFill: _, ...chart } = model
  return withoutUndefined({
    ...chart,
    valueAxes: valueAxes?.map(adaptChartValueAxis),
    plotGroups: hasSupportedComboAxisTopology({ plotGroups })
      ? plotGroups?.map(({ chartType, seriesIndexes, axisIds, valueAxisIds }) =>
          withoutUndefined({ chartType, seriesIndexes, axisIds, valueAxisId: valueAxisIds[0] })
        )
      : undefined
  })
}

/**
 * A new field of ChartValueAxis has to be listed here too, or it doesn't reach the renderer.
 * Gridlines that have no line become an empty object, not undefined, so that "gridlines without a
 * style" stays apart from "no gridlines".
 */
export function adaptChartValueAxis(axis: ChartValueAxis): ChartValueAxis {
  const { numberFormat, line, majorGridlines } = axis
  return withoutUndefined({
    id: axis.id,
    position: axis.position,
    majorTickMark: axis.majorTickMark,
    crossBetween: axis.crossBetween,
    min: axis.min,
    max: axis.max,
    majorUnit: axis.majorUnit,
    logBase: axis.logBase,
    displayUnit: axis.displayUnit,
    hidden: axis.hidden,
    labelsHidden: axis.labelsHidden,
    labelsAtZero: axis.labelsAtZero,
    reversed: axis.reversed,
    numberFormat: numberFormat && { ...numberFormat },
    line: line && adaptChartLine(line),
    majorGridlines:
      majorGridlines && (majorGridlines.line ? { line: adaptChartLine(majorGridlines.line) } : {})
  })
}

const adaptChartLine = (line: ChartLine): ChartLine => ({ ...line })

/**
 * Two groups with both types among them means one of each; two bar groups fail for want of "line".
 * The single value axis demanded here is what lets adaptChart take valueAxisIds[0].
 */
export function hasSupportedComboAxisTopology({
  plotGroups = []
}: {
  readonly plotGroups?: ChartModel["plotGroups"] | undefined
}): boolean {
  const types = new Set(plotGroups.map(({ chartType }) => chartType))
  return (
    plotGroups.length === 2 &&
    types.has("bar") &&
    types.has("line") &&
    plotGroups.every(
      ({ seriesIndexes, axisReferenceCount, axisIds, categoryAxisIds, valueAxisIds }) =>
        seriesIndexes.length > 0 &&
        axisReferenceCount === 2 &&
        axisIds.length === 2 &&
        categoryAxisIds.length === 1 &&
        valueAxisIds.length === 1
    )
  )
}
