/*
 * Draws charts in which both directions are value scales, with an optional second upright scale at
 * the right. `layOut` picks the axes, builds their scales from the series and then fits the
 * rectangle round the tick labels. All later steps read that one plot: the points are computed
 * once and serve the bubbles or lines as well as the data labels. Shapes are clipped to the
 * rectangle, while axes and labels are written over them unclipped.
 */
import type { ChartSeries, ChartValueAxis } from "../../../reading/charts/ChartModel.ts"
import { round } from "../../markup/round.ts"
import {
  axisLine,
  formatAxisTick,
  LABEL_GAP,
  renderRightValueAxisLabels,
  renderValueAxisLabels,
  renderValueGridlines,
  stepsWithin,
  WIDTH_OF_STEP
} from "../axes/valueAxis.ts"
import { createValueScale, scaleRatio, type ValueScale } from "../axes/valueScale.ts"
import { widestLine } from "../frame/axisTitles.ts"
import { chartStrokeAttr, fillAttr } from "../frame/chartStrokes.ts"
import { pointColor } from "../frame/legend.ts"
import { plotClipper } from "../frame/plotClipper.ts"
import type { PlotRect } from "../frame/PlotRect.ts"
import { lineLabelCenter, pointDataLabel, renderDataLabel } from "../series/dataLabels.ts"
import type { PlottedPoint } from "../series/linePolylines.ts"
import { textLineHeight } from "../texts/chartTexts.ts"
import { renderLineSeries } from "./lineSeries.ts"
import { renderLyingValueAxis } from "./lyingValueAxis.ts"
import { placePlot, renderPlotArea } from "./placePlot.ts"
import type { PlotInput } from "./Plot.ts"

interface PointPlot extends PlotInput {
  readonly rect: PlotRect
  readonly across: ValueScale
  readonly up: ValueScale
  /** At the right, for the series that name it. */
  readonly secondUp: ValueScale | undefined
}

/** The largest bubble, as a share of the plot's smaller side. */
const BUBBLE_SHARE = 0.25
/** Bubbles reach beyond their points: a share of the values' range. */
const BUBBLE_MARGIN = 0.15

/** Scatter and bubble charts: both axes have values. */
export function drawPointPlot(input: PlotInput): string {
  const { series } = input.chart
  const plot = layOut(input)
  const { rect, across, up, secondUp } = plot
  const { x, y, w, h } = rect
  if (w === 0 || h === 0) return ""
  const points = series.map((one) => plotPoints(plot, one))
  // One unit for all series, so that equal sizes give equal bubbles throughout the chart.
  const bubbleUnit = radiusOfOne(series, rect)
  // The choice is made for each series, so bubbles and lines can share a plot.
  const shapes = series.map((one, index) =>
    one.bubbleSizes
      ? renderBubbles(one, points[index]!, bubbleUnit)
      : renderLineSeries(one, points[index]!, input.chart.displayBlanksAs)
  )
  const axes = [across, up, ...(secondUp ? [secondUp] : [])].map(({ axis }) => axis)
  const clipper = plotClipper(axes, x, y, w, h)
  return [
    renderPlotArea(input, rect),
    clipper.defs,
    drawGridlines(plot, across, true),
    drawGridlines(plot, up, false),
    clipper.clip(shapes.join("")),
    drawAxes(plot),
    ...series.map((one, index) => drawLabels(plot, one, points[index]!))
  ].join("")
}

function layOut(input: PlotInput): PointPlot {
  const { chart, room, context } = input
  const { series, valueAxes = [], text } = chart
  // Position decides which axis lies. If none is at the top or bottom, the first one is taken, and
  // a bare axis stands in when the chart has none, so that a scale can still be built.
  const lying = valueAxes.find(({ position }) => position === "b" || position === "t")
  const acrossAxis: ChartValueAxis = lying ?? valueAxes[0] ?? { id: "x" }
  const upAxis: ChartValueAxis = valueAxes.find((axis) => axis !== acrossAxis) ?? { id: "y" }
  const others = valueAxes.filter((axis) => axis !== acrossAxis && axis !== upAxis)
  // A further axis counts only if a series names it. Otherwise it would get a scale without
  // values.
  const secondAxis = others.find(({ id }) => series.some(({ valueAxisId }) => valueAxisId === id))
  const isBubble = series.some(({ bubbleSizes }) => bubbleSizes)
  const xs = series.flatMap((one) => placesOf(one).filter((value) => value !== null))
  // The plot's rectangle isn't known yet, because it depends on the tick labels that these scales
  // produce. The number of steps is therefore worked out from the whole room.
  const across = createValueScale(
    withMargin(xs, isBubble),
    acrossAxis,
    false,
    room.w / WIDTH_OF_STEP
  )
  const scaleUp = (axis: ChartValueAxis, own: readonly ChartSeries[]) => {
    const ys = own.flatMap(({ values }) => values.filter((value) => value !== null))
    return createValueScale(withMargin(ys, isBubble), axis, false, stepsWithin(chart, room.h))
  }
  const onSecond = secondAxis
    ? series.filter(({ valueAxisId }) => valueAxisId === secondAxis.id)
    : []
  // Series that name no axis, or one that wasn't chosen, belong to the first upright scale.
  // `plotPoints` makes the same choice, and both must agree or points would be placed on a scale
  // that ignored their values.
  const up = scaleUp(
    upAxis,
    series.filter((one) => !onSecond.includes(one))
  )
  const secondUp = secondAxis && scaleUp(secondAxis, onSecond)
  const widthOf = ({ axis, ticks }: ValueScale) => {
    // Hidden labels take no room, but the gap on either side comes back as soon as they show.
    if (axis.hidden || axis.labelsHidden) return 0
    const labels = ticks.map((tick) => formatAxisTick(chart, tick, axis))
    return widestLine(labels, text?.valueAxis, context) + 2 * LABEL_GAP
  }
  const width = widthOf(up)
  const half = textLineHeight(text?.valueAxis) / 2
  // For the lying axis, the setting that hides labels is read from the category axis, here and
  // again in `drawAxes`.
  const height = acrossAxis.hidden || chart.categoryAxis?.labelsHidden ? 0 : 2 * half + LABEL_GAP
  // Labels within the plot need room only where it ends too near to them.
  const left = upAxis.labelsAtZero ? Math.max(half, width - zeroRatio(across) * room.w) : width
  // With labels 30 high and zero at a quarter of a room of 400, the 100 pixels below zero suffice,
  // and just half a line is kept for the lowest tick label.
  const below = acrossAxis.labelsAtZero ? Math.max(half, height - zeroRatio(up) * room.h) : height
  // The right side keeps at least half a line, as the last label of the lying axis is centred on
  // the plot's edge.
  const rect = placePlot(input, {
    x: room.x + left,
    y: room.y + half,
    w: room.w - left - Math.max(half, secondUp ? widthOf(secondUp) : 0),
    h: room.h - half - below
  })
  return { ...input, rect, across, up, secondUp }
}

/** Along the lying axis. Points that say nothing stand at 1, 2, 3 … */
function placesOf({ xValues, values }: ChartSeries): readonly (number | null)[] {
  // A single known x value is enough to use the given ones. The blanks among them then stay blank
  // and their points aren't drawn.
  const isEmpty = !xValues || xValues.every((value) => value === null)
  return isEmpty ? values.map((_, index) => index + 1) : xValues
}

function withMargin(values: readonly number[], isBubble: boolean): readonly number[] {
  // An empty list has to leave here, because `reduce` without a first value throws on it.
  if (!isBubble || values.length === 0) return values
  const min = values.reduce((least, value) => Math.min(least, value))
  const max = values.reduce((most, value) => Math.max(most, value))
  // Values from 10 to 30 get a margin of 3 and span 7 to 33. If all are equal the margin is 0.
  const margin = (max - min) * BUBBLE_MARGIN
  return [min - margin, max + margin]
}

const placeAcross = ({ rect, across }: PointPlot, value: number): number =>
  rect.x + scaleRatio(value, across) * rect.w

function plotPoints(plot: PointPlot, series: ChartSeries): readonly PlottedPoint[] {
  const { rect, up, secondUp } = plot
  const places = placesOf(series)
  const scale = secondUp && series.valueAxisId === secondUp.axis.id ? secondUp : up
  return series.values.map((value, index) => {
    // There may be fewer x values than values, and a point without a partner counts as blank.
    // Blanks stay in the list as null, so that an index means the same point for colours, sizes
    // and labels.
    const place = places[index] ?? null
    if (value === null || place === null) return null
    // Pixels count downwards, so the ratio is taken off the bottom edge.
    const py = rect.y + rect.h - scaleRatio(value, scale) * rect.h
    return { px: placeAcross(plot, place), py }
  })
}

/** Of a bubble of size 1: sizes are areas. */
function radiusOfOne(series: readonly ChartSeries[], { w, h }: PlotRect): number {
  let largest = 0
  for (const { bubbleSizes = [] } of series) {
    for (const size of bubbleSizes) largest = Math.max(largest, size ?? 0)
  }
  // In a plot of 400 by 300 the largest bubble has a radius of 300 × 0.25 / 2 = 37.5. If its size
  // is 9 the unit is 12.5, and a bubble of size 4 gets 25. Without any positive size, 1 avoids a
  // division by zero.
  return (Math.min(w, h) * BUBBLE_SHARE) / 2 / Math.sqrt(largest || 1)
}

function renderBubbles(series: ChartSeries, points: readonly PlottedPoint[], unit: number): string {
  const stroke = chartStrokeAttr(series.outline)
  return points
    .map((point, index) => {
      // Missing, zero and negative sizes draw nothing, which also keeps negative numbers from the
      // square root.
      const size = series.bubbleSizes?.[index] ?? 0
      if (!point || size <= 0) return ""
      const radius = round(unit * Math.sqrt(size))
      const place = `cx="${round(point.px)}" cy="${round(point.py)}" r="${radius}"`
      return `<circle ${place} ${fillAttr(pointColor(series, index))}${stroke}/>`
    })
    .join("")
}

function drawGridlines({ chart, rect }: PointPlot, scale: ValueScale, horizontal: boolean): string {
  const { axis, ticks, start, end } = scale
  const { x, y, w, h } = rect
  return renderValueGridlines(chart, axis, ticks, start, end, x, y, w, h, horizontal)
}

/** Each stands at the zero of the other, or at the end that is nearest to it. */
function drawAxes(plot: PointPlot): string {
  const { chart, rect, across, up, secondUp, context } = plot
  const { x, y, w, h } = rect
  // The two ratios are crossed over: the upright line takes its x from the scale across, and the
  // lying line its y from the scale upwards.
  const upX = x + zeroRatio(across) * w
  const acrossY = y + h - zeroRatio(up) * h
  // Labels can stay at the left edge while the axis line itself stands at zero.
  const labelX = up.axis.labelsAtZero ? upX : x
  // The labels stand below this.
  const above = across.axis.labelsAtZero ? { ...rect, h: acrossY - y } : rect
  const hidden = chart.categoryAxis?.labelsHidden ?? false
  return [
    up.axis.hidden
      ? ""
      : axisLine(chart, up.axis.line, upX, y, upX, y + h) +
        renderValueAxisLabels(chart, up.ticks, up.start, up.end, labelX, y, h, context, up.axis),
    !secondUp || secondUp.axis.hidden ? "" : drawSecondAxis(plot, secondUp),
    across.axis.hidden
      ? ""
      : renderLyingValueAxis(
          { ...chart, valueLabelsHidden: hidden },
          above,
          across,
          acrossY,
          context
        )
  ].join("")
}

function drawSecondAxis(
  { chart, rect: { x, y, w, h }, context }: PointPlot,
  { axis, ticks, start, end }: ValueScale
): string {
  // This axis keeps to the right edge and doesn't move to zero as the first one does.
  const right = x + w
  return (
    axisLine(chart, axis.line, right, y, right, y + h) +
    renderRightValueAxisLabels(chart, ticks, start, end, right, y, h, context, axis)
  )
}

/** Where zero lies on an axis, or the end that is nearest to it. */
function zeroRatio(scale: ValueScale): number {
  // When zero is outside the range, a ratio such as -0.25 becomes 0 and the axis stays on the
  // plot's edge.
  return Math.min(1, Math.max(0, scaleRatio(0, scale)))
}

function drawLabels(
  { chart, frame, context }: PointPlot,
  series: ChartSeries,
  points: readonly PlottedPoint[]
): string {
  return points
    .map((point, index) => {
      // A null point ends here without a label, which also makes `point.px` below certain to
      // exist.
      const label = point && pointDataLabel(chart, series, index, context)
      if (!label) return ""
      const { x, y } = lineLabelCenter(label, point.px, point.py)
      return renderDataLabel(label, x, y, frame, context)
    })
    .join("")
}
