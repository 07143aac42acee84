/*
 * Turns the plotted points of a series into its line and then its markers, which are painted on
 * top. Smooth and straight lines are cut at blank points by the same rule, and each marker keeps
 * the index of its point, on which its colour depends.
 */
import type { ChartSeries } from "../../../reading/charts/ChartModel.ts"
import { PX_PER_PT } from "../../fonts/measuring/DefaultTextMeasurer.ts"
import { round } from "../../markup/round.ts"
import { chartStrokeAttr, fillAttr } from "../frame/chartStrokes.ts"
import { pointColor, seriesLineAttr } from "../frame/legend.ts"
import { linePolylines, type PlottedPoint, pointRuns } from "../series/linePolylines.ts"
import { smoothPath } from "../series/smoothPath.ts"

/** From the middle, in halves of the marker's size. All others are circles. */
const MARKER_CORNERS: ReadonlyMap<string, readonly (readonly [x: number, y: number])[]> = new Map([
  [
    "diamond",
    [
      [0, -1],
      [1, 0],
      [0, 1],
      [-1, 0]
    ]
  ],
  [
    "square",
    [
      [-1, -1],
      [1, -1],
      [1, 1],
      [-1, 1]
    ]
  ],
  [
    "triangle",
    [
      [0, -1],
      [1, 1],
      [-1, 1]
    ]
  ]
])
/** In points. */
const MARKER_SIZE = 5
const LARGEST_MARKER = 72

/** Its line, and the markers on it. */
export function renderLineSeries(
  series: ChartSeries,
  points: readonly PlottedPoint[],
  displayBlanksAs: string | undefined
): string {
  const stroke = seriesLineAttr(series)
  // Round ends would close the gaps between short dashes.
  const cap = series.outline?.dashStyle ? "butt" : "round"
  const attrs = `fill="none"${stroke} stroke-linejoin="round" stroke-linecap="${cap}"`
  // An empty stroke means no line at all, while the markers can still be drawn.
  const lines =
    stroke === ""
      ? []
      : series.smooth
        ? pointRuns(points, displayBlanksAs).map((run) => `<path d="${smoothPath(run)}" ${attrs}/>`)
        : linePolylines(points, displayBlanksAs).map(
            (line) => `<polyline points="${line}" ${attrs}/>`
          )
  // A blank point stays null in the list, and `join` writes null as nothing.
  const markers = series.noMarkers
    ? []
    : points.map((point, index) => point && renderMarker(series, point, index))
  return lines.join("") + markers.join("")
}

function renderMarker(
  series: ChartSeries,
  { px, py }: NonNullable<PlottedPoint>,
  index: number
): string {
  const { marker = {}, pointColors } = series
  // Kept from 1 to 72 points, so a size of 0 still gives a marker and a huge one can't cover the
  // chart.
  const size = Math.min(LARGEST_MARKER, Math.max(1, marker.size ?? MARKER_SIZE))
  const r = (size * PX_PER_PT) / 2
  // The marker's own fill counts only while the series has no colours for single points.
  const hasOwnColor = marker.fill === undefined || pointColors.length > 0
  const fill = hasOwnColor ? pointColor(series, index) : marker.fill
  const paint = `${fillAttr(fill)}${chartStrokeAttr(marker.line)}`
  const corners = MARKER_CORNERS.get(marker.symbol ?? "")
  if (!corners) return `<circle cx="${round(px)}" cy="${round(py)}" r="${round(r)}" ${paint}/>`
  // A diamond at 10,20 with `r` 4 becomes 10,16 14,20 10,24 6,20.
  const points = corners.map(([x, y]) => `${round(px + x * r)},${round(py + y * r)}`)
  return `<polygon points="${points.join(" ")}" ${paint}/>`
}
