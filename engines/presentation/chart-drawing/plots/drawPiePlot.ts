/*
 * Draws pie slices or concentric doughnut rings as SVG paths, with their labels after them. Room
 * for labels beside the pie is taken off first, and the centre and radius follow from the
 * rectangle that is left. Each ring then divides the full circle by its own total, with one
 * running angle that carries each slice on from the end of the last.
 */
import type { ChartSeries } from "../../charts/ChartModel.ts"
import { round } from "../../svg/round.ts"
import { chartStrokeAttr, fillAttr } from "../frame/chartStrokes.ts"
import { pointColor } from "../frame/legend.ts"
import { pointDataLabel, renderPieDataLabels } from "../series/dataLabels.ts"
import { pieSlice, pointOnCircle } from "../series/pieSlice.ts"
import { placePlot } from "./placePlot.ts"
import type { PlotInput } from "./Plot.ts"

/**
 * Slices start at twelve o'clock, a quarter turn back from the x axis.
 */
const TOP = -Math.PI / 2
const DEFAULT_HOLE = 50
/** Of the pie's radius. */
const INSIDE = 0.62
const NEAR_THE_EDGE = 0.8

/** A pie, or the rings of a doughnut: the first series is the innermost. */
export function drawPiePlot(input: PlotInput): string {
  const { chart, frame, context } = input
  const rect = placePlot(input, withLabelRoom(input))
  const cx = rect.x + rect.w / 2
  const cy = rect.y + rect.h / 2
  const radius = Math.min(rect.w, rect.h) / 2
  const firstAngle = TOP + (((chart.firstSliceAngle ?? 0) % 360) * Math.PI) / 180
  const isDoughnut = chart.chartType === "doughnut"
  const rings = isDoughnut ? chart.series : chart.series.slice(0, 1)
  const hole = isDoughnut
    ? (radius * Math.min(90, Math.max(1, chart.holeSize ?? DEFAULT_HOLE))) / 100
    : 0
  // A radius of 100 and a hole of 50 percent leave 50, so two rings are 25 thick each.
  const thickness = (radius - hole) / Math.max(1, rings.length)
  return rings
    .map((series, ring) => {
      const total = series.values.reduce<number>((sum, value) => sum + Math.max(0, value ?? 0), 0)
      // Negative and blank values add nothing to the total. A ring without a total is not drawn
      // but keeps its place, since the radii follow from the ring's index.
      if (total === 0) return ""
      const inner = hole + ring * thickness
      const outer = inner + thickness
      let angle = firstAngle
      const slices = series.values.map((value, index) => {
        // 25 of a total of 100 gives a quarter turn.
        const size = (Math.max(0, value ?? 0) / total) * 2 * Math.PI
        const start = angle
        angle += size
        const attrs = `${fillAttr(pointColor(series, index))}${chartStrokeAttr(series.outline)}`
        return isDoughnut
          ? ringSlice(cx, cy, inner, outer, start, size, attrs)
          : pieSlice(cx, cy, outer, start, size, attrs)
      })
      // Ring labels sit midway between the two edges, pie labels at a share of the radius.
      const inside = isDoughnut ? (inner + outer) / 2 : outer * labelShare(series)
      const shown = withoutNegatives(series)
      return (
        slices.join("") +
        renderPieDataLabels(chart, shown, total, cx, cy, outer, inside, frame, context, firstAngle)
      )
    })
    .join("")
}

/** Labels beside the pie need room around it. */
function withLabelRoom({ chart, room, context }: PlotInput) {
  const [series] = chart.series
  let [w, h] = [0, 0]
  for (const [index, label] of series?.dataLabels?.entries() ?? []) {
    if (!series || label?.position !== "outEnd") continue
    const drawn = pointDataLabel(chart, series, index, context, 1)
    w = Math.max(w, 2 * (drawn?.halfWidth ?? 0) + 5)
    h = Math.max(h, 2 * (drawn?.halfHeight ?? 0) + 5)
  }
  // At most a quarter goes on each side, so the pie keeps at least half of the room.
  w = Math.min(w, room.w / 4)
  h = Math.min(h, room.h / 4)
  return { x: room.x + w, y: room.y + h, w: room.w - 2 * w, h: room.h - 2 * h }
}

function labelShare({ dataLabels }: ChartSeries): number {
  return dataLabels?.some((label) => label?.position === "inEnd") ? NEAR_THE_EDGE : INSIDE
}

function withoutNegatives(series: ChartSeries): ChartSeries {
  if (series.values.every((value) => value === null || value >= 0)) return series
  return { ...series, values: series.values.map((value) => (value && value < 0 ? null : value)) }
}

function ringSlice(
  cx: number,
  cy: number,
  inner: number,
  outer: number,
  start: number,
  angle: number,
  attrs: string
): string {
  if (!(angle > 0)) return ""
  // SVG draws no arc whose ends coincide, so a full ring is made of two halves. A half is well
  // under this limit, which ends the recursion.
  if (angle >= 2 * Math.PI - 1e-9) {
    const half = Math.PI
    return (
      ringSlice(cx, cy, inner, outer, start, half, attrs) +
      ringSlice(cx, cy, inner, outer, start + half, half, attrs)
    )
  }
  const isLarge = angle > Math.PI ? 1 : 0
  const arc = (radius: number, sweep: 0 | 1, end: number) =>
    `A ${round(radius)},${round(radius)} 0 ${isLarge},${sweep} ${pointOnCircle(cx, cy, radius, end)}`
  // Forward along the outer edge, straight in, and back along the inner edge with the opposite
  // sweep.
  const path = [
    `M ${pointOnCircle(cx, cy, outer, start)}`,
    arc(outer, 1, start + angle),
    `L ${pointOnCircle(cx, cy, inner, start + angle)}`,
    arc(inner, 0, start),
    "Z"
  ]
  return `<path d="${path.join(" ")}" ${attrs}/>`
}
