/*
 * Draws series whose points have a value on both axes, as lines with markers or as bubbles, in one
 * string of SVG. An x axis and a y axis are picked or made up, and each gets a scale over all the
 * series. The y labels and the line height decide the room left for the plot, and xPlace and
 * yPlace then turn values into coordinates. Points that lack a coordinate stay in their lists as
 * null, so that an index keeps matching sizes, colours and labels.
 */
import type { ChartSeries, ChartValueAxis } from "../../charts/ChartModel.ts"
import { round } from "../../svg/round.ts"
import {
  axisLine,
  formatAxisTick,
  LABEL_GAP,
  renderValueAxisLabels,
  renderValueGridlines
} from "../axes/valueAxis.ts"
import { createValueScale, scaleRatio, type ValueScale } from "../axes/valueScale.ts"
import { widestLine } from "../frame/axisTitles.ts"
import { chartStrokeAttr, fillAttr } from "../frame/chartStrokes.ts"
import { pointColor } from "../frame/legend.ts"
import { plotClipper } from "../frame/plotClipper.ts"
import { lineLabelCenter, pointDataLabel, renderDataLabel } from "../series/dataLabels.ts"
import type { PlottedPoint } from "../series/linePolylines.ts"
import { textLineHeight } from "../texts/chartTexts.ts"
import { renderLineSeries } from "./lineSeries.ts"
import { renderLyingValueAxis } from "./lyingValueAxis.ts"
import { placePlot, renderPlotArea } from "./placePlot.ts"
import type { PlotInput } from "./Plot.ts"

/** The largest bubble, as a share of the plot's smaller side. */
const BUBBLE_SHARE = 0.25

/** Scatter and bubble charts: both axes have values. */
export function drawPointPlot(input: PlotInput): string {
  const { chart, room, frame, context } = input
  const { series, valueAxes = [] } = chart
  const lying = valueAxes.find(({ position }) => position === "b" || position === "t")
  // An axis at the bottom or top is the x axis, otherwise the first one is. A chart without axes
  // gets bare ones.
  const xAxis: ChartValueAxis = lying ?? valueAxes[0] ?? { id: "x" }
  // Compared by identity, so the same axis is not used twice.
  const yAxis: ChartValueAxis = valueAxes.find((axis) => axis !== xAxis) ?? { id: "y" }
  const isBubble = series.some(({ bubbleSizes }) => bubbleSizes)
  // Points without an x fall out here, as flatMap adds nothing for an empty list.
  const xs = series.flatMap((one) => one.values.flatMap((_, index) => placeOf(one, index) ?? []))
  const ys = series.flatMap(({ values }) => values.filter((value) => value !== null))
  const xScale = createValueScale(withMargin(xs, isBubble), xAxis, false, room.w / 80)
  const yScale = createValueScale(withMargin(ys, isBubble), yAxis, false, room.h / 30)
  const style = chart.text?.valueAxis
  const ticks = yScale.ticks.map((tick) => formatAxisTick(chart, tick, yAxis))
  const hasLabels = !yAxis.hidden && !chart.valueLabelsHidden
  const left = hasLabels ? widestLine(ticks, style, context) + LABEL_GAP : 0
  const lineHeight = textLineHeight(style)
  // The labels of the x axis follow the setting of the category axis, and valueLabelsHidden
  // concerns those of the y axis.
  const below = xAxis.hidden || chart.categoryAxis?.labelsHidden ? 0 : lineHeight + LABEL_GAP
  const rect = placePlot(input, {
    x: room.x + left,
    y: room.y + lineHeight / 2,
    w: room.w - left - lineHeight / 2,
    h: room.h - lineHeight / 2 - below
  })
  const { x, y, w, h } = rect
  if (w === 0 || h === 0) return ""
  const yPlace = (value: number) => y + h - scaleRatio(value, yScale) * h
  const xPlace = (value: number) => x + scaleRatio(value, xScale) * w
  const pointsOf = (one: ChartSeries): readonly PlottedPoint[] =>
    one.values.map((value, index) => {
      const place = placeOf(one, index)
      return value === null || place === null ? null : { px: xPlace(place), py: yPlace(value) }
    })
  // Taken over all series, so that bubbles of different series can be compared.
  const largest = series.reduce(
    (most, { bubbleSizes = [] }) =>
      bubbleSizes.reduce<number>((most, size) => Math.max(most, size ?? 0), most),
    0
  )
  // Sizes stand for areas, hence the root. In a plot whose smaller side is 400 the largest radius
  // is 50. If the largest size is 25, the unit is 10 and a size of 4 gets a radius of 20. Without
  // any size the divisor is 1, not zero.
  const unit = (Math.min(w, h) * BUBBLE_SHARE) / 2 / Math.sqrt(largest || 1)
  const shapes: string[] = []
  const labels: string[] = []
  for (const one of series) {
    const points = pointsOf(one)
    shapes.push(
      one.bubbleSizes
        ? renderBubbles(one, points, unit)
        : renderLineSeries(one, points, chart.displayBlanksAs)
    )
    for (const [index, point] of points.entries()) {
      const label = point && pointDataLabel(chart, one, index, context)
      if (!label) continue
      const place = lineLabelCenter(label, point.px, point.py)
      labels.push(renderDataLabel(label, place.x, place.y, frame, context))
    }
  }
  const clipper = plotClipper([xAxis, yAxis], x, y, w, h)
  // Bubbles and lines are clipped, and the axes are painted over them. Data labels come last and
  // may reach beyond the plot.
  return [
    renderPlotArea(input, rect),
    clipper.defs,
    gridlines(xScale, true),
    gridlines(yScale, false),
    clipper.clip(shapes.join("")),
    yAxis.hidden
      ? ""
      : axisLine(chart, yAxis.line, xPlace(crossing(xScale)), y, xPlace(crossing(xScale)), y + h) +
        renderValueAxisLabels(
          chart,
          yScale.ticks,
          yScale.start,
          yScale.end,
          x,
          y,
          h,
          context,
          yAxis
        ),
    xAxis.hidden
      ? ""
      : renderLyingValueAxis(
          { ...chart, valueLabelsHidden: chart.categoryAxis?.labelsHidden ?? false },
          rect,
          xScale,
          yPlace(crossing(yScale)),
          context
        ),
    ...labels
  ].join("")

  function gridlines({ axis, ticks, start, end }: ValueScale, horizontal: boolean): string {
    return renderValueGridlines(chart, axis, ticks, start, end, x, y, w, h, horizontal)
  }
}

/** Points without an x stand at 1, 2, 3 … */
function placeOf({ xValues }: ChartSeries, index: number): number | null {
  // A list with nothing but blanks counts as no list. If only some are blank, those points have no
  // place and are left out.
  if (!xValues || xValues.every((value) => value === null)) return index + 1
  return xValues[index] ?? null
}

/** Bubbles reach over their points. */
function withMargin(values: readonly number[], isBubble: boolean): readonly number[] {
  // The reduce calls below have no initial value and would throw on an empty list.
  if (!isBubble || values.length === 0) return values
  const min = values.reduce((a, b) => Math.min(a, b))
  const max = values.reduce((a, b) => Math.max(a, b))
  // Values from 0 to 100 become -15 and 115. The scale needs only these two ends.
  const margin = (max - min) * 0.15
  return [min - margin, max + margin]
}

/** Where the other axis crosses: at zero, or at the end that is nearest to it. */
function crossing({ start, end }: ValueScale): number {
  // Start may be the larger end, so both are sorted first. A scale from 20 to 80 gives 20, one
  // from -30 to 50 gives 0.
  return Math.min(Math.max(start, end), Math.max(Math.min(start, end), 0))
}

function renderBubbles(series: ChartSeries, points: readonly PlottedPoint[], unit: number): string {
  const stroke = chartStrokeAttr(series.outline)
  return points
    .map((point, index) => {
      // A missing, zero or negative size draws no bubble.
      const size = series.bubbleSizes?.[index] ?? 0
      if (!point || size <= 0) return ""
      const place = `cx="${round(point.px)}" cy="${round(point.py)}" r="${round(unit * Math.sqrt(size))}"`
      return `<circle ${place} ${fillAttr(pointColor(series, index))}${stroke}/>`
    })
    .join("")
}
