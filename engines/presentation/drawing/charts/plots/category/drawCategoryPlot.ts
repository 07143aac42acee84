import type { ChartGroupType } from "../../../../reading/charts/ChartModel.ts"
import { type CategoryLabelLayout, layoutCategoryLabels } from "../../axes/categoryLabels.ts"
import { formatAxisTick, LABEL_GAP, stepsWithin, WIDTH_OF_STEP } from "../../axes/valueAxis.ts"
import type { ValueScale } from "../../axes/valueScale.ts"
import { widestLine } from "../../frame/axisTitles.ts"
import { plotClipper } from "../../frame/plotClipper.ts"
import type { PlotRect } from "../../frame/PlotRect.ts"
import { labelZeroLineRatio } from "../../series/labelZeroLineRatio.ts"
import { textLineHeight } from "../../texts/chartTexts.ts"
import { placePlot, renderPlotArea } from "../placePlot.ts"
import type { PlotInput } from "../Plot.ts"
import {
  drawCategoryAxis,
  drawGridlines,
  drawSecondAxis,
  drawValueAxis,
  lyingLabelWidth
} from "./categoryAxes.ts"
import { type CategoryLayer, createLayers, createScales } from "./categoryLayers.ts"
import type { CategoryPlot, DrawnLayer } from "./CategoryPlot.ts"
import { drawAreas } from "./drawAreas.ts"
import { drawBars } from "./drawBars.ts"
import { drawLines } from "./drawLines.ts"

type DrawLayer = (plot: CategoryPlot, layer: CategoryLayer, scale: ValueScale) => DrawnLayer

/** Of the chart's width. */
const LARGEST_LABEL_SHARE = 0.4

/** Lines lie over bars, and bars over areas. */
const DRAWN_TYPES: { readonly [Type in ChartGroupType]?: DrawLayer } = {
  area: drawAreas,
  bar: drawBars,
  line: drawLines
}

/** Bars, lines and areas over the same categories. */
export function drawCategoryPlot(input: PlotInput): string {
  const { chart, room } = input
  const layers = createLayers(chart)
  const isLying = chart.barLayout?.direction === "bar" && layers.every(({ type }) => type === "bar")
  const scales = createScales(
    chart,
    layers,
    isLying ? room.w / WIDTH_OF_STEP : stepsWithin(chart, room.h)
  )
  const [first, second] = scales.values()
  if (!first) return ""
  const labels = isLying ? undefined : layoutLabels(input, first, second)
  const rect = placePlot(
    input,
    labels ? roomAbove(input, labels, first, second) : roomBeside(input, first)
  )
  const { x, y, w, h } = rect
  if (w === 0 || h === 0) return ""
  const hasBands = layers.some(({ type }) => type === "bar") || first.axis.crossBetween !== "midCat"
  const plot: CategoryPlot = { ...input, rect, isLying, hasBands }
  const axes = Array.from(scales.values(), ({ axis }) => axis)
  const clipper = plotClipper(axes, x, y, w, h)
  const order = Object.keys(DRAWN_TYPES)
  const sorted = layers.toSorted((a, b) => order.indexOf(a.type) - order.indexOf(b.type))
  const drawn = sorted.map((layer) =>
    (DRAWN_TYPES[layer.type] ?? drawLines)(plot, layer, scales.get(layer.axisId)!)
  )
  return [
    renderPlotArea(input, rect),
    clipper.defs,
    drawGridlines(plot, first),
    clipper.clip(drawn.map(({ shapes }) => shapes).join("")),
    drawValueAxis(plot, first),
    second ? drawSecondAxis(plot, first, second) : "",
    drawCategoryAxis(plot, first, labels),
    ...drawn.map(({ labels }) => labels)
  ].join("")
}

function layoutLabels(
  input: PlotInput,
  first: ValueScale,
  second: ValueScale | undefined
): CategoryLabelLayout {
  const { chart, room, frame, context } = input
  const { left, right } = valueLabelRoom(input, first, second)
  const band = Math.max(1, room.w - left - right) / Math.max(1, chart.categories.length)
  return layoutCategoryLabels(chart, band, frame, context)
}

/** For a plot whose categories stand below it. */
function roomAbove(
  input: PlotInput,
  labels: CategoryLabelLayout,
  first: ValueScale,
  second: ValueScale | undefined
): PlotRect {
  const { chart, room } = input
  const { left, right } = valueLabelRoom(input, first, second)
  const above = textLineHeight(chart.text?.valueAxis) / 2
  // Labels that stand at zero need room only where the plot below it is too low for them.
  const zero = labelZeroLineRatio(chart) ?? 0
  const below = Math.max(0, labels.height - zero * room.h)
  return {
    x: room.x + left,
    y: room.y + above,
    w: room.w - left - right,
    h: room.h - above - below
  }
}

/** For lying bars, whose categories stand at their left. */
function roomBeside(input: PlotInput, { axis }: ValueScale): PlotRect {
  const { chart, room } = input
  const lineHeight = textLineHeight(chart.text?.valueAxis)
  const left = Math.min(room.w * LARGEST_LABEL_SHARE, lyingLabelWidth(input))
  const values = chart.valueLabelsHidden ? 0 : lineHeight + LABEL_GAP
  return {
    x: room.x + left,
    y: room.y + (axis.position === "t" ? values : 0),
    // The last value's label reaches beyond the plot.
    w: room.w - left - lineHeight / 2,
    h: room.h - values
  }
}

function valueLabelRoom(
  { chart, context }: PlotInput,
  first: ValueScale,
  second: ValueScale | undefined
): { readonly left: number; readonly right: number } {
  const widthOf = ({ axis, ticks }: ValueScale) => {
    if (axis.hidden) return 0
    const labels = ticks.map((tick) => formatAxisTick(chart, tick, axis))
    return widestLine(labels, chart.text?.valueAxis, context) + 2 * LABEL_GAP
  }
  const firstWidth = chart.valueLabelsHidden ? 0 : widthOf(first)
  const secondWidth = second ? widthOf(second) : 0
  return first.axis.position === "r"
    ? { left: secondWidth, right: firstWidth }
    : { left: firstWidth, right: secondWidth }
}
