/*
 * Builds the SVG text of a radar plot. The room left beside the labels gives one centre and one
 * radius, the value scale turns each value into a ratio of that radius, and pointAt turns a
 * category index and a ratio into a place. Rings, spokes, shapes and labels share pointAt, so they
 * stay aligned. The pieces are joined from back to front at the end, because SVG paints later
 * elements over earlier ones.
 */
import { round } from "../../svg/round.ts"
import { axisLineDefault, formatAxisTick } from "../axes/valueAxis.ts"
import { createValueScale, scaleRatio } from "../axes/valueScale.ts"
import { widestLine } from "../frame/axisTitles.ts"
import { chartStrokeAttr, fillAttr } from "../frame/chartStrokes.ts"
import type { PlottedPoint } from "../series/linePolylines.ts"
import { renderTextLines } from "../texts/chartTextLines.ts"
import { ellipsize, textAttrs, textLineHeight } from "../texts/chartTexts.ts"
import { renderLineSeries } from "./lineSeries.ts"
import { placePlot } from "./placePlot.ts"
import type { PlotInput } from "./Plot.ts"

const GAP = 6
const MOST_SPOKES = 360

/** The categories stand around, the first one at the top, and the values grow outwards. */
export function drawRadarPlot(input: PlotInput): string {
  const { chart, room, context } = input
  const { categories, series, text, valueAxes = [] } = chart
  const style = text?.categoryAxis
  const lineHeight = textLineHeight(style)
  // The cap of a quarter of the room keeps long categories from squeezing out the plot: both sides
  // together take at most half the width, gaps aside.
  const widest = Math.min(room.w / 4, widestLine(categories, style, context))
  const rect = placePlot(input, {
    x: room.x + widest + GAP,
    y: room.y + lineHeight + GAP,
    w: room.w - 2 * (widest + GAP),
    h: room.h - 2 * (lineHeight + GAP)
  })
  const radius = Math.min(rect.w, rect.h) / 2
  const cx = rect.x + rect.w / 2
  const cy = rect.y + rect.h / 2
  const values = series.flatMap(({ values }) => values.filter((value) => value !== null))
  const scale = createValueScale(
    values,
    valueAxes[0] ?? { id: "" },
    false,
    Math.min(5, radius / 15)
  )
  // At least one, since pointAt divides by it.
  const count = Math.max(1, categories.length)
  const pointAt = (index: number, ratio: number) => {
    // The quarter turn taken off puts index 0 at the top. As y grows downwards in SVG, the rest go
    // clockwise: of four categories, index 1 gets angle 0 and stands at the right.
    const angle = (2 * Math.PI * index) / count - Math.PI / 2
    return { px: cx + radius * ratio * Math.cos(angle), py: cy + radius * ratio * Math.sin(angle) }
  }
  const polygon = (ratio: number) =>
    Array.from({ length: Math.min(MOST_SPOKES, count) }, (_, index) => {
      const { px, py } = pointAt(index, ratio)
      return `${round(px)},${round(py)}`
    }).join(" ")

  const { axis, ticks } = scale
  const stroke = chartStrokeAttr(axis.majorGridlines?.line, axisLineDefault(chart))
  const rings =
    axis.majorGridlines && stroke
      ? ticks.map(
          (tick) => `<polygon points="${polygon(scaleRatio(tick, scale))}" fill="none"${stroke}/>`
        )
      : []
  const spokeStroke = axis.hidden ? "" : chartStrokeAttr(axis.line, axisLineDefault(chart))
  const spokes = categories.slice(0, spokeStroke ? MOST_SPOKES : 0).map((_, index) => {
    const { px, py } = pointAt(index, 1)
    return `<line x1="${round(cx)}" y1="${round(cy)}" x2="${round(px)}" y2="${round(py)}"${spokeStroke}/>`
  })

  const shapes = series.map((one) => {
    // A ratio below 0 would put the point on the opposite side of the centre, so it is held at 0.
    // Blanks stay null and keep their index.
    const points: PlottedPoint[] = one.values.map((value, index) =>
      value === null ? null : pointAt(index, Math.max(0, scaleRatio(value, scale)))
    )
    // A filled shape skips its blanks and joins the neighbours directly, so displayBlanksAs plays
    // no part here.
    if (chart.radarStyle === "filled") {
      const corners = points.flatMap((point) =>
        point ? `${round(point.px)},${round(point.py)}` : []
      )
      const outline = chartStrokeAttr(one.outline)
      return `<polygon points="${corners.join(" ")}" ${fillAttr(one.color)}${outline}/>`
    }
    // Repeating the first point closes the loop. For an empty series that is a null, which draws
    // no marker.
    const [first = null] = points
    return renderLineSeries(one, [...points, first], chart.displayBlanksAs)
  })

  const attrs = textAttrs(style, context)
  const labels = categories.slice(0, MOST_SPOKES).map((category, index) => {
    const { px, py } = pointAt(index, 1 + GAP / Math.max(1, radius))
    const side = px - cx
    // The cosine is rarely exactly 0 at the top and bottom, hence the tolerance of 1. Other labels
    // are anchored so that they grow away from the plot.
    const anchor = Math.abs(side) < 1 ? "middle" : side > 0 ? "start" : "end"
    // Shifts the baseline by height: with a radius of 100 it is about -0.28 lines at the top, 0.25
    // at the sides and 0.78 at the bottom, so labels clear the outer ring.
    const rise = ((py - cy) / Math.max(1, radius)) * 0.5 + 0.25
    const label = ellipsize(style, category, Math.max(widest, 1) + 1, context)
    const y = py + lineHeight * rise
    return renderTextLines([label], px, y, style, `text-anchor="${anchor}" ${attrs}`, context)
  })
  const valueStyle = text?.valueAxis
  const valueAttrs = `text-anchor="end" ${textAttrs(valueStyle, context)}`
  const valueLabels =
    chart.valueLabelsHidden || axis.hidden
      ? []
      : ticks.map((tick) => {
          const { px, py } = pointAt(0, scaleRatio(tick, scale))
          const y = py + textLineHeight(valueStyle) * 0.3
          const label = formatAxisTick(chart, tick, axis)
          return renderTextLines([label], px - GAP, y, valueStyle, valueAttrs, context)
        })
  return [...rings, ...spokes, ...shapes, ...labels, ...valueLabels].join("")
}
