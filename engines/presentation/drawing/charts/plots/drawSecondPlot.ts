/*
 * Splits the points of one series over a main pie and a second pie or stacked bar at its right.
 * Both halves keep the full length of the series, with null where a point belongs to the other
 * half, so colours, labels and categories still match by index. The main pie gets one added slice
 * as large as the whole second half, and two lines lead from the edges of that slice to the second
 * plot.
 */
import type { ChartSecondPlot, ChartSeries } from "../../../reading/charts/ChartModel.ts"
import { round } from "../../markup/round.ts"
import { axisLine } from "../axes/valueAxis.ts"
import { fillAttr } from "../frame/chartStrokes.ts"
import { pointColor } from "../frame/legend.ts"
import type { PlotRect } from "../frame/PlotRect.ts"
import { pointDataLabel, renderDataLabel } from "../series/dataLabels.ts"
import { drawRing } from "./drawRing.ts"
import type { PlotInput } from "./Plot.ts"

/** Between the two plots, as a share of the first one's radius. */
const GAP = 0.6
const BAR_WIDTH = 0.8
const TOP = -Math.PI / 2

/** A pie with one slice for all points that stand in a smaller pie or bar at its right. */
export function drawSecondPlot(
  input: PlotInput,
  series: ChartSeries,
  { type, pointIndexes, size }: ChartSecondPlot,
  { x, y, w, h }: PlotRect
): string {
  const { chart } = input
  const isSecond = new Set(pointIndexes)
  // A zero becomes null here as well, so it takes no slice, no bar part and no label.
  const pick = (second: boolean) =>
    series.values.map((value, index) => (isSecond.has(index) === second ? value || null : null))
  const [mainValues, secondValues] = [pick(false), pick(true)]
  const rest = sumOf(secondValues)
  const total = sumOf(mainValues) + rest
  const share = size / 100
  // Widths are counted in radii of the main pie: 2 for that pie, GAP, then this one.
  const width = type === "pie" ? 2 * share : BAR_WIDTH
  // The smaller of two limits wins. With a bar, w 340 and h 200, the width allows 340 / 3.4 = 100
  // and the height 200 / 2 = 100. A share above 1 makes the second plot the higher one, so it then
  // sets the height limit.
  const outer = Math.min(w / (2 + GAP + width), h / 2 / Math.max(1, share))
  const cx = x + (w - outer * (2 + GAP + width)) / 2 + outer
  const cy = y + h / 2
  // The slice for the others is the last one, and points to the right.
  const half = total > 0 ? (rest / total) * Math.PI : 0
  const label = series.dataLabels?.find((label) => label !== null)
  // The added slice borrows the first label that isn't null. Value, label and category of that
  // slice meet at one index only when the three lists were equally long.
  const main: ChartSeries = {
    ...series,
    values: [...mainValues, rest],
    ...(series.dataLabels && { dataLabels: [...series.dataLabels, label ?? null] })
  }
  const withOthers = { ...chart, categories: [...chart.categories, "Other"] }
  // Starting at `half` centres the last slice on angle 0. With a rest of 25 in 100, `half` is π/4,
  // the others take 3π/2, and the last slice runs from 7π/4 to 9π/4.
  const place = { cx, cy, outer, inner: 0, firstAngle: half }
  const pie = drawRing({ ...input, chart: withOthers }, main, place)
  // Without this return the two lines would lead to an empty place.
  if (rest === 0) return pie
  const left = cx + outer * (1 + GAP)
  const radius = outer * share
  const second = { ...series, values: secondValues }
  const targetX = type === "pie" ? left + radius : left
  const lines = [-1, 1].map((side) => {
    const [fromX, fromY] = [cx + outer * Math.cos(half), cy + side * outer * Math.sin(half)]
    return axisLine(chart, undefined, fromX, fromY, targetX, cy + side * radius)
  })
  // Sizes are shares of the second half, but percentages are shares of `total`: 10 out of a rest
  // of 25 in 100 fills 40% and is labelled 10%.
  const plot =
    type === "pie"
      ? drawRing(
          input,
          second,
          { ...place, cx: left + radius, outer: radius, firstAngle: TOP },
          total
        )
      : drawBar(input, second, total, {
          x: left,
          y: cy - radius,
          w: outer * BAR_WIDTH,
          h: 2 * radius
        })
  // The lines come first so that both plots are painted over their ends.
  return lines.join("") + pie + plot
}

function drawBar(
  { chart, frame, context }: PlotInput,
  series: ChartSeries,
  total: number,
  { x, y, w, h }: PlotRect
): string {
  // Not zero when a height is computed, since zeros were made null before.
  const sum = sumOf(series.values)
  let top = y
  const parts = series.values.map((value, index) => {
    if (value === null) return ""
    const height = (Math.abs(value) / sum) * h
    const place = `x="${round(x)}" y="${round(top)}" width="${round(w)}" height="${round(height)}"`
    const label = pointDataLabel(chart, series, index, context, Math.abs(value) / total)
    const text = label ? renderDataLabel(label, x + w / 2, top + height / 2, frame, context) : ""
    top += height
    return `<rect ${place} ${fillAttr(pointColor(series, index))}/>${text}`
  })
  return parts.join("")
}

/**
 * Counts losses by their size, as drawRing does; the angle of the added slice relies on both sums
 * being equal.
 */
function sumOf(values: readonly (number | null)[]): number {
  return values.reduce<number>((sum, value) => sum + Math.abs(value ?? 0), 0)
}
