import type { LineSeriesOption } from "echarts/charts"

/** A line across the chart at a value. */
export interface ChartReferenceLine {
  readonly value: number
}

type Extent = { readonly min: number; readonly max: number }
type End = number | string | undefined

/** Widens the ends of an axis to its reference lines. What is no number stays. */
export function includeReferenceLines(
  [min, max]: readonly [min: End, max: End],
  lines: readonly ChartReferenceLine[]
): readonly [min: End, max: End] {
  const values = lines.map(({ value }) => value)
  if (values.length === 0) return [min, max]
  return [
    typeof min === "number" ? Math.min(min, ...values) : min,
    typeof max === "number" ? Math.max(max, ...values) : max
  ]
}

/**
 * What the chart asks for an end of its value axis. It ends at the furthest line where that lies beyond the
 * data, and gives nothing where the chart may choose a round end itself.
 */
export function getReferenceLineBound(
  mode: "auto" | "data",
  values: readonly number[],
  side: "min" | "max"
): (extent: Extent) => number | undefined {
  const furthest = side === "min" ? Math.min(...values) : Math.max(...values)
  return (extent) => {
    const isKnown = Number.isFinite(extent[side])
    const bound = isKnown ? extent[side] : 0
    if (side === "min" ? furthest < bound : furthest > bound) return furthest
    return mode !== "auto" || !isKnown ? bound : undefined
  }
}

/** A series without points that carries the lines. They neither answer the pointer nor move. */
export function createReferenceLineSeries(
  lines: readonly ChartReferenceLine[],
  valueAxis: "x" | "y",
  color: string
): readonly LineSeriesOption[] {
  if (lines.length === 0) return []
  return [
    {
      type: "line",
      data: [],
      silent: true,
      tooltip: { show: false },
      z: 4,
      markLine: {
        silent: true,
        symbol: "none",
        label: { show: false },
        animation: false,
        emphasis: { disabled: true },
        lineStyle: { color, type: "dashed", width: 1 },
        data: lines.map(({ value }) => (valueAxis === "y" ? { yAxis: value } : { xAxis: value }))
      }
    }
  ]
}
