import type { ChartSeries } from "../../../reading/charts/ChartModel.ts"
import { round } from "../../markup/round.ts"
import { chartStrokeAttr, fillAttr } from "../frame/chartStrokes.ts"
import { pointColor } from "../frame/legend.ts"
import { renderPieDataLabels } from "../series/dataLabels.ts"
import { pieSlice, pointOnCircle } from "../series/pieSlice.ts"
import type { PlotInput } from "./Plot.ts"

/** A pie, or one ring of a doughnut. Angles are in radians, all else in pixels. */
export interface Ring {
  readonly cx: number
  readonly cy: number
  readonly outer: number
  /** 0 for a pie. */
  readonly inner: number
  readonly firstAngle: number
}

/** Where labels stand inside a pie, as a share of its radius. */
const INSIDE = 0.62
const NEAR_THE_EDGE = 0.8

/** A loss has a slice as large as a gain, as the programs draw it that write decks. Labels show their share of `wholeTotal`, when that is more. */
export function drawRing(
  input: PlotInput,
  series: ChartSeries,
  ring: Ring,
  wholeTotal?: number
): string {
  const { chart, frame, context } = input
  const { cx, cy, outer, inner, firstAngle } = ring
  const values = series.values.map((value) => value || null)
  const total = values.reduce<number>((sum, value) => sum + Math.abs(value ?? 0), 0)
  if (total === 0) return ""
  const stroke = chartStrokeAttr(series.outline)
  let angle = firstAngle
  const slices = values.map((value, index) => {
    if (value === null) return ""
    const size = (Math.abs(value) / total) * 2 * Math.PI
    const start = angle
    angle += size
    const attrs = `${fillAttr(pointColor(series, index))}${stroke}`
    return inner > 0
      ? ringSlice(ring, start, size, attrs)
      : pieSlice(cx, cy, outer, start, size, attrs)
  })
  const middle = inner > 0 ? (inner + outer) / 2 : outer * labelShare(series)
  const shown = { ...series, values }
  return (
    slices.join("") +
    renderPieDataLabels(
      chart,
      shown,
      total,
      cx,
      cy,
      outer,
      middle,
      frame,
      context,
      firstAngle,
      wholeTotal
    )
  )
}

function labelShare({ dataLabels }: ChartSeries): number {
  return dataLabels?.some((label) => label?.position === "inEnd") ? NEAR_THE_EDGE : INSIDE
}

function ringSlice(ring: Ring, start: number, angle: number, attrs: string): string {
  if (angle >= 2 * Math.PI - 1e-9) {
    const half = Math.PI
    return ringSlice(ring, start, half, attrs) + ringSlice(ring, start + half, half, attrs)
  }
  const { cx, cy, inner, outer } = ring
  const isLarge = angle > Math.PI ? 1 : 0
  const arc = (radius: number, sweep: 0 | 1, end: number) =>
    `A ${round(radius)},${round(radius)} 0 ${isLarge},${sweep} ${pointOnCircle(cx, cy, radius, end)}`
  const path = [
    `M ${pointOnCircle(cx, cy, outer, start)}`,
    arc(outer, 1, start + angle),
    `L ${pointOnCircle(cx, cy, inner, start + angle)}`,
    arc(inner, 0, start),
    "Z"
  ]
  return `<path d="${path.join(" ")}" ${attrs}/>`
}
