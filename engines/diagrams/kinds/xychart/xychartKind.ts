/*
 * Draws a parsed xychart as grid lines, bars, lines, axis labels and a legend. The values or the
 * written range give a scale, and `along` and `across` turn a column index and a value into
 * positions, which hides most of the difference between upright and horizontal charts. Everything
 * is placed as seen from the upper left corner of the plot. One group around it all then shifts it
 * by the room that the labels and the title on the left need, which is why these are measured
 * before drawing.
 */
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { errorAt } from "../../source/SourceLines.ts"
import { finishDrawing } from "../../svg/finishDrawing.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderLabel, renderLeftAlignedLabel } from "../../svg/renderLabel.ts"
import { seriesColor } from "../../svg/seriesColor.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import { writeNumber } from "../../text/writeNumber.ts"
import type { DiagramKind } from "../kinds.ts"
import { makeScale } from "./makeScale.ts"
import { parseXyChart, type XyChart } from "./parseXyChart.ts"

export const xychartKind: DiagramKind = {
  keyword: /^xychart(?:-beta)?(?![\w-])/,
  render: (source, options) => renderXyChart(parseXyChart(source), options)
}

const length = 600
const depth = 320

function renderXyChart(chart: XyChart, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  const measure = (text: string, limit = Number.POSITIVE_INFINITY) =>
    measureLabel(text, { measurer, size: fontSize * 0.75, limit })
  const { series, xAxis, yAxis, isHorizontal } = chart
  // At least 1, since `band` is divided by it.
  const count = Math.max(xAxis.names?.length ?? 0, ...series.map(({ values }) => values.length), 1)
  const names = xAxis.names ?? numberColumns(xAxis.range, count)
  const values = series.flatMap((one) => one.values)
  const hasBars = series.some(({ type }) => type === "bar")
  // Bars are measured from zero, so zero joins the values unless a range is written.
  const bounds = yAxis.range ?? (hasBars ? [0, ...values] : values)
  // Without any values the bounds become 0 and 1. A range written from high to low is put in order
  // here as well.
  const least = bounds.reduce((a, b) => Math.min(a, b), bounds[0] ?? 0)
  const most = bounds.reduce((a, b) => Math.max(a, b), bounds[0] ?? 1)
  // Bounds of 0 and 87 give a step of 20 and ticks from 0 to 100.
  const scale = makeScale(least, most, 6)
  for (const { values: own, line } of series) {
    // The rounded ends count, not the written ones: with a range of 0 to 87 a value of 95 still
    // passes.
    const beyond = own.find((value) => value < scale.min || value > scale.max)
    if (beyond === undefined) continue
    const ends = `${writeNumber(scale.min)} to ${writeNumber(scale.max)}`
    throw errorAt(line, `${writeNumber(beyond)} lies outside of the axis, which goes from ${ends}.`)
  }

  // Categories run along the first direction, values along the second.
  const [plotWidth, plotHeight] = isHorizontal
    ? [depth * 1.5, Math.max(depth, count * 28)]
    : [length, depth]
  // Upright charts divide a fixed 600 among the columns. Horizontal ones grow once there are more
  // than 11 categories, so that each keeps at least 28.
  const band = (isHorizontal ? plotHeight : plotWidth) / count
  const along = (index: number) => (index + 0.5) * band
  // In an upright chart y grows downwards, so the greatest value must land at 0. `makeScale` gives
  // at least two ticks, so the divisor is not 0.
  const across = (value: number) => {
    const part = (value - scale.min) / (scale.max - scale.min)
    return isHorizontal ? part * plotWidth : (1 - part) * plotHeight
  }
  const point = (index: number, value: number) =>
    isHorizontal
      ? `${n(across(value))} ${n(along(index))}`
      : `${n(along(index))} ${n(across(value))}`

  const ticks = scale.ticks.map((value) => ({ value, label: measure(writeNumber(value)) }))
  const nameLimit = isHorizontal ? 120 : Math.max(band - 8, 24)
  const categories = names.map((name) => measure(name, nameLimit))
  // Names that would be cut into pieces are shown only now and then.
  const widest = names.reduce((longest, name) => Math.max(longest, measure(name).width), 0)
  // With 50 columns `band` is 12. If the widest name takes 40, every seventh is shown, as 40 / 6
  // rounds up to 7, and each may be 12 * 7 - 8 = 76 wide.
  const every = isHorizontal
    ? 1
    : Math.max(1, Math.ceil(Math.min(widest, 72) / Math.max(band - 6, 1)))
  const shown = every > 1 ? names.map((name) => measure(name, band * every - 8)) : categories

  const widestTick = ticks.reduce((width, { label }) => Math.max(width, label.width), 0)
  const widestName = shown.reduce((width, label) => Math.max(width, label.width), 0)
  const highestName = shown.reduce((height, label) => Math.max(height, label.height), 0)
  const valueTitle = measure(yAxis.title)
  const nameTitle = measure(xAxis.title)
  const [leftTitle, bottomTitle] = isHorizontal ? [nameTitle, valueTitle] : [valueTitle, nameTitle]
  // The title on the left is turned by 90 degrees, so its height takes up width here.
  const left =
    (isHorizontal ? widestName : widestTick) +
    10 +
    (leftTitle.height > 0 ? leftTitle.height + 4 : 0)
  const bottom = (isHorizontal ? ticks[0]!.label.height : highestName) + 8

  let body = ""
  const quiet = ' fill="var(--_m)"'
  for (const { value, label } of ticks) {
    const at = across(value)
    body += isHorizontal
      ? `<path d="M${n(at)} 0V${n(plotHeight)}" stroke="var(--_r)"/>${renderLabel(label, at, plotHeight + 6 + label.height / 2, quiet)}`
      : `<path d="M0 ${n(at)}H${n(plotWidth)}" stroke="var(--_r)"/>${renderLeftAlignedLabel(label, -label.width - 8, at - label.height / 2, quiet)}`
  }
  for (const [index, label] of shown.entries()) {
    if (index % every !== 0) continue
    body += isHorizontal
      ? renderLeftAlignedLabel(label, -label.width - 8, along(index) - label.height / 2)
      : renderLabel(label, along(index), plotHeight + 6 + label.height / 2)
  }
  const bars = series.filter(({ type }) => type === "bar")
  // The bars of a category share 72 percent of its band: two in a band of 100 are 36 wide each.
  const thickness = Math.min((band * 0.72) / Math.max(1, bars.length), 56)
  // Bars start at zero, or at the end of the scale nearest to it. On an axis from 20 to 80 they
  // rise from 20.
  const base = across(Math.max(scale.min, Math.min(scale.max, 0)))
  for (const [index, one] of series.entries()) {
    const color = seriesColor(index)
    if (one.type === "line") {
      const path = one.values.map((value, at) => point(at, value)).join("L")
      const dots = one.values.map((value, at) => {
        const [x, y] = point(at, value).split(" ")
        return `<circle cx="${x}" cy="${y}" r="3" fill="${color}"/>`
      })
      body += `<path d="M${path}" fill="none" stroke="${color}" stroke-width="2" stroke-linejoin="round"/>`
      // With more than 40 columns the dots are left out and only the line is drawn.
      if (count <= 40) body += dots.join("")
      continue
    }
    // Centers the group on its category: two bars 36 thick start at -36 and 0 from the middle.
    const shift = (bars.indexOf(one) - bars.length / 2) * thickness
    for (const [at, value] of one.values.entries()) {
      const end = across(value)
      // Values below the base run the other way, and a rectangle needs its lesser edge and a
      // positive size.
      const [from, size] = [Math.min(base, end), Math.abs(end - base)]
      const start = along(at) + shift
      const box = isHorizontal
        ? `x="${n(from)}" y="${n(start)}" width="${n(size)}" height="${n(thickness - 1)}"`
        : `x="${n(start)}" y="${n(from)}" width="${n(thickness - 1)}" height="${n(size)}"`
      body += `<rect ${box} rx="1.5" fill="${color}"/>`
    }
  }
  const titleY = plotHeight + bottom + bottomTitle.height / 2
  body += renderLabel(bottomTitle, plotWidth / 2, titleY, quiet)
  // Negative, because the title lies left of the plot; the outer group moves it back into the
  // picture.
  const titleX = -left + leftTitle.height / 2
  body +=
    leftTitle.height > 0
      ? `<g transform="translate(${n(titleX)} ${n(plotHeight / 2)}) rotate(-90)">${renderLabel(leftTitle, 0, 0, quiet)}</g>`
      : ""
  const legend = renderLegend(chart, measure, plotHeight + bottom + bottomTitle.height + 12)
  const content = `<g transform="translate(${n(left)} 8)">${body}${legend.svg}</g>`
  const height = 8 + plotHeight + bottom + bottomTitle.height + legend.height
  return finishDrawing(
    { kind: "xychart", content, width: left + plotWidth + 8, height },
    chart,
    options
  )
}

/** Only series that have names need one. */
function renderLegend(
  { series }: XyChart,
  measure: (text: string) => ReturnType<typeof measureLabel>,
  top: number
) {
  let svg = ""
  let x = 0
  // The index counts nameless series too, so the colors match those in the plot.
  for (const [index, { name }] of series.entries()) {
    if (!name) continue
    const label = measure(name)
    svg +=
      `<rect x="${n(x)}" y="${n(top)}" width="11" height="11" rx="2" fill="${seriesColor(index)}"/>` +
      renderLeftAlignedLabel(label, x + 17, top + 5.5 - label.height / 2)
    // The label starts 17 in, which leaves 19 between its end and the next swatch.
    x += label.width + 36
  }
  return { svg, height: svg ? 28 : 0 }
}

function numberColumns(
  range: readonly [number, number] | undefined,
  count: number
): readonly string[] {
  const [from, to] = range ?? [1, count]
  // Spreads the range evenly: 10 to 50 over five columns gives 10, 20, 30, 40, 50. A single column
  // takes the start, since `count - 1` would be a divisor of 0.
  return Array.from({ length: count }, (_, index) =>
    writeNumber(count === 1 ? from : from + ((to - from) * index) / (count - 1))
  )
}
