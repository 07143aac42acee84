/*
 * Lays out a chart from its edges inwards and joins the SVG of its parts. The title, the legend
 * and the axis titles each take a strip from a shrinking rectangle, room, and what remains goes to
 * the plot function for the chart type. The order of these steps decides which part lies further
 * out, and the order of joining decides what covers what. No rectangle is changed in place:
 * cutFrom returns a new one.
 */
import type { RendererContext } from "../fonts/RendererContext.ts"
import type { RendererChart } from "../model/RendererChart.ts"
import { axisTitleBox, renderAxisTitle } from "./frame/axisTitles.ts"
import { renderChartArea } from "./frame/chartStrokes.ts"
import { place } from "./frame/manualPlotArea.ts"
import type { FrameSize, PlotRect } from "./frame/PlotRect.ts"
import { type LegendBox, layoutLegend, renderLegend } from "./frame/renderLegend.ts"
import { withFormattedCategories } from "./frame/withFormattedCategories.ts"
import { limitPoints } from "./limitPoints.ts"
import { drawCategoryPlot } from "./plots/category/drawCategoryPlot.ts"
import { drawPiePlot } from "./plots/drawPiePlot.ts"
import { drawPointPlot } from "./plots/drawPointPlot.ts"
import { drawRadarPlot } from "./plots/drawRadarPlot.ts"
import { drawSurfacePlot } from "./plots/drawSurfacePlot.ts"
import type { PlotInput } from "./plots/Plot.ts"
import { renderTextLines, wrapChartText } from "./texts/chartTextLines.ts"
import { textAttrs, textLineHeight, textSize } from "./texts/chartTexts.ts"

/** From the chart's edges, in pixels. */
const MARGIN = 13
const GAP = 6
const MOST_TITLE_LINES = 5

/** A whole chart in a box at the origin. What the file doesn't place is laid out from the outside in. */
export function drawChart(
  original: RendererChart,
  frame: FrameSize,
  context: RendererContext
): string {
  // Points are limited first, so that only the categories that are kept get formatted.
  const chart = withFormattedCategories(limitPoints(original))
  // Without any style a chart is as clear as glass: a slide may be dark below it.
  const area = chart.chartArea ? renderChartArea(chart.chartArea, frame.w, frame.h) : ""
  // An author may put these onto the plot.
  const above: string[] = []
  let room: PlotRect = {
    x: MARGIN,
    y: MARGIN,
    w: Math.max(0, frame.w - 2 * MARGIN),
    h: Math.max(0, frame.h - 2 * MARGIN)
  }
  const title = drawTitle(chart, frame, context)
  if (title) {
    above.push(title.content)
    // A title that overlays the plot is drawn but takes no room. Otherwise one 20 pixels high
    // moves the top of the room from 13 to 39.
    if (!chart.titleOverlay) room = cutFrom(room, "t", title.height + GAP)
  }
  const { legend } = chart
  const box = legend && layoutLegend(chart, legend, frame, context)
  // The legend is placed in the room as it is before the cut, so it ends up in the strip that is
  // then taken away. Cutting first would put it onto the plot.
  if (legend && box) {
    const side = legend.position === "tr" ? "r" : legend.position
    above.push(
      renderLegend(chart, legend, box, legendPlace(room, box, legend.position), frame, context)
    )
    const isRow = side === "t" || side === "b"
    // A column keeps one gap to the outside, which legendPlace leaves, and two to the plot. A row
    // stands at the very edge of the room and has both gaps towards the plot.
    if (!legend.overlay) room = cutFrom(room, side, isRow ? box.h + 2 * GAP : box.w + 3 * GAP)
  }
  const titles = placeAxisTitles(chart, room, context)
  above.push(titles.content)
  // Later markup covers earlier markup in SVG: the background has to come first, and titles and
  // legend after the plot.
  return area + drawPlot({ chart, room: titles.room, frame, context }) + above.join("")
}

/** Beside the plot, in the middle of its sides. */
function placeAxisTitles(
  { barLayout, valueAxes = [], ...chart }: RendererChart,
  whole: PlotRect,
  context: RendererContext
): { readonly room: PlotRect; readonly content: string } {
  const isLying = barLayout?.direction === "bar"
  const [near, far] = isLying ? (["b", "t"] as const) : (["l", "r"] as const)
  // One placed value axis is enough to tell the sides, as the second title goes opposite the
  // first. When none has a fitting position, the first title goes to the near side.
  const first = valueAxes.find(({ position }) => position === near || position === far)
  const isFar = first?.position === far
  const sides = [
    [chart.categoryAxisTitle, isLying ? "l" : "b"],
    [chart.valueAxisTitle, isFar ? far : near],
    [chart.secondValueAxisTitle, isFar ? near : far]
  ] as const
  const titles = sides.flatMap(([title, side]) =>
    title ? [{ title, side, box: axisTitleBox(title, context) }] : []
  )
  let room = whole
  // All strips are cut before any title is drawn, because each title is centred on the final plot,
  // whose middle moves with every cut.
  for (const { side, box } of titles) {
    room = cutFrom(room, side, (side === "l" || side === "r" ? box.w : box.h) + GAP)
  }
  const { x, y, w, h } = room
  const drawn = titles.map(({ title, side, box }) => {
    // Undoes the cut: with a box 20 wide, the left edge moved from 13 to 39, and the centre at 39
    // - 6 - 10 = 23 lets the title fill 13 to 33.
    const cx = { l: x - GAP - box.w / 2, r: x + w + GAP + box.w / 2, t: x + w / 2, b: x + w / 2 }
    const cy = { l: y + h / 2, r: y + h / 2, t: y - GAP - box.h / 2, b: y + h + GAP + box.h / 2 }
    return renderAxisTitle(title, box, cx[side], cy[side], context)
  })
  return { room, content: drawn.join("") }
}

function drawPlot(input: PlotInput): string {
  // Sizes are held at 0 when they are cut, so comparing with 0 also covers a frame that is too
  // small for its margins and titles.
  if (input.room.w === 0 || input.room.h === 0) return ""
  switch (input.chart.chartType) {
    case "pie":
    case "doughnut":
    case "ofPie":
      return drawPiePlot(input)
    case "radar":
      return drawRadarPlot(input)
    case "scatter":
    case "bubble":
      return drawPointPlot(input)
    case "surface":
      return drawSurfacePlot(input)
    default:
      return drawCategoryPlot(input)
  }
}

/**
 * Cutting at the top or left moves the origin, too; at the bottom or right only the size shrinks.
 */
function cutFrom(room: PlotRect, side: "b" | "l" | "r" | "t", size: number): PlotRect {
  const { x, y, w, h } = room
  if (side === "t" || side === "b") {
    return { x, w, y: side === "t" ? y + size : y, h: Math.max(0, h - size) }
  }
  return { y, h, x: side === "l" ? x + size : x, w: Math.max(0, w - size) }
}

function legendPlace(
  room: PlotRect,
  { w, h }: LegendBox,
  position: "b" | "l" | "r" | "t" | "tr"
): PlotRect {
  const isRow = position === "t" || position === "b"
  const x = isRow
    ? room.x + (room.w - w) / 2
    : position === "l"
      ? room.x + GAP
      : room.x + room.w - w - GAP
  const y =
    position === "b"
      ? room.y + room.h - h
      : position === "t" || position === "tr"
        ? room.y
        : room.y + (room.h - h) / 2
  return { x, y, w, h }
}

function drawTitle(chart: RendererChart, frame: FrameSize, context: RendererContext) {
  const { title, titleLayout: layout, text } = chart
  if (title === null) return undefined
  const style = text?.title
  const lineHeight = textLineHeight(style)
  // Long titles wrap at four fifths of the frame, and lines beyond the limit are dropped before
  // the height is taken, so they use no room.
  const lines = wrapChartText(title, frame.w * 0.8, style, context).slice(0, MOST_TITLE_LINES)
  const height = lines.length * lineHeight
  const top = place(layout?.y, layout?.yMode ?? "factor", MARGIN, frame.h)
  // Centres letters about 0.7 of the text size high in the first line: 24 high with a size of 20
  // gives (24 + 14) / 2 = 19 below the top.
  const baseline = top + (lineHeight + 0.7 * textSize(style)) / 2
  // An x counted from the edge is where the text starts. In all other cases x is the middle of the
  // title.
  const isPlaced = layout?.x !== undefined && layout.xMode === "edge"
  const x = place(layout?.x, layout?.xMode ?? "factor", frame.w / 2, frame.w)
  const attrs = `text-anchor="${isPlaced ? "start" : "middle"}" ${textAttrs(style, context)}`
  return { content: renderTextLines(lines, x, baseline, style, attrs, context), height }
}
