/*
 * Splits the series of a chart into layers of one type on one value axis, and makes the scale for
 * each axis in use. createLayers comes first, as createScales reads the values and stacks of its
 * layers. Layers on the same axis share one scale, which is found again through their axisId.
 */
import type {
  ChartGroupType,
  ChartSeries,
  ChartValueAxis
} from "../../../../reading/charts/ChartModel.ts"
import type { RendererChart } from "../../../model/RendererChart.ts"
import { createValueScale, stackedValues, type ValueScale } from "../../axes/valueScale.ts"
import { type BarStack, barStacks } from "../../series/barStacks.ts"

/** Series of one type on one value axis. */
export interface CategoryLayer {
  readonly type: ChartGroupType
  readonly stacks: readonly BarStack[]
  /** Holds only these series. */
  readonly chart: RendererChart
  readonly axisId: string
}

export function createLayers(chart: RendererChart): readonly CategoryLayer[] {
  const { series, plotGroups, valueAxes = [], chartType } = chart
  // A chart without value axes puts its series on an axis with an empty id, for which createScales
  // makes a scale as well.
  const primary = valueAxes[0]?.id ?? ""
  const axisOfSeries = new Map(
    plotGroups?.flatMap(({ seriesIndexes, valueAxisId }) =>
      seriesIndexes.map((index) => [index, valueAxisId] as const)
    )
  )
  const members = new Map<string, { type: ChartGroupType; axisId: string; series: ChartSeries[] }>()
  for (const [index, one] of series.entries()) {
    const type = one.chartType ?? (chartType === "combo" ? "bar" : chartType)
    // The plot group decides first, then the series itself, then the first axis.
    const axisId = axisOfSeries.get(index) ?? one.valueAxisId ?? primary
    const key = `${type} ${axisId}`
    const layer = members.get(key)
    // A Map keeps its order of insertion, so the layers follow the first series of each.
    if (layer) layer.series.push(one)
    else members.set(key, { type, axisId, series: [one] })
  }
  const hasBars = series.some(({ chartType }) => chartType === "bar")
  return Array.from(members.values(), ({ type, axisId, series }) => {
    // The grouping is that of the bars, when there are any.
    const { grouping: _, ...unstacked } = chart.barLayout ?? {}
    // In a combination with stacked bars, a line keeps its own values instead of being stacked
    // too. Without bars, the grouping applies to every layer.
    const barLayout = hasBars && type !== "bar" ? unstacked : (chart.barLayout ?? {})
    const own: RendererChart = { ...chart, series, barLayout }
    return { type, axisId, chart: own, stacks: barStacks(own, type === "bar") }
  })
}

/** By the id of the axis, the chart's main one first. */
export function createScales(
  { valueAxes = [] }: RendererChart,
  layers: readonly CategoryLayer[],
  tickCount: number
): ReadonlyMap<string, ValueScale> {
  const ids = new Set(layers.map(({ axisId }) => axisId))
  const known = valueAxes.filter(({ id }) => ids.has(id))
  const knownIds = new Set(known.map(({ id }) => id))
  // Ids that no axis of the chart has get a bare axis, so each layer finds a scale.
  const missing = [...ids].filter((id) => !knownIds.has(id)).map((id): ChartValueAxis => ({ id }))
  return new Map(
    [...known, ...missing].map((axis) => {
      const own = layers.filter(({ axisId }) => axisId === axis.id)
      // One layer in percent makes the whole axis one of percent.
      const isPercent = own.some(({ chart }) => chart.barLayout?.grouping === "percentStacked")
      return [axis.id, createValueScale(own.flatMap(valuesOf), axis, isPercent, tickCount)]
    })
  )
}

/** Stacks always begin at zero. */
function valuesOf({ chart, stacks }: CategoryLayer): readonly number[] {
  if (chart.barLayout?.grouping) return stackedValues(stacks)
  // Gaps are null and are left out, so that the scale is made from numbers alone.
  return chart.series.flatMap(({ values }) => values.filter((value) => value !== null))
}
