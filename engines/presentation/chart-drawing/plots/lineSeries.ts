/*
 * Draws one series as SVG, its line first and then a circle on each point that isn't null, so that
 * markers lie over the line. Without a stroke the line is dropped but the markers stay.
 */
import type { ChartSeries } from "../../charts/ChartModel.ts"
import { round } from "../../svg/round.ts"
import { fillAttr } from "../frame/chartStrokes.ts"
import { pointColor, seriesLineAttr } from "../frame/legend.ts"
import { linePolylines, type PlottedPoint, pointRuns } from "../series/linePolylines.ts"
import { smoothPath } from "../series/smoothPath.ts"

const MARKER_RADIUS = 3.5

/** Its line, and the markers on it. */
export function renderLineSeries(
  series: ChartSeries,
  points: readonly PlottedPoint[],
  displayBlanksAs: string | undefined
): string {
  const stroke = seriesLineAttr(series)
  const attrs = `fill="none"${stroke} stroke-linejoin="round" stroke-linecap="round"`
  // Both ways of drawing are given displayBlanksAs, which decides about the gaps; smooth only
  // chooses between curved paths and straight polylines.
  const lines =
    stroke === ""
      ? []
      : series.smooth
        ? pointRuns(points, displayBlanksAs).map((run) => `<path d="${smoothPath(run)}" ${attrs}/>`)
        : linePolylines(points, displayBlanksAs).map(
            (line) => `<polyline points="${line}" ${attrs}/>`
          )
  const markers = series.noMarkers
    ? []
    : points.map((point, index) => {
        // Blanks count in the index, so pointColor is asked for a point's place in the whole
        // series.
        if (!point) return ""
        const place = `cx="${round(point.px)}" cy="${round(point.py)}"`
        return `<circle ${place} r="${MARKER_RADIUS}" ${fillAttr(pointColor(series, index))}/>`
      })
  return lines.join("") + markers.join("")
}
