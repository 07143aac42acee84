/*
 * Draws a radar chart: a web of tick rings and category spokes, the series over it, then both
 * kinds of labels. The layout keeps room for category labels on all sides, and the value scale is
 * built from the radius that is left. `placeAt` turns a share of the circle and a share of the
 * radius into pixels for web, points and labels alike, which keeps them aligned. Nothing is
 * clipped here.
 */
import type { ChartSeries } from "../../../reading/charts/ChartModel.ts"
import { round } from "../../markup/round.ts"
import { axisLine, axisLineDefault, formatAxisTick } from "../axes/valueAxis.ts"
import { createValueScale, scaleRatio, tickRatio, type ValueScale } from "../axes/valueScale.ts"
import { widestLine } from "../frame/axisTitles.ts"
import { chartStrokeAttr, fillAttr } from "../frame/chartStrokes.ts"
import type { PlottedPoint } from "../series/linePolylines.ts"
import { renderTextLines } from "../texts/chartTextLines.ts"
import { ellipsize, textAttrs, textLineHeight, textSize } from "../texts/chartTexts.ts"
import { renderLineSeries } from "./lineSeries.ts"
import { placePlot } from "./placePlot.ts"
import type { PlotInput } from "./Plot.ts"

interface RadarPlot extends PlotInput {
  readonly cx: number
  readonly cy: number
  readonly radius: number
  readonly scale: ValueScale
  /** In pixels, for each label beside the plot. */
  readonly labelRoom: number
}

const GAP = 6
/** More corners make no difference to a circle. */
const MOST_SPOKES = 360

/** The categories stand around, the first one at the top, and the values grow outwards. */
export function drawRadarPlot(input: PlotInput): string {
  const { chart, room, context } = input
  const { categories, series, text, valueAxes = [] } = chart
  const lineHeight = textLineHeight(text?.categoryAxis)
  // Those at the top and at the bottom need no room at the sides.
  const beside = categories.filter((_, index) => (2 * index) % categories.length !== 0)
  // Long labels get at most a quarter of the room on each side, and `drawCategoryLabels` shortens
  // them to this same width.
  const labelRoom = Math.min(room.w / 4, widestLine(beside, text?.categoryAxis, context) + 1)
  // Above the plot there is a line and two gaps, below it a line and one gap, which together make
  // the amount taken off the height.
  const { x, y, w, h } = placePlot(input, {
    x: room.x + labelRoom + GAP,
    y: room.y + lineHeight + 2 * GAP,
    w: room.w - 2 * (labelRoom + GAP),
    h: room.h - 2 * lineHeight - 3 * GAP
  })
  const radius = Math.min(w, h) / 2
  const values = series.flatMap(({ values }) => values.filter((value) => value !== null))
  // One step for each line of text that fits along the radius: 100 pixels and lines of 20 allow 5,
  // so value labels don't run into each other.
  const scale = createValueScale(
    values,
    valueAxes[0] ?? { id: "" },
    false,
    radius / textLineHeight(text?.valueAxis)
  )
  const plot = { ...input, cx: x + w / 2, cy: y + h / 2, radius, scale, labelRoom }
  return [
    drawWeb(plot),
    ...series.map((one) => drawSeries(plot, one)),
    drawCategoryLabels(plot),
    drawValueLabels(plot)
  ].join("")
}

/** `turn` is a share of the whole circle, `ratio` one of the radius. */
function placeAt({ cx, cy, radius }: RadarPlot, turn: number, ratio: number) {
  // Turn 0 gives -π/2, the top, and 0.25 gives 0, the right. As pixels count downwards, growing
  // turns run clockwise.
  const angle = (turn - 0.25) * 2 * Math.PI
  return { px: cx + radius * ratio * Math.cos(angle), py: cy + radius * ratio * Math.sin(angle) }
}

/** A ring for each tick and a spoke for each category. */
function drawWeb(plot: RadarPlot): string {
  const { chart, scale, cx, cy } = plot
  const { axis, ticks } = scale
  // With 1000 categories the web has 360 evenly spread spokes, while the series still use the
  // place of each category.
  const count = Math.min(MOST_SPOKES, chart.categories.length)
  const turns = Array.from({ length: count }, (_, index) => index / count)
  const stroke = chartStrokeAttr(axis.majorGridlines?.line, axisLineDefault(chart))
  // Rings have no fill, so without a stroke they would be invisible and are left out.
  const rings = (axis.majorGridlines && stroke ? ticks : []).map((tick) => {
    const corners = turns.map((turn) => placeAt(plot, turn, tickRatio(tick, scale)))
    return `<polygon points="${writePoints(corners)}" fill="none"${stroke}/>`
  })
  // Hiding the axis removes the spokes but leaves the rings, which depend on the gridlines.
  const spokes = (axis.hidden ? [] : turns).map((turn) => {
    const { px, py } = placeAt(plot, turn, 1)
    return axisLine(chart, axis.line, cx, cy, px, py)
  })
  return [...rings, ...spokes].join("")
}

function drawSeries(plot: RadarPlot, series: ChartSeries): string {
  const { chart, scale } = plot
  const points = series.values.map((value, index): PlottedPoint => {
    const turn = index / chart.categories.length
    // Values under the scale's start are held at the centre. A negative ratio would put them on
    // the opposite side of the circle.
    return value === null ? null : placeAt(plot, turn, Math.max(0, scaleRatio(value, scale)))
  })
  if (chart.radarStyle === "filled") {
    // A filled shape has no gaps: blanks are dropped, and the points on either side are joined
    // directly.
    const corners = points.filter((point) => point !== null)
    const paint = `${fillAttr(series.color)}${chartStrokeAttr(series.outline)}`
    return `<polygon points="${writePoints(corners)}" ${paint}/>`
  }
  // The first point is repeated at the end to close the line round the circle. For a series
  // without values it is null.
  const [first = null] = points
  return renderLineSeries(series, [...points, first], chart.displayBlanksAs)
}

function writePoints(points: readonly NonNullable<PlottedPoint>[]): string {
  return points.map(({ px, py }) => `${round(px)},${round(py)}`).join(" ")
}

function drawCategoryLabels(plot: RadarPlot): string {
  const { chart, cx, cy, radius, labelRoom, room, context } = plot
  const { categories, text } = chart
  const style = text?.categoryAxis
  const attrs = textAttrs(style, context)
  // Thins out labels as the web thins out spokes: 1000 categories give 3, so the labels at 0, 3, 6
  // and so on are written.
  const every = Math.ceil(categories.length / MOST_SPOKES)
  return categories
    .map((category, index) => {
      if (index % every !== 0) return ""
      // Pushes the label `GAP` pixels past the rim: for a radius of 100 the ratio is 1.06. The
      // lower bound of 1 avoids dividing by zero in a tiny plot.
      const { px, py } = placeAt(plot, index / categories.length, 1 + GAP / Math.max(1, radius))
      const side = px - cx
      // Cosine rarely gives an exact 0 at the top and bottom, so anything within a pixel of the
      // centre counts as the middle. Such labels may use the whole width of the room.
      const isMiddle = Math.abs(side) < 1
      const anchor = isMiddle ? "middle" : side > 0 ? "start" : "end"
      const label = ellipsize(style, category, isMiddle ? room.w : labelRoom, context)
      // Above the plot a label stands on its place, below it hangs from there.
      const drop = ((py - cy) / Math.max(1, radius)) * 0.5 + 0.25
      // The shift is about -0.25 of a line at the top, 0.25 at the sides and 0.75 at the bottom,
      // as text is placed by its baseline.
      const baseline = py + textLineHeight(style) * drop
      const placed = `text-anchor="${anchor}" ${attrs}`
      return renderTextLines([label], px, baseline, style, placed, context)
    })
    .join("")
}

function drawValueLabels(plot: RadarPlot): string {
  const { chart, scale, context } = plot
  const { axis, ticks } = scale
  if (chart.valueLabelsHidden || axis.hidden) return ""
  const style = chart.text?.valueAxis
  const attrs = `text-anchor="end" ${textAttrs(style, context)}`
  return ticks
    .map((tick) => {
      // Turn 0 puts the values along the spoke of the first category, growing from the centre to
      // the top.
      const { px, py } = placeAt(plot, 0, tickRatio(tick, scale))
      const label = formatAxisTick(chart, tick, axis)
      // Lowering the baseline by about a third of a line centres the text on its ring.
      const baseline = py + textLineHeight(style) * 0.3
      return renderTextLines([label], px - textSize(style), baseline, style, attrs, context)
    })
    .join("")
}
