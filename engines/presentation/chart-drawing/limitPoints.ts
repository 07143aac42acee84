import type { ChartSeries } from "../charts/ChartModel.ts"
import type { RendererChart } from "../renderer/RendererChart.ts"

/** As many as spreadsheets allow in one chart. */
const MOST_SERIES = 255
/** More points than this lie on each other, however large the chart is. */
const MOST_POINTS = 10_000

/** A chart may have a hundred thousand points. Of too many, points at even distances are drawn. */
export function limitPoints(chart: RendererChart): RendererChart {
  const series = chart.series.slice(0, MOST_SERIES)
  const step = Math.ceil((series.length * chart.categories.length) / MOST_POINTS)
  if (step <= 1) return series.length === chart.series.length ? chart : { ...chart, series }
  const thin = <Value>(values: readonly Value[]) => values.filter((_, index) => index % step === 0)
  return {
    ...chart,
    categories: thin(chart.categories),
    series: series.map((one): ChartSeries => ({
      ...one,
      values: thin(one.values),
      ...(one.xValues && { xValues: thin(one.xValues) }),
      ...(one.bubbleSizes && { bubbleSizes: thin(one.bubbleSizes) }),
      ...(one.dataLabels && { dataLabels: thin(one.dataLabels) }),
      pointColors: one.pointColors.flatMap(({ index, color }) =>
        index % step === 0 ? [{ index: index / step, color }] : []
      )
    }))
  }
}
