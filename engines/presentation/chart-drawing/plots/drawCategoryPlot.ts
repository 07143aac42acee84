/*
 * Draws bars, lines and areas over shared categories, standing or lying, as one string of SVG.
 * Series are grouped into layers by type and value axis, and each axis in use gets a scale that
 * covers its layers. Label sizes, measured from those scales, decide how much room is left for the
 * plot, so scales come before the rectangle and the rectangle before any shape. After that the
 * drawing functions share one Plot and turn categories and values into coordinates through
 * categoryPlace and valuePlace, which alone know how a lying chart swaps the two directions for
 * its data.
 */
import type { ChartGroupType, ChartSeries, ChartValueAxis } from "../../charts/ChartModel.ts"
import type { RendererChart } from "../../renderer/RendererChart.ts"
import { round } from "../../svg/round.ts"
import {
  type CategoryLabelLayout,
  layoutCategoryLabels,
  renderCategoryLabels
} from "../axes/categoryLabels.ts"
import {
  axisLine,
  formatAxisTick,
  LABEL_GAP,
  renderRightValueAxisLabels,
  renderValueAxisLabels,
  renderValueGridlines
} from "../axes/valueAxis.ts"
import { createValueScale, scaleRatio, stackedValues, type ValueScale } from "../axes/valueScale.ts"
import { widestLine } from "../frame/axisTitles.ts"
import { chartStrokeAttr, fillAttr } from "../frame/chartStrokes.ts"
import { pointColor } from "../frame/legend.ts"
import { plotClipper } from "../frame/plotClipper.ts"
import type { PlotRect } from "../frame/PlotRect.ts"
import { barSlotLayout } from "../series/barSlotLayout.ts"
import { type BarStack, barStacks } from "../series/barStacks.ts"
import {
  barLabelCenter,
  lineLabelCenter,
  pointDataLabel,
  renderDataLabel
} from "../series/dataLabels.ts"
import { labelZeroLineRatio } from "../series/labelZeroLineRatio.ts"
import type { PlottedPoint } from "../series/linePolylines.ts"
import { renderTextLines } from "../texts/chartTextLines.ts"
import { ellipsize, textAttrs, textLineHeight } from "../texts/chartTexts.ts"
import { renderLineSeries } from "./lineSeries.ts"
import { renderLyingValueAxis } from "./lyingValueAxis.ts"
import { placePlot, renderPlotArea } from "./placePlot.ts"
import type { PlotInput } from "./Plot.ts"

/** Series of one type on one value axis. */
interface Layer {
  readonly type: ChartGroupType
  /**
   * Each pairs a series with its bars by category index. An entry may be without a bar: bars and
   * lines leave it out, areas take it as zero.
   */
  readonly stacks: readonly BarStack[]
  /** Holds only these series. */
  readonly chart: RendererChart
  /**
   * Key into the map of createScales, which holds an entry for each id that a layer names. The
   * lookup while drawing relies on that.
   */
  readonly axisId: string
}

/**
 * Made once the rectangle is settled, and the same for all layers. The full chart is in it, while
 * a layer carries a chart with its own series only.
 */
interface Plot extends PlotInput {
  readonly rect: PlotRect
  /** The values grow to the right, and the first category stands at the bottom. */
  readonly isLying: boolean
  /** Points stand in the middle of their band, not at its edges. */
  readonly hasBands: boolean
}

/** Bars, lines and areas over the same categories. */
export function drawCategoryPlot(input: PlotInput): string {
  const { chart, room, frame, context } = input
  const layers = createLayers(chart)
  // One line or area among the bars is enough to keep the whole chart upright, even when the bar
  // direction is "bar".
  const isLying = chart.barLayout?.direction === "bar" && layers.every(({ type }) => type === "bar")
  // A lying room 270 wide asks for 3 ticks. createScales keeps the number between 2 and 5.
  const scales = createScales(chart, layers, isLying ? room.w / 90 : room.h / 30)
  const [first] = scales.values()
  // There is a scale for each axis in use, so none means that the chart has no series.
  if (!first) return ""
  const [, second] = scales.values()
  // Bars have a width and need a band around their category, whatever the axis says. Only without
  // bars can "midCat" put the outer points on the edges of the plot.
  const hasBands = layers.some(({ type }) => type === "bar") || first.axis.crossBetween !== "midCat"
  // At least 1, so that a chart without categories does not divide by zero below.
  const count = Math.max(1, chart.categories.length)

  // Measures the formatted ticks, so it can run only after the scales exist. The gap counts twice,
  // once on each side of the text.
  const labelWidth = ({ axis, ticks }: ValueScale) =>
    axis.hidden
      ? 0
      : widestLine(
          ticks.map((tick) => formatAxisTick(chart, tick, axis)),
          chart.text?.valueAxis,
          context
        ) +
        2 * LABEL_GAP
  const valueLabels = chart.valueLabelsHidden ? 0 : labelWidth(first)
  const secondLabels = second ? labelWidth(second) : 0
  const lineHeight = textLineHeight(chart.text?.valueAxis)
  let labels: CategoryLabelLayout | undefined
  let auto: PlotRect
  if (isLying) {
    // Long category names may take 40% of the width at most; drawLyingLabels shortens what does
    // not fit.
    const left = Math.min(room.w * 0.4, lyingLabelWidth(input))
    const below = chart.valueLabelsHidden ? 0 : lineHeight + LABEL_GAP
    auto = { x: room.x + left, y: room.y, w: room.w - left - lineHeight / 2, h: room.h - below }
  } else {
    const isRight = first.axis.position === "r"
    // When the first axis stands at the right, the left margin belongs to the second one. The
    // width loses both margins either way.
    const left = isRight ? secondLabels : valueLabels
    const w = room.w - valueLabels - secondLabels
    labels = layoutCategoryLabels(chart, Math.max(1, w) / count, frame, context)
    const above = lineHeight / 2
    // Labels that stand at zero need room only where the plot below it is too low for them.
    const zero = labelZeroLineRatio(chart) ?? 0
    // Labels 30 high in a room of 200 with zero at 0.1 of it have 20 units under the zero line, so
    // 10 more are reserved. With zero at 0.5 none are.
    const below = Math.max(0, labels.height - zero * room.h)
    auto = { x: room.x + left, y: room.y + above, w, h: room.h - above - below }
  }
  const rect = placePlot(input, auto)
  // Nothing is drawn then, not even the background. lyingInterval later divides by this height and
  // needs it not to be zero.
  if (rect.w === 0 || rect.h === 0) return ""
  const plot: Plot = { ...input, rect, isLying, hasBands }
  const clipper = plotClipper(
    Array.from(scales.values(), ({ axis }) => axis),
    rect.x,
    rect.y,
    rect.w,
    rect.h
  )
  // What comes later covers what came before. A type that is not listed gets -1 and so lies at the
  // bottom.
  const order: readonly ChartGroupType[] = ["area", "bar", "line"]
  const sorted = layers.toSorted((a, b) => order.indexOf(a.type) - order.indexOf(b.type))
  const drawn = sorted.map((layer) => drawLayer(plot, layer, scales.get(layer.axisId)!))
  // Only the shapes are clipped. Axes follow them so that they stay visible over bars and areas,
  // and the data labels of all layers come last, where no later layer can cover them.
  return [
    renderPlotArea(input, rect),
    clipper.defs,
    drawGridlines(plot, first),
    clipper.clip(drawn.map(({ shapes }) => shapes).join("")),
    drawValueAxis(plot, first),
    second ? drawSecondAxis(plot, second) : "",
    drawCategoryAxis(plot, first, labels),
    ...drawn.map(({ labels }) => labels)
  ].join("")
}

/**
 * Bars on one axis with lines on that axis and on another make three layers. Within a layer the
 * series keep their order in the chart.
 */
function createLayers(chart: RendererChart): readonly Layer[] {
  const { series, plotGroups, valueAxes = [], chartType } = chart
  const primary = valueAxes[0]?.id ?? ""
  // The indexes of the plot groups are positions in the chart's list of series.
  const axisOfSeries = new Map(
    plotGroups?.flatMap(({ seriesIndexes, valueAxisId }) =>
      seriesIndexes.map((index) => [index, valueAxisId] as const)
    )
  )
  const members = new Map<string, { type: ChartGroupType; axisId: string; series: ChartSeries[] }>()
  for (const [index, one] of series.entries()) {
    // In a combo chart, a series without a type of its own counts as bars.
    const type = one.chartType ?? (chartType === "combo" ? "bar" : chartType)
    // The plot group decides first, then the series itself, and the first value axis takes the
    // rest.
    const axisId = axisOfSeries.get(index) ?? one.valueAxisId ?? primary
    const key = `${type} ${axisId}`
    const layer = members.get(key)
    if (layer) layer.series.push(one)
    else members.set(key, { type, axisId, series: [one] })
  }
  const hasBars = series.some(({ chartType }) => chartType === "bar")
  return Array.from(members.values(), ({ type, axisId, series }) => {
    // The grouping is that of the bars, when there are any.
    const { grouping: _, ...unstacked } = chart.barLayout ?? {}
    // Beside bars, lines and areas lose the grouping and start from zero instead of piling up. In
    // a chart without bars they keep it and are stacked themselves.
    const barLayout = hasBars && type !== "bar" ? unstacked : (chart.barLayout ?? {})
    const own: RendererChart = { ...chart, series, barLayout }
    return { type, axisId, chart: own, stacks: barStacks(own, type === "bar") }
  })
}

/** By the id of the axis, the chart's main one first. */
function createScales(
  { valueAxes = [], barLayout }: RendererChart,
  layers: readonly Layer[],
  tickCount: number
): ReadonlyMap<string, ValueScale> {
  const ids = new Set(layers.map(({ axisId }) => axisId))
  // Filtering the chart's own list keeps its order, and drawCategoryPlot takes the first two
  // entries as first and second axis.
  const axes = valueAxes.filter(({ id }) => ids.has(id))
  // An id that the chart does not define gets a bare axis, placed after the known ones, so that no
  // layer is left without a scale.
  const missing: ChartValueAxis[] = [...ids].flatMap((id) =>
    valueAxes.some((axis) => axis.id === id) ? [] : [{ id }]
  )
  // 1.5 becomes 2 and 12 becomes 5.
  const target = Math.min(5, Math.max(2, tickCount))
  return new Map(
    [...axes, ...missing].map((axis) => {
      const own = layers.filter(({ axisId }) => axisId === axis.id)
      // These serve as they are until a line shares the axis. From then on, layers without a
      // grouping give their plain values, so that the scale need not start from the foot of a bar.
      const values = own.flatMap(({ stacks }) => stackedValues(stacks))
      // Bars begin at zero, however close together they end.
      const drawn = own.some(({ type }) => type === "line")
        ? own.flatMap(({ chart, stacks }) =>
            chart.barLayout?.grouping
              ? stackedValues(stacks)
              : chart.series.flatMap(({ values }) => values.filter((value) => value !== null))
          )
        : values
      // The second condition matters for a line on an axis of its own beside percent bars:
      // createLayers took its grouping away, so its axis keeps plain values.
      const isPercent =
        barLayout?.grouping === "percentStacked" &&
        own.some(({ chart }) => chart.barLayout?.grouping)
      return [axis.id, createValueScale(drawn, axis, isPercent, target)]
    })
  )
}

/** The place of a category, as a share of the whole axis. */
function categoryPlace({ chart, hasBands, isLying, rect }: Plot, position: number): number {
  const count = Math.max(1, chart.categories.length)
  // Callers pass index + 0.5 for the middle of a category. Of five categories in bands the first
  // stands at 0.5 / 5 = 0.1. Without bands the first is at 0 / 4 = 0 and the last at 4 / 4 = 1. A
  // single category without bands stands at 0.
  const share = hasBands ? position / count : (position - 0.5) / Math.max(1, count - 1)
  const fromStart = chart.categoryAxis?.reversed ? 1 - share : share
  // SVG counts y downwards, so a lying chart has to turn the share around to put its first
  // category at the bottom.
  return isLying ? rect.y + rect.h * (1 - fromStart) : rect.x + rect.w * fromStart
}

/**
 * Turns a value into x for lying charts and into y for standing ones. The ratio is taken off the
 * bottom edge there, because y grows downwards.
 */
function valuePlace({ rect, isLying }: Plot, value: number, scale: ValueScale): number {
  const ratio = scaleRatio(value, scale)
  return isLying ? rect.x + ratio * rect.w : rect.y + rect.h - ratio * rect.h
}

/**
 * Kept apart because the shapes go through the clipper, while a label may reach over the edge of
 * the plot.
 */
interface DrawnLayer {
  readonly shapes: string
  readonly labels: string
}

function drawLayer(plot: Plot, layer: Layer, scale: ValueScale): DrawnLayer {
  if (layer.type === "bar") return drawBars(plot, layer, scale)
  return layer.type === "area" ? drawAreas(plot, layer, scale) : drawLines(plot, layer, scale)
}

function drawBars(plot: Plot, { chart, stacks }: Layer, scale: ValueScale): DrawnLayer {
  const { isLying, frame, context } = plot
  // Measured in bands of width 1, so its numbers can be added to a category index. It gets the
  // chart of the layer, and thus counts only the bars of this layer.
  const slot = barSlotLayout(chart, 1)
  const isStacked = chart.barLayout?.grouping !== undefined
  const shapes: string[] = []
  const labels: string[] = []
  for (const [place, { series, bars }] of stacks.entries()) {
    const stroke = chartStrokeAttr(series.outline)
    for (const [index, bar] of bars.entries()) {
      if (!bar) continue
      // With an offset of 0.2 and a step and size of 0.3, the second stack in the third category
      // runs from 2 + 0.2 + 0.3 = 2.5 to 2.8.
      const near = index + slot.offset + place * slot.step
      const from = categoryPlace(plot, near)
      const to = categoryPlace(plot, near + slot.size)
      // Start and end run along the value axis, from and to along the categories. Which pair
      // becomes x depends on isLying.
      const start = valuePlace(plot, bar.start, scale)
      const end = valuePlace(plot, bar.end, scale)
      const paint = `${fillAttr(pointColor(series, index))}${stroke}`
      shapes.push(
        isLying
          ? rectElement(start, from, end, to, paint)
          : rectElement(from, start, to, end, paint)
      )
      const label = pointDataLabel(plot.chart, series, index, context)
      if (!label) continue
      const halfSize = isLying ? label.halfWidth : label.halfHeight
      // Along the bar the label follows its position setting, with half its own size in that
      // direction. Across the bar it is centred.
      const along = barLabelCenter(label.label.position, start, end, halfSize, isStacked)
      const across = (from + to) / 2
      const [x, y] = isLying ? [along, across] : [across, along]
      labels.push(renderDataLabel(label, x, y, frame, context))
    }
  }
  return { shapes: shapes.join(""), labels: labels.join("") }
}

/**
 * Takes two opposite corners in any order, since a negative value or a reversed axis swaps them
 * and SVG allows no negative width or height. Corners at 80 and 30 give a start of 30 and a size
 * of 50.
 */
function rectElement(x1: number, y1: number, x2: number, y2: number, paint: string): string {
  const place = `x="${round(Math.min(x1, x2))}" y="${round(Math.min(y1, y2))}"`
  const size = `width="${round(Math.abs(x2 - x1))}" height="${round(Math.abs(y2 - y1))}"`
  return `<rect ${place} ${size} ${paint}/>`
}

/**
 * Missing bars stay in the list as blanks, so an index still names the same category and data
 * label. The end of the bar is used, which for stacked series includes those below.
 */
function plotPoints(plot: Plot, { bars }: BarStack, scale: ValueScale): readonly PlottedPoint[] {
  return bars.map(
    (bar, index) =>
      bar && { px: categoryPlace(plot, index + 0.5), py: valuePlace(plot, bar.end, scale) }
  )
}

function drawLines(plot: Plot, { stacks }: Layer, scale: ValueScale): DrawnLayer {
  const { chart, frame, context } = plot
  const shapes: string[] = []
  const labels: string[] = []
  for (const stack of stacks) {
    const { series } = stack
    const points = plotPoints(plot, stack, scale)
    // Blank points are passed on, as displayBlanksAs decides in renderLineSeries what becomes of
    // them.
    shapes.push(renderLineSeries(series, points, chart.displayBlanksAs))
    for (const [index, point] of points.entries()) {
      const label = point && pointDataLabel(chart, series, index, context)
      if (!label) continue
      const { x, y } = lineLabelCenter(label, point.px, point.py)
      labels.push(renderDataLabel(label, x, y, frame, context))
    }
  }
  return { shapes: shapes.join(""), labels: labels.join("") }
}

/** Between the line of a series and that of the one below. */
function drawAreas(plot: Plot, { stacks, chart }: Layer, scale: ValueScale): DrawnLayer {
  // Read from the layer's own chart, where createLayers may have removed the grouping. Areas
  // beside bars therefore reach down to zero.
  const isStacked = chart.barLayout?.grouping !== undefined
  const shapes = stacks.map(({ series, bars }) => {
    const upper: string[] = []
    const lower: string[] = []
    for (const [index, bar] of bars.entries()) {
      const x = round(categoryPlace(plot, index + 0.5))
      // A blank point is a zero here, or the area would have a hole down to the axis.
      upper.push(`${x},${round(valuePlace(plot, bar?.end ?? 0, scale))}`)
      lower.push(`${x},${round(valuePlace(plot, isStacked ? (bar?.start ?? 0) : 0, scale))}`)
    }
    const outline = chartStrokeAttr(series.outline)
    // The upper edge runs forward and the lower one back, which closes the outline without
    // crossing itself. Two categories give upper 1, upper 2, lower 2, lower 1.
    const points = [...upper, ...lower.toReversed()].join(" ")
    return `<polygon points="${points}" ${fillAttr(series.color)}${outline}/>`
  })
  const { frame, context } = plot
  const labels = stacks.flatMap((stack) =>
    plotPoints(plot, stack, scale).map((point, index) => {
      const label = point && pointDataLabel(plot.chart, stack.series, index, context)
      const bar = stack.bars[index]
      if (!label || !bar) return ""
      // Halfway up the series' own share: a bar from 10 to 30 has its label at 20. Blank points
      // have no bar and get no label, though the area passes through zero there.
      const middle = valuePlace(plot, (bar.start + bar.end) / 2, scale)
      return renderDataLabel(label, point.px, middle, frame, context)
    })
  )
  return { shapes: shapes.join(""), labels: labels.join("") }
}

function drawGridlines({ chart, rect, isLying }: Plot, scale: ValueScale): string {
  const { axis, ticks, start, end } = scale
  const { x, y, w, h } = rect
  const ofValues = renderValueGridlines(chart, axis, ticks, start, end, x, y, w, h, isLying)
  const gridlines = chart.categoryAxis?.majorGridlines
  if (!gridlines) return ofValues
  // Four categories give five lines, at 0, 0.25, 0.5, 0.75 and 1. Beyond 200 categories the lines
  // are still spread evenly, but no longer match the borders between them.
  const count = Math.min(200, chart.categories.length)
  const places = Array.from({ length: count + 1 }, (_, index) => index / count)
  const lines = places.map((place) =>
    isLying
      ? axisLine(chart, gridlines.line, x, y + place * h, x + w, y + place * h)
      : axisLine(chart, gridlines.line, x + place * w, y, x + place * w, y + h)
  )
  return lines.join("") + ofValues
}

function drawValueAxis(plot: Plot, { axis, ticks, start, end }: ValueScale): string {
  const { chart, rect, isLying, context } = plot
  const { x, y, w, h } = rect
  if (axis.hidden) return ""
  if (isLying) return renderLyingValueAxis(chart, rect, { axis, ticks, start, end }, y + h, context)
  const isRight = axis.position === "r"
  const lineX = isRight ? x + w : x
  const render =
    isRight && !chart.valueLabelsHidden ? renderRightValueAxisLabels : renderValueAxisLabels
  return (
    axisLine(chart, axis.line, lineX, y, lineX, y + h) +
    render(chart, ticks, start, end, lineX, y, h, context, axis)
  )
}

/** On the side that the first one leaves free. */
function drawSecondAxis({ chart, rect, context }: Plot, scale: ValueScale): string {
  const { axis, ticks, start, end } = scale
  if (axis.hidden) return ""
  const { x, y, w, h } = rect
  // An axis that names no side goes to the right, as the first one stands at the left unless it
  // says "r".
  const isLeft = axis.position === "l"
  const lineX = isLeft ? x : x + w
  const render = isLeft ? renderValueAxisLabels : renderRightValueAxisLabels
  return (
    axisLine(chart, axis.line, lineX, y, lineX, y + h) +
    render(chart, ticks, start, end, lineX, y, h, context, axis)
  )
}

/** Its line stands at zero, and its labels do too when the file says so. */
function drawCategoryAxis(
  plot: Plot,
  scale: ValueScale,
  labels: CategoryLabelLayout | undefined
): string {
  const { chart, rect, isLying, frame, context } = plot
  if (chart.categoryAxis?.hidden) return ""
  const { x, y, w, h } = rect
  const low = Math.min(scale.start, scale.end)
  // Held within the scale, whichever end is the larger: a scale from 20 to 80 puts the line at 20,
  // one from -50 to -10 puts it at -10.
  const zero = valuePlace(plot, Math.max(low, Math.min(0, Math.max(scale.start, scale.end))), scale)
  const line = chart.categoryAxis?.line
  // On a lying chart the category line is upright. No label layout was made for it, so its labels
  // are drawn by drawLyingLabels.
  if (isLying || !labels) return axisLine(chart, line, zero, y, zero, y + h) + drawLyingLabels(plot)
  const ratio = labelZeroLineRatio(chart)
  // Without a ratio the labels hang from the bottom of the plot. With one they hang from the zero
  // line, but never start below the bottom.
  const top = ratio === undefined ? y + h : Math.min(y + h, zero)
  const centers = chart.categories.map((_, index) => categoryPlace(plot, index + 0.5))
  const band = w / Math.max(1, chart.categories.length)
  return (
    axisLine(chart, line, x, zero, x + w, zero) +
    renderCategoryLabels(chart, labels, centers, top, band, frame, context)
  )
}

/**
 * Runs before the plot is placed, so it takes the interval from the height of the room. Only the
 * labels that this interval keeps are measured.
 */
function lyingLabelWidth({ chart, room, context }: PlotInput): number {
  const { categories, categoryAxis, text } = chart
  if (categoryAxis?.hidden || categoryAxis?.labelsHidden) return 0
  const every = lyingInterval(chart, room.h)
  const shown = categories.filter((_, index) => index % every === 0)
  return widestLine(shown, text?.categoryAxis, context) + 2 * LABEL_GAP
}

function lyingInterval({ categories, text }: RendererChart, height: number): number {
  return Math.max(1, Math.ceil((textLineHeight(text?.categoryAxis) * categories.length) / height))
}

function drawLyingLabels(plot: Plot): string {
  const { chart, rect, context } = plot
  if (chart.categoryAxis?.labelsHidden) return ""
  const style = chart.text?.categoryAxis
  const attrs = `text-anchor="end" ${textAttrs(style, context)}`
  const every = lyingInterval(chart, rect.h)
  // The text ends here, one gap before the plot. The same number is the width given to ellipsize,
  // as that is all the space from the left edge of the drawing.
  const x = rect.x - LABEL_GAP
  return chart.categories
    .map((category, index) => {
      if (index % every !== 0 || category === "") return ""
      // SVG places text by its baseline, so it is moved down by 0.3 of a line to look centred on
      // its category.
      const y = categoryPlace(plot, index + 0.5) + textLineHeight(style) * 0.3
      return renderTextLines([ellipsize(style, category, x, context)], x, y, style, attrs, context)
    })
    .join("")
}
