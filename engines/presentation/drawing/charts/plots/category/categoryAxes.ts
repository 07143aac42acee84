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
import { type CategoryPlot, categoryPlace, valuePlace } from "./CategoryPlot.ts"

const MOST_TICK_MARKS = 100

export function drawGridlines({ chart, rect, isLying }: CategoryPlot, scale: ValueScale): string {
  const { axis, ticks, start, end } = scale
  const { x, y, w, h } = rect
  const ofValues = renderValueGridlines(chart, axis, ticks, start, end, x, y, w, h, isLying)
  const gridlines = chart.categoryAxis?.majorGridlines
  if (!gridlines) return ofValues
  const count = Math.min(MOST_TICK_MARKS, Math.max(1, chart.categories.length))
  const places = Array.from({ length: count + 1 }, (_, index) => index / count)
  const lines = places.map((place) =>
    isLying
      ? axisLine(chart, gridlines.line, x, y + place * h, x + w, y + place * h)
      : axisLine(chart, gridlines.line, x + place * w, y, x + place * w, y + h)
  )
  return lines.join("") + ofValues
}

export function drawValueAxis(plot: CategoryPlot, { axis, ticks, start, end }: ValueScale): string {
  const { chart, rect, isLying, context } = plot
  const { x, y, w, h } = rect
  if (axis.hidden) return ""
  if (isLying) {
    const lineY = axis.position === "t" ? y : y + h
    return renderLyingValueAxis(chart, rect, { axis, ticks, start, end }, lineY, context)
  }
  const isRight = axis.position === "r"
  const lineX = isRight ? x + w : x
  const render =
    isRight && !chart.valueLabelsHidden ? renderRightValueAxisLabels : renderValueAxisLabels
  return (
    axisLine(chart, axis.line, lineX, y, lineX, y + h) +
    render(chart, ticks, start, end, lineX, y, h, context, axis)
  )
}

/** On the side that the first one leaves free, whatever the file says: both would be unreadable. */
export function drawSecondAxis(
  { chart, rect, context }: CategoryPlot,
  first: ValueScale,
  { axis, ticks, start, end }: ValueScale
): string {
  if (axis.hidden) return ""
  const { x, y, w, h } = rect
  const isLeft = first.axis.position === "r"
  const lineX = isLeft ? x : x + w
  const render = isLeft ? renderValueAxisLabels : renderRightValueAxisLabels
  return (
    axisLine(chart, axis.line, lineX, y, lineX, y + h) +
    render(chart, ticks, start, end, lineX, y, h, context, axis)
  )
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
  const low = Math.min(scale.start, scale.end)
  const zero = valuePlace(plot, Math.max(low, Math.min(0, Math.max(scale.start, scale.end))), scale)
  const line = chart.categoryAxis?.line
  if (isLying || !labels) {
    const labelX = chart.categoryLabelsAtZero ? zero : x
    return axisLine(chart, line, zero, y, zero, y + h) + drawLyingLabels(plot, labelX)
  }
  const ratio = labelZeroLineRatio(chart)
  const top = ratio === undefined ? y + h : Math.min(y + h, zero)
  const centers = chart.categories.map((_, index) => categoryPlace(plot, index + 0.5))
  const band = w / Math.max(1, chart.categories.length)
  return (
    axisLine(chart, line, x, zero, x + w, zero) +
    drawTickMarks(plot, zero) +
    renderCategoryLabels(chart, labels, centers, top, band, frame, context)
  )
}

/** Between the categories. */
function drawTickMarks({ chart, rect }: CategoryPlot, y: number): string {
  const { categoryAxis, categories } = chart
  if (categoryAxis?.majorTickMark === "none" || categories.length > MOST_TICK_MARKS) return ""
  const count = Math.max(1, categories.length)
  const places = Array.from({ length: count + 1 }, (_, index) => rect.x + (index / count) * rect.w)
  return places.map((x) => axisLine(chart, categoryAxis?.line, x, y, x, y + TICK_LENGTH)).join("")
}

export function lyingLabelWidth({ chart, room, context }: PlotInput): number {
  const { categories, categoryAxis, text } = chart
  if (categoryAxis?.hidden || categoryAxis?.labelsHidden) return 0
  const every = lyingInterval(chart, room.h)
  const shown = categories.filter((_, index) => index % every === 0)
  return widestLine(shown, text?.categoryAxis, context) + 2 * LABEL_GAP
}

function lyingInterval({ categories, text }: RendererChart, height: number): number {
  return Math.max(1, Math.ceil((textLineHeight(text?.categoryAxis) * categories.length) / height))
}

function drawLyingLabels(plot: CategoryPlot, axisX: number): string {
  const { chart, rect, context } = plot
  if (chart.categoryAxis?.labelsHidden) return ""
  const style = chart.text?.categoryAxis
  const attrs = `text-anchor="end" ${textAttrs(style, context)}`
  const every = lyingInterval(chart, rect.h)
  const x = axisX - LABEL_GAP
  return chart.categories
    .map((category, index) => {
      if (index % every !== 0 || category === "") return ""
      const y = categoryPlace(plot, index + 0.5) + textLineHeight(style) * 0.3
      return renderTextLines([ellipsize(style, category, x, context)], x, y, style, attrs, context)
    })
    .join("")
}
