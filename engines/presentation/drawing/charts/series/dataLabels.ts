/*
 * Builds the text of data labels, finds where they stand and writes them as SVG. pointDataLabel
 * comes first, as it gives the lines and half sizes that the placing functions need to keep a
 * label clear of its point; renderDataLabel then centres the lines on the place found. Pies do all
 * of this in one pass, while for bars and lines only the centre is computed here.
 */
import { formatNumberCode } from "../../../base/number-formats/formatNumberCode.ts"
import type { ChartDataLabel, ChartSeries } from "../../../reading/charts/ChartModel.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { round } from "../../markup/round.ts"
import type { RendererChart } from "../../model/RendererChart.ts"
import { widestLine } from "../frame/axisTitles.ts"
import type { FrameSize } from "../frame/PlotRect.ts"
import { chartText, LONGEST_TEXT, textAttrs, textLineHeight } from "../texts/chartTexts.ts"

/**
 * Half sizes, because places are given as the label's centre.
 */
export interface PointLabel {
  readonly label: ChartDataLabel
  readonly lines: readonly string[]
  /** In pixels. */
  readonly halfWidth: number
  readonly halfHeight: number
}

interface Place {
  readonly x: number
  readonly y: number
}

/** From a point to its label, in pixels. */
const GAP = 5
const BAR_GAP = 3
const MOST_LINES = 20
const LONGEST_SEPARATOR = 20

/**
 * Gives nothing for a blank point, a point without a label, or a label that shows no part and has
 * no text of its own. `share` is a fraction, and without it no percentage is written.
 */
export function pointDataLabel(
  chart: RendererChart,
  series: ChartSeries,
  index: number,
  context: RendererContext,
  share?: number
): PointLabel | undefined {
  const label = series.dataLabels?.[index]
  const value = series.values[index]
  if (!label || value === null || value === undefined) return undefined
  const parts: string[] = []
  if (label.showSeriesName) parts.push(series.name?.slice(0, LONGEST_TEXT) ?? "")
  if (label.showCategoryName) parts.push(chart.categories[index]?.slice(0, LONGEST_TEXT) ?? "")
  if (label.showValue) {
    const { formatCode } = label
    // With a display unit of 1000, a value of 5000 is shown as 5.
    const shown = value / displayUnitOf(chart, series)
    const text = formatCode && formatNumberCode(shown, formatCode, chart.date1904)
    // Also used when the format yields an empty text.
    parts.push(text || plainNumber(shown))
  }
  if (label.showPercent && share !== undefined) {
    parts.push(formatNumberCode(share, percentFormatOf(label)) ?? "")
  }
  // A text of its own replaces all parts, even when it is empty.
  const text = label.ownText ?? parts.join(label.separator.slice(0, LONGEST_SEPARATOR))
  if (parts.length === 0 && label.ownText === undefined) return undefined
  // Lines beyond the limit are dropped.
  const lines = text.split(/\r?\n/, MOST_LINES)
  return {
    label,
    lines,
    halfWidth: widestLine(lines, label.text, context) / 2,
    halfHeight: (textLineHeight(label.text) * lines.length) / 2 - 1
  }
}

function displayUnitOf({ valueAxes = [] }: RendererChart, { valueAxisId }: ChartSeries): number {
  // A series that names no axis takes the first one with a display unit.
  const own = valueAxes.find(
    ({ id, displayUnit }) => displayUnit && (valueAxisId === undefined || id === valueAxisId)
  )
  return own?.displayUnit ?? 1
}

function plainNumber(value: number): string {
  const rounded = round(value)
  // If rounding gives no finite number, the value is written as it is.
  return String(Number.isFinite(rounded) ? rounded : value)
}

/** The label's format is that of its value, unless it shows the percentage alone. */
export function percentFormatOf({ formatCode }: ChartDataLabel): string {
  return formatCode?.includes("%") ? formatCode : "0%"
}

export function renderDataLabel(
  { label, lines }: PointLabel,
  labelX: number,
  labelY: number,
  frame: FrameSize,
  context: RendererContext
): string {
  const { text: style, offset = { x: 0, y: 0 } } = label
  // The offset is a share of the frame: 0.1 in a frame 400 wide moves the label by 40 pixels.
  const cx = round(labelX + offset.x * frame.w)
  const cy = labelY + offset.y * frame.h
  const lineHeight = textLineHeight(style)
  // Centres the block of lines, with 3.5 to get from the middle of a line to its baseline. Three
  // lines of 12 around 100 have baselines at 91.5, 103.5 and 115.5.
  const first = cy + 3.5 - ((lines.length - 1) * lineHeight) / 2
  const spans = lines.map((line, index) => {
    const y = round(first + index * lineHeight)
    const text = chartText(line, { x: cx, y, anchor: "middle" }, context, style)
    return `<tspan x="${cx}" y="${y}">${text}</tspan>`
  })
  const attrs = textAttrs(style, context, "#000000")
  return `<text text-anchor="middle" ${attrs} xml:space="preserve">${spans.join("")}</text>`
}

/** Along the direction in which the bar grows, in pixels. */
export function barLabelCenter(
  position: string | undefined,
  start: number,
  end: number,
  halfSize: number,
  stacked: boolean
): number {
  // Takes the sign of the bar's direction, so that adding it to the end leads out of the bar and
  // subtracting it leads in, for losses and gains alike.
  const pad = (halfSize + BAR_GAP) * (end < start ? -1 : 1)
  switch (position) {
    case "ctr":
      return (start + end) / 2
    case "inEnd":
      return end - pad
    case "inBase":
      return start + pad
    case "outEnd":
      return end + pad
    default:
      return stacked ? (start + end) / 2 : end + pad
  }
}

/**
 * The half size is added to the gap so that the label's edge, not its centre, stands off the
 * point. Unknown positions go to the right.
 */
export function lineLabelCenter(
  { label, halfWidth, halfHeight }: PointLabel,
  px: number,
  py: number
): Place {
  switch (label.position) {
    case "ctr":
      return { x: px, y: py }
    case "l":
      return { x: px - GAP - halfWidth, y: py }
    case "t":
      return { x: px, y: py - GAP - halfHeight }
    case "b":
      return { x: px, y: py + GAP + halfHeight }
    default:
      return { x: px + GAP + halfWidth, y: py }
  }
}

export function renderPieDataLabels(
  chart: RendererChart,
  series: ChartSeries,
  total: number,
  cx: number,
  cy: number,
  r: number,
  insideRadius: number,
  frame: FrameSize,
  context: RendererContext,
  firstAngle: number = -Math.PI / 2,
  wholeTotal: number = total
): string {
  // Percentages use `wholeTotal`, but angles use `total`, which must be the sum of the absolute
  // values for the slices to close the circle.
  const shares = roundedShares(series, wholeTotal)
  let angle = firstAngle
  return series.values
    .map((value, index) => {
      if (value === null) return ""
      const slice = (Math.abs(value) / total) * 2 * Math.PI
      const middle = angle + slice / 2
      // Moves on before the check for a label, or the slices after an unlabelled one would have
      // their labels in the wrong place.
      angle += slice
      const pointLabel = pointDataLabel(chart, series, index, context, shares[index])
      if (!pointLabel) return ""
      const { label, halfWidth, halfHeight } = pointLabel
      const [along, across] = [Math.cos(middle), Math.sin(middle)]
      // How far the label's box reaches from its centre towards the pie. At angle 0 with a half
      // width of 20 it is 20, so the centre lies 25 outside the rim and the near edge 5.
      const extent = Math.abs(along) * halfWidth + Math.abs(across) * halfHeight
      const radius = label.position === "outEnd" ? r + GAP + extent : insideRadius
      return renderDataLabel(pointLabel, cx + radius * along, cy + radius * across, frame, context)
    })
    .join("")
}

/** Without the noise behind the tenth digit. */
export function roundedShares({ values }: ChartSeries, total: number): readonly number[] {
  // Zero divided by zero is NaN, which `|| 0` turns into a share of 0.
  return values.map((value) => Math.round((Math.abs(value ?? 0) / total || 0) * 1e10) / 1e10)
}
