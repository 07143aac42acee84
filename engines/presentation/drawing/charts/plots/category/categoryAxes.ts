/*
 * Draws the gridlines and both axes of a plot with categories, and measures the labels of a lying
 * one. Upright plots label the bands, which can be fewer or more than the categories, while lying
 * plots label the categories themselves and skip some when the height is short. lyingLabelWidth
 * runs on the input alone, before the plot has its rectangle, and drawLyingLabels later applies
 * the same interval rule to the final height. The place of the category axis comes from the
 * baseline on the value scale that is passed in.
 */
import type { RendererChart } from "../../../model/RendererChart.ts"
import { type CategoryLabelLayout, renderCategoryLabels } from "../../axes/categoryLabels.ts"
import {
  axisLine,
  LABEL_GAP,
  renderRightValueAxisLabels,
  renderValueAxisLabels,
  renderValueGridlines,
  TICK_LENGTH
} from "../../axes/valueAxis.ts"
import type { ValueScale } from "../../axes/valueScale.ts"
import { widestLine } from "../../frame/axisTitles.ts"
import { labelZeroLineRatio } from "../../series/labelZeroLineRatio.ts"
import { renderTextLines } from "../../texts/chartTextLines.ts"
import { ellipsize, textAttrs, textLineHeight } from "../../texts/chartTexts.ts"
import { renderLyingValueAxis } from "../lyingValueAxis.ts"
import type { PlotInput } from "../Plot.ts"
import { bandPlace, baseline, type CategoryPlot, categoryPlace } from "./CategoryPlot.ts"

const MOST_TICK_MARKS = 100

export function drawGridlines(plot: CategoryPlot, scale: ValueScale): string {
  const { chart, rect, isLying } = plot
  const { axis, ticks, start, end } = scale
  const { x, y, w, h } = rect
  const ofValues = renderValueGridlines(chart, axis, ticks, start, end, x, y, w, h, isLying)
  const gridlines = chart.categoryAxis?.majorGridlines
  if (!gridlines) return ofValues
  const lines = labelEdges(plot).map((place) =>
    isLying
      ? axisLine(chart, gridlines.line, x, y + place * h, x + w, y + place * h)
      : axisLine(chart, gridlines.line, x + place * w, y, x + place * w, y + h)
  )
  // SVG paints in document order, so the gridlines of the values lie over those of the categories.
  return lines.join("") + ofValues
}

/** Where the bands with labels begin and the last one ends, as shares of the axis; not all when there are many. */
function labelEdges({ chart, bands: { count, labels } }: CategoryPlot): readonly number[] {
  // 250 labels give 3, so every third band gets an edge. The end of the axis is added below in any
  // case.
  const every = Math.max(1, Math.ceil(labels.length / MOST_TICK_MARKS))
  const starts = labels.filter((_, index) => index % every === 0)
  const edges = [...starts.map(({ place }) => place / count), 1]
  return chart.categoryAxis?.reversed ? edges.map((edge) => 1 - edge) : edges
}

export function drawValueAxis(plot: CategoryPlot, scale: ValueScale): string {
  const { rect, isLying, context } = plot
  const { axis, ticks, start, end } = scale
  const { x, y, w, h } = rect
  // Gridlines are drawn separately and remain when the axis is hidden.
  if (axis.hidden) return ""
  // What the chart says of them is meant for its first axis.
  const chart = { ...plot.chart, valueLabelsHidden: axis.labelsHidden ?? false }
  if (isLying) {
    return renderLyingValueAxis(chart, rect, scale, axis.position === "t" ? y : y + h, context)
  }
  const isRight = axis.position === "r"
  const lineX = isRight ? x + w : x
  const render = isRight ? renderRightValueAxisLabels : renderValueAxisLabels
  return (
    axisLine(chart, axis.line, lineX, y, lineX, y + h) +
    render(chart, ticks, start, end, lineX, y, h, context, axis)
  )
}

/** Whether the labels are on the far side: above the plot, or at its right. */
export function hasFarLabels({ categoryAxis }: RendererChart, { axis }: ValueScale): boolean {
  // The two cancel each other: on a reversed value axis the low end is already the far side, so
  // labels at the high end come back to the near one.
  return (categoryAxis?.labelsHigh ?? false) !== (axis.reversed ?? false)
}

/** Its line stands at zero, and its labels do too when the file says so. */
export function drawCategoryAxis(
  plot: CategoryPlot,
  scale: ValueScale,
  labels: CategoryLabelLayout | undefined
): string {
  const { chart, rect, isLying, frame, context } = plot
  if (chart.categoryAxis?.hidden) return ""
  const { x, y, w, h } = rect
  const zero = baseline(plot, scale)
  const isFar = hasFarLabels(chart, scale)
  const isAtZero = chart.categoryLabelsAtZero === true
  const line = chart.categoryAxis?.line
  if (isLying || !labels) {
    // In a lying plot the baseline is an x, so the axis line runs from top to bottom, and labels
    // go to that line or to one side of the plot.
    const labelX = isAtZero ? zero : isFar ? x + w : x
    return axisLine(chart, line, zero, y, zero, y + h) + drawLyingLabels(plot, labelX, isFar)
  }
  const below = labelZeroLineRatio(chart) === undefined ? y + h : Math.min(y + h, zero)
  // `top` is the upper edge of the labels. On the far side their height is subtracted, so that
  // they end at the plot or at the zero line instead of running into it.
  const top = isFar ? (isAtZero ? zero : y) - labels.height : below
  const { bands } = plot
  const centers = bands.labels.map(({ place }) => bandPlace(plot, place + 0.5))
  // The categories are replaced by the texts of the bands, so that each text has its centre at the
  // same index. An axis of dates may have another number of labels than of categories.
  const labelled = { ...chart, categories: bands.labels.map(({ text }) => text) }
  const room = w / Math.max(1, bands.labels.length)
  return (
    axisLine(chart, line, x, zero, x + w, zero) +
    drawTickMarks(plot, zero, isFar ? -TICK_LENGTH : TICK_LENGTH) +
    renderCategoryLabels(labelled, labels, centers, top, room, frame, context)
  )
}

/** Between the categories. */
function drawTickMarks(plot: CategoryPlot, y: number, length: number): string {
  const { chart, rect, bands } = plot
  const { categoryAxis } = chart
  // Above 100 labels there are no marks at all, so labelEdges leaves out none of the edges for
  // those drawn here.
  if (categoryAxis?.majorTickMark === "none" || bands.labels.length > MOST_TICK_MARKS) return ""
  return labelEdges(plot)
    .map((place) => {
      const x = rect.x + place * rect.w
      return axisLine(chart, categoryAxis?.line, x, y, x, y + length)
    })
    .join("")
}

export function lyingLabelWidth({ chart, room, context }: PlotInput): number {
  const { categories, categoryAxis, text } = chart
  if (categoryAxis?.hidden || categoryAxis?.labelsHidden) return 0
  const every = lyingInterval(chart, room.h)
  const shown = categories.filter((_, index) => index % every === 0)
  // One gap lies between the labels and the axis, the other on their outer side.
  return widestLine(shown, text?.categoryAxis, context) + 2 * LABEL_GAP
}

function lyingInterval({ categories, text }: RendererChart, height: number): number {
  // 40 categories with lines of 15 need 600 pixels; a height of 300 gives 2, so every second one
  // is shown.
  return Math.max(1, Math.ceil((textLineHeight(text?.categoryAxis) * categories.length) / height))
}

function drawLyingLabels(plot: CategoryPlot, axisX: number, isFar: boolean): string {
  const { chart, rect, frame, context } = plot
  if (chart.categoryAxis?.labelsHidden) return ""
  const style = chart.text?.categoryAxis
  const attrs = `text-anchor="${isFar ? "start" : "end"}" ${textAttrs(style, context)}`
  const every = lyingInterval(chart, rect.h)
  const x = isFar ? axisX + LABEL_GAP : axisX - LABEL_GAP
  // A label may reach to the edge of the chart, which is 0 on the left and the frame's width on
  // the right; longer ones are shortened.
  const width = isFar ? frame.w - x : x
  return chart.categories
    .map((category, index) => {
      if (index % every !== 0 || category === "") return ""
      // Text stands on its baseline, so it is moved down by part of a line to look centred on its
      // category.
      const y = categoryPlace(plot, index) + textLineHeight(style) * 0.3
      const label = ellipsize(style, category, width, context)
      return renderTextLines([label], x, y, style, attrs, context)
    })
    .join("")
}
