import { withoutUndefined } from "../../../office-files/index.ts"
import type { ChartSeries } from "../../reading/charts/ChartModel.ts"
import type { RendererChart } from "../model/RendererChart.ts"

/** As many as spreadsheets allow in one chart. */
const MOST_SERIES = 255
/** More points than this lie on each other, however large the chart is. */
const MOST_POINTS = 5000
/** Nobody could read more. */
const MOST_LABELS = 1000

/** A chart may have a hundred thousand points. Of too many, points at even distances are drawn. */
export function limitPoints(chart: RendererChart): RendererChart {
  const series = chart.series.slice(0, MOST_SERIES)
  const step = Math.max(1, Math.ceil((series.length * chart.categories.length) / MOST_POINTS))
  const labels = series.reduce((sum, one) => sum + countLabels(one), 0)
  if (step === 1 && labels <= MOST_LABELS && series.length === chart.series.length) return chart
  return {
    ...chart,
    categories: everyOther(chart.categories, step),
    ...(chart.dates && { dates: { ...chart.dates, days: everyOther(chart.dates.days, step) } }),
    series: series.map((one) => thinOut(one, step, labels <= MOST_LABELS))
  }
}

function countLabels({ dataLabels = [] }: ChartSeries): number {
  return dataLabels.reduce((count, label) => (label ? count + 1 : count), 0)
}

function thinOut(series: ChartSeries, step: number, hasLabels: boolean): ChartSeries {
  const { values, xValues, bubbleSizes, dataLabels, pointColors, ...others } = series
  return withoutUndefined({
    ...others,
    values: everyOther(values, step),
    xValues: xValues && everyOther(xValues, step),
    bubbleSizes: bubbleSizes && everyOther(bubbleSizes, step),
    dataLabels: hasLabels ? dataLabels && everyOther(dataLabels, step) : undefined,
    pointColors: pointColors.flatMap(({ index, color }) =>
      index % step === 0 ? [{ index: index / step, color }] : []
    )
  })
}

function everyOther<Value>(values: readonly Value[], step: number): readonly Value[] {
  return values.filter((_, index) => index % step === 0)
}
