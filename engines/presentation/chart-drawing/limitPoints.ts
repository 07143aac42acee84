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
  const categories = everyOther(chart.categories, step)
  return { ...chart, categories, series: series.map((one) => thinOut(one, step)) }
}

function thinOut(series: ChartSeries, step: number): ChartSeries {
  const { values, xValues, bubbleSizes, dataLabels, pointColors } = series
  return {
    ...series,
    values: everyOther(values, step),
    ...(xValues && { xValues: everyOther(xValues, step) }),
    ...(bubbleSizes && { bubbleSizes: everyOther(bubbleSizes, step) }),
    ...(dataLabels && { dataLabels: everyOther(dataLabels, step) }),
    pointColors: pointColors.flatMap(({ index, color }) =>
      index % step === 0 ? [{ index: index / step, color }] : []
    )
  }
}

function everyOther<Value>(values: readonly Value[], step: number): readonly Value[] {
  return values.filter((_, index) => index % step === 0)
}
