/*
 * Draws a parsed radar chart around the origin: rings first, then the axes with their labels, then
 * the curves and last the legend. While labels and legend are laid out, the outer bounds grow to
 * hold them, and at the end the whole group is moved so that the left and top bounds lie at 0.
 * Angles run clockwise from the top in equal steps.
 */
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { finishDrawing } from "../../svg/finishDrawing.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderLabel, renderLeftAlignedLabel } from "../../svg/renderLabel.ts"
import { seriesColor } from "../../svg/seriesColor.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import type { DiagramKind } from "../kinds.ts"
import { parseRadar, type Radar } from "./parseRadar.ts"

export const radarKind: DiagramKind = {
  keyword: /^radar(?:-beta)?:?(?![\w-])/,
  render: (source, options) => renderRadar(parseRadar(source), options)
}

const radius = 160

function renderRadar(chart: Radar, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  const measure = (text: string, factor = 0.8125) =>
    measureLabel(text, { measurer, size: fontSize * factor, limit: 140 })
  const { axes, curves, min, ticks } = chart
  // Starting from `min` gives a chart without curves a highest value as well.
  const highest = curves
    .flatMap(({ values }) => values)
    .reduce((most, value) => Math.max(most, value), min)
  // If all values equal `min`, the span would be 0 and the division in `distanceOf` would give
  // NaN, so 1 stands in.
  const span = Math.max(0, (chart.max ?? highest) - min) || 1
  // Of four axes, the one at index 1 lies a quarter turn on, straight to the right.
  const angleOf = (axis: number) => (axis / Math.max(1, axes.length)) * 2 * Math.PI
  const point = (axis: number, distance: number) => {
    const angle = angleOf(axis)
    return `${n(distance * Math.sin(angle))} ${n(-distance * Math.cos(angle))}`
  }
  // One corner for each axis, closed to an outline. Both the angular rings and the curves are
  // built with it.
  const ring = (distanceOf: (axis: number) => number) =>
    `M${axes.map((_, axis) => point(axis, distanceOf(axis))).join("L")}Z`

  let body = ""
  for (let tick = 1; tick <= ticks; tick++) {
    // With 5 ticks the rings lie at 32, 64, 96, 128 and 160, the last one on the rim.
    const distance = (radius * tick) / ticks
    body += chart.isRound
      ? `<circle r="${n(distance)}" fill="none" stroke="var(--_r)"/>`
      : `<path d="${ring(() => distance)}" fill="none" stroke="var(--_r)"/>`
  }
  let [left, right, top, bottom] = [-radius, radius, -radius, radius]
  for (const [axis, name] of axes.entries()) {
    const label = measure(name)
    const angle = angleOf(axis)
    // The centre of the label moves out by half its size along this direction. Straight to the
    // right, a label 60 wide is centred at 172 + 30 = 202 and so begins 12 beyond the rim.
    const [dx, dy] = [Math.sin(angle), -Math.cos(angle)]
    // Beside the rim, however long the text is.
    const x = dx * (radius + 12) + (dx * label.width) / 2
    const y = dy * (radius + 12) + (dy * label.height) / 2
    left = Math.min(left, x - label.width / 2)
    right = Math.max(right, x + label.width / 2)
    top = Math.min(top, y - label.height / 2)
    bottom = Math.max(bottom, y + label.height / 2)
    body += `<path d="M0 0L${point(axis, radius)}" stroke="var(--_r)"/>${renderLabel(label, x, y)}`
  }
  // With a `min` of 0 and a span of 5, the value 3 lies at 160 * 0.6 = 96. The clamp keeps each
  // corner between the centre and the rim.
  const distanceOf = (value: number) => radius * Math.max(0, Math.min(1, (value - min) / span))
  for (const [index, { values }] of curves.entries()) {
    const color = seriesColor(index)
    const path = ring((axis) => distanceOf(values[axis]!))
    body += `<path d="${path}" fill="${color}" fill-opacity="0.16" stroke="${color}" stroke-width="2" stroke-linejoin="round"/>`
  }
  if (chart.hasLegend) {
    // Taken once before the loop, as `right` grows with each name. The axis labels must be placed
    // by now, or the legend could lie on them.
    const x = right + 24
    for (const [index, { name }] of curves.entries()) {
      const label = measure(name)
      const y = -radius + index * 24
      body +=
        `<rect x="${n(x)}" y="${n(y)}" width="12" height="12" rx="2" fill="${seriesColor(index)}"/>` +
        renderLeftAlignedLabel(label, x + 20, y + 6 - label.height / 2)
      right = Math.max(right, x + 20 + label.width)
    }
  }
  const content = `<g transform="translate(${n(-left)} ${n(-top)})">${body}</g>`
  const size = { width: right - left, height: bottom - top }
  return finishDrawing({ kind: "radar", content, ...size }, chart, options)
}
