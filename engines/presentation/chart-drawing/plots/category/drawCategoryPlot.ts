/*
 * Turns the series of a chart that share one category axis into a single string of markup. Layers
 * are made first, then one scale per value axis, because the tick labels of the scales must be
 * measured before the plot can be given its room. The rectangle from placePlot then goes into one
 * CategoryPlot, which all the drawing functions read. Each layer is drawn with the scale of its
 * own axis, and the pieces are joined in painting order.
 */
import type { ChartGroupType } from "../../../charts/ChartModel.ts"
import { type CategoryLabelLayout, layoutCategoryLabels } from "../../axes/categoryLabels.ts"
import { formatAxisTick, LABEL_GAP } from "../../axes/valueAxis.ts"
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

/**
 * Shapes and labels come back apart, since the shapes are clipped to the plot and the labels are
 * not.
 */
type DrawLayer = (plot: CategoryPlot, layer: CategoryLayer, scale: ValueScale) => DrawnLayer

/** Lines lie over bars, and bars over areas. */
const DRAWN_TYPES: { readonly [Type in ChartGroupType]?: DrawLayer } = {
  area: drawAreas,
  bar: drawBars,
  line: drawLines
}

/** Bars, lines and areas over the same categories. */
export function drawCategoryPlot(input: PlotInput): string {
  const { chart, room, frame, context } = input
  const layers = createLayers(chart)
  const isLying = chart.barLayout?.direction === "bar" && layers.every(({ type }) => type === "bar")
  // Asks for a tick per 90 units of width or 30 of height: a standing plot in a room 300 high asks
  // for 10.
  const scales = createScales(chart, layers, isLying ? room.w / 90 : room.h / 30)
  const [first] = scales.values()
  if (!first) return ""
  const [, second] = scales.values()
  const hasBands = layers.some(({ type }) => type === "bar") || first.axis.crossBetween !== "midCat"
  // At least 1, as the band width is divided by it.
  const count = Math.max(1, chart.categories.length)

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
    const left = Math.min(room.w * 0.4, lyingLabelWidth(input))
    const beside = chart.valueLabelsHidden ? 0 : lineHeight + LABEL_GAP
    // An axis at the top pushes the plot down by the height of its labels. The plot is lower by
    // that height in either case.
    const above = first.axis.position === "t" ? beside : 0
    const w = room.w - left - lineHeight / 2
    auto = { x: room.x + left, y: room.y + above, w, h: room.h - beside }
  } else {
    const isRight = first.axis.position === "r"
    const left = isRight ? secondLabels : valueLabels
    const w = room.w - valueLabels - secondLabels
    labels = layoutCategoryLabels(chart, Math.max(1, w) / count, frame, context)
    const above = lineHeight / 2
    // Labels that stand at zero need room only where the plot below it is too low for them.
    const zero = labelZeroLineRatio(chart) ?? 0
    // With labels 20 high, a room of 200 and zero at 0.05 of it, 10 units already lie under the
    // zero line and 10 more are kept free. At 0.25 nothing is.
    const below = Math.max(0, labels.height - zero * room.h)
    auto = { x: room.x + left, y: room.y + above, w, h: room.h - above - below }
  }
  const rect = placePlot(input, auto)
  if (rect.w === 0 || rect.h === 0) return ""
  const plot: CategoryPlot = { ...input, rect, isLying, hasBands }
  const clipper = plotClipper(
    Array.from(scales.values(), ({ axis }) => axis),
    rect.x,
    rect.y,
    rect.w,
    rect.h
  )
  // The key order of DRAWN_TYPES is the painting order, so moving an entry changes what covers
  // what. A type without an entry gets -1, is painted first and is drawn as lines.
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
    second ? drawSecondAxis(plot, second) : "",
    drawCategoryAxis(plot, first, labels),
    ...drawn.map(({ labels }) => labels)
  ].join("")
}
