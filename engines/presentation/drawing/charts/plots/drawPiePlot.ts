/*
 * Places a pie or doughnut in its room and hands each ring to `drawRing`. Labels outside the pie
 * shrink the rectangle first, and the radius is half its smaller side. A chart with a second plot
 * leaves this path before any ring is made.
 */
import type { PlotRect } from "../frame/PlotRect.ts"
import { pointDataLabel } from "../series/dataLabels.ts"
import { drawRing } from "./drawRing.ts"
import { drawSecondPlot } from "./drawSecondPlot.ts"
import { placePlot } from "./placePlot.ts"
import type { PlotInput } from "./Plot.ts"

/**
 * Angle 0 points to the right, so a quarter turn back starts at the top.
 */
const TOP = -Math.PI / 2
/** In percent of the radius. */
const DEFAULT_HOLE = 50

/** The first series of a doughnut is its innermost ring. A pie shows only one. */
export function drawPiePlot(input: PlotInput): string {
  const { chart } = input
  const rect = placePlot(input, withLabelRoom(input))
  const [first] = chart.series
  if (!first) return ""
  if (chart.secondPlot) return drawSecondPlot(input, first, chart.secondPlot, rect)
  const radius = Math.min(rect.w, rect.h) / 2
  const center = { cx: rect.x + rect.w / 2, cy: rect.y + rect.h / 2 }
  const firstAngle = TOP + (((chart.firstSliceAngle ?? 0) % 360) * Math.PI) / 180
  if (chart.chartType !== "doughnut") {
    return drawRing(input, first, { ...center, inner: 0, outer: radius, firstAngle })
  }
  // The hole is held between 1 and 90 percent, which leaves some thickness for the rings. A radius
  // of 100, a hole of 50 and two series give rings from 50 to 75 and from 75 to 100.
  const hole = (radius * Math.min(90, Math.max(1, chart.holeSize ?? DEFAULT_HOLE))) / 100
  const thickness = (radius - hole) / chart.series.length
  const rings = chart.series.map((series, index) => {
    const inner = hole + index * thickness
    return drawRing(input, series, { ...center, inner, outer: inner + thickness, firstAngle })
  })
  return rings.join("")
}

/** Labels beside the pie need room around it. */
function withLabelRoom({ chart, room, context }: PlotInput): PlotRect {
  const [series] = chart.series
  let [w, h] = [0, 0]
  for (const [index, label] of series?.dataLabels?.entries() ?? []) {
    if (!series || label?.position !== "outEnd") continue
    const drawn = pointDataLabel(chart, series, index, context, 1)
    w = Math.max(w, 2 * (drawn?.halfWidth ?? 0) + 5)
    h = Math.max(h, 2 * (drawn?.halfHeight ?? 0) + 5)
  }
  // At most a quarter goes on each side, so half the room is left for the pie however long the
  // labels are.
  w = Math.min(w, room.w / 4)
  h = Math.min(h, room.h / 4)
  return { x: room.x + w, y: room.y + h, w: room.w - 2 * w, h: room.h - 2 * h }
}
