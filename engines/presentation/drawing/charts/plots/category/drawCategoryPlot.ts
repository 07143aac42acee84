/*
 * Lays out and draws a chart whose series share one category axis. Layers and value scales come
 * first, then the room for value labels, the category bands and labels, and at last the plot's
 * rectangle, since each of these sizes depends on the ones before. The resulting plot is handed to
 * one drawing function per layer, which returns shapes and labels apart. Shapes are clipped to the
 * plot, while axes and labels are written after them and may reach outside.
 */
import type { ChartGroupType, ChartValueAxis } from "../../../../reading/charts/ChartModel.ts"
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
  drawValueAxis,
  hasFarLabels,
  lyingLabelWidth
} from "./categoryAxes.ts"
import { type CategoryBands, dateBands, plainBands } from "./categoryBands.ts"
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
  const { chart, room, context } = input
  const layers = createLayers(chart)
  // One line or area layer is enough to keep the whole plot upright, even if its bars ask to lie.
  const isLying = chart.barLayout?.direction === "bar" && layers.every(({ type }) => type === "bar")
  const scales = createScales(
    chart,
    layers,
    isLying ? room.w / WIDTH_OF_STEP : stepsWithin(chart, room.h)
  )
  const [first, second] = scales.values()
  if (!first) return ""
  // The second scale is copied with a new position for its labels and axis line. The layers still
  // look up their own scale by axis id below, and the position doesn't matter there.
  const shown = second ? [first, facing(first, second, isLying)] : [first]
  const sides = valueLabelRoom(input, shown)
  // The bands need a width before the rectangle is known, so this is an estimate from the value
  // labels alone, kept at 1 or more for the divisions that follow.
  const width = Math.max(1, room.w - sides.left - sides.right)
  const bands =
    chart.dates && !isLying ? dateBands(chart, chart.dates, width, context) : plainBands(chart)
  const labels = isLying ? undefined : layoutLabels(input, bands, width)
  // Labels exist just for upright plots, so their absence picks the layout for lying bars.
  const rect = placePlot(input, labels ? roomAbove(input, labels, shown) : roomBeside(input, shown))
  const { x, y, w, h } = rect
  if (w === 0 || h === 0) return ""
  // Bars need a full band for each category. Without them, the first value axis decides, through
  // `crossBetween`.
  const hasBands = layers.some(({ type }) => type === "bar") || first.axis.crossBetween !== "midCat"
  const plot: CategoryPlot = { ...input, rect, isLying, bands, hasBands, crossed: first.axis }
  const axes = Array.from(scales.values(), ({ axis }) => axis)
  const clipper = plotClipper(axes, x, y, w, h)
  // The order of the keys in the table is the drawing order, so moving an entry there changes what
  // covers what.
  const order = Object.keys(DRAWN_TYPES)
  const sorted = layers.toSorted((a, b) => order.indexOf(a.type) - order.indexOf(b.type))
  const drawn = sorted.map((layer) =>
    (DRAWN_TYPES[layer.type] ?? drawLines)(plot, layer, scales.get(layer.axisId)!)
  )
  // Later elements cover earlier ones: gridlines lie behind the shapes, axes over them, and the
  // data labels of all layers on top. The clipper's definitions must be in the output for its
  // clipping to work.
  return [
    renderPlotArea(input, rect),
    clipper.defs,
    drawGridlines(plot, first),
    clipper.clip(drawn.map(({ shapes }) => shapes).join("")),
    ...shown.map((scale) => drawValueAxis(plot, scale)),
    drawCategoryAxis(plot, first, labels),
    ...drawn.map(({ labels }) => labels)
  ].join("")
}

/** A second axis on the side that the first leaves free, whatever the file says: both would be unreadable. */
function facing({ axis }: ValueScale, second: ValueScale, isLying: boolean): ValueScale {
  // A first axis without a position counts as near, so the second then goes to the right, or to
  // the top for lying bars.
  const [near, far] = isLying ? (["b", "t"] as const) : (["l", "r"] as const)
  return { ...second, axis: { ...second.axis, position: axis.position === far ? near : far } }
}

function layoutLabels(
  { chart, frame, context }: PlotInput,
  { labels }: CategoryBands,
  width: number
): CategoryLabelLayout {
  // Bands may carry other labels than the chart's categories, so theirs are put in before the
  // layout. Each gets an equal part: 800 pixels and 4 labels make 200.
  const labelled = { ...chart, categories: labels.map(({ text }) => text) }
  return layoutCategoryLabels(labelled, width / Math.max(1, labels.length), frame, context)
}

/** For a plot whose categories stand below it. */
function roomAbove(
  input: PlotInput,
  labels: CategoryLabelLayout,
  shown: readonly ValueScale[]
): PlotRect {
  const { chart, room } = input
  const { left, right } = valueLabelRoom(input, shown)
  // Half a line stays free at both ends, because the labels of the highest and lowest ticks are
  // centred on them.
  const half = textLineHeight(chart.text?.valueAxis) / 2
  // Labels that stand at zero need room only where the plot beyond it is too low for them.
  const zero = labelZeroLineRatio(chart) ?? 0
  // Labels 40 high, with zero at a tenth of a room of 300, already have 30 below it, so 10 more
  // are needed.
  const needed = Math.max(0, labels.height - zero * room.h)
  const isFar = hasFarLabels(chart, shown[0]!)
  const [above, below] = isFar ? [Math.max(half, needed), half] : [half, Math.max(half, needed)]
  return {
    x: room.x + left,
    y: room.y + above,
    w: room.w - left - right,
    h: room.h - above - below
  }
}

/** For lying bars, whose categories stand at their left. */
function roomBeside(input: PlotInput, shown: readonly ValueScale[]): PlotRect {
  const { chart, room } = input
  const lineHeight = textLineHeight(chart.text?.valueAxis)
  const beside = Math.min(room.w * LARGEST_LABEL_SHARE, lyingLabelWidth(input))
  // The outermost values' labels reach beyond the plot.
  const half = lineHeight / 2
  const [left, right] = hasFarLabels(chart, shown[0]!) ? [half, beside] : [beside, half]
  // One entry for each axis with visible labels, true if it is at the top. The length gives the
  // rows to take from the height, and a true entry moves the plot down by one row.
  const labelled = shown.flatMap(({ axis }) => (hasLabels(axis) ? [axis.position === "t"] : []))
  const values = lineHeight + LABEL_GAP
  return {
    x: room.x + left,
    y: room.y + (labelled.includes(true) ? values : 0),
    w: room.w - left - right,
    h: room.h - labelled.length * values
  }
}

const hasLabels = ({ hidden, labelsHidden }: ChartValueAxis): boolean => !hidden && !labelsHidden

function valueLabelRoom(
  { chart, context }: PlotInput,
  shown: readonly ValueScale[]
): { readonly left: number; readonly right: number } {
  const room = { left: 0, right: 0 }
  for (const { axis, ticks } of shown) {
    if (!hasLabels(axis)) continue
    const labels = ticks.map((tick) => formatAxisTick(chart, tick, axis))
    const width = widestLine(labels, chart.text?.valueAxis, context) + 2 * LABEL_GAP
    // Two axes on one side would overwrite each other's width here, so the caller passes the
    // second one already turned to face the first.
    room[axis.position === "r" ? "right" : "left"] = width
  }
  return room
}
