/*
 * Draws the gridlines, labels and tick marks of a value axis as SVG, and works out how many labels
 * have room. Gridlines and labels both place their ticks through `ticksInRange`, so they meet at
 * the same heights. The left and the right axis share `renderLabels` and differ in side and in
 * what hides their labels. A scale without range draws nothing.
 */
import { formatNumberCode } from "../../../base/number-formats/formatNumberCode.ts"
import type { ChartLine, ChartValueAxis } from "../../../reading/charts/ChartModel.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { round } from "../../markup/round.ts"
import type { RendererChart } from "../../model/RendererChart.ts"
import { chartStrokeAttr, type DefaultLine } from "../frame/chartStrokes.ts"
import { chartText, textAttrs, textLineHeight } from "../texts/chartTexts.ts"

const AXIS_LINE: DefaultLine = { color: { hex: "#868686", alpha: 1 }, width: 1 }
/**
 * More than `TICK_LENGTH`, so a label begins 2 beyond the end of its tick mark.
 */
export const LABEL_GAP = 5
/** On a lying axis, at least. */
export const WIDTH_OF_STEP = 80
export const TICK_LENGTH = 3
/** Share of the range by which a tick may leave it. */
const TOLERANCE = 0.001

/** `horizontal` when the values grow along x, as those of lying bars. */
export function renderValueGridlines(
  chart: RendererChart,
  axis: ChartValueAxis,
  ticks: readonly number[],
  scaleMin: number,
  scaleMax: number,
  x: number,
  y: number,
  w: number,
  h: number,
  horizontal: boolean = false
): string {
  if (!axis.majorGridlines || scaleMax === scaleMin) return ""
  const stroke = chartStrokeAttr(axis.majorGridlines.line, axisLineDefault(chart))
  if (stroke === "") return ""
  return ticksInRange(ticks, scaleMin, scaleMax)
    .map(({ ratio }) => {
      if (horizontal) return lineElement(x + ratio * w, y, x + ratio * w, y + h, stroke)
      // SVG counts y downwards, so the smallest value lies at `y + h`. With a height of 200, a
      // ratio of 0.25 is drawn at `y + 150`.
      const lineY = y + h - ratio * h
      return lineElement(x, lineY, x + w, lineY, stroke)
    })
    .join("")
}

/**
 * Gives each tick its place from 0 to 1: on a scale from 0 to 50, 25 is at 0.5. The tolerance
 * keeps an end tick that rounding has pushed slightly out. `index` still counts from the whole
 * list, so leaving ticks out doesn't shift which ones are labelled.
 */
function ticksInRange(ticks: readonly number[], scaleMin: number, scaleMax: number) {
  return ticks.flatMap((tick, index) => {
    const ratio = (tick - scaleMin) / (scaleMax - scaleMin)
    return ratio >= -TOLERANCE && ratio <= 1 + TOLERANCE ? [{ tick, index, ratio }] : []
  })
}

/**
 * The order counts: `renderRightValueAxisLabels` finds the axis by its index, 8.
 */
type LabelledAxis = readonly [
  chart: RendererChart,
  ticks: readonly number[],
  scaleMin: number,
  scaleMax: number,
  x: number,
  y: number,
  h: number,
  context: RendererContext,
  axis: ChartValueAxis
]

/** Left of the axis line, which stands at `x`. */
export function renderValueAxisLabels(...labelled: LabelledAxis): string {
  // Here the chart says whether labels are hidden; on the right the axis itself does.
  const [chart] = labelled
  return renderLabels(-1, chart.valueLabelsHidden === true, labelled)
}

export function renderRightValueAxisLabels(...labelled: LabelledAxis): string {
  return renderLabels(1, labelled[8].labelsHidden === true, labelled)
}

function renderLabels(
  side: -1 | 1,
  hidden: boolean,
  [chart, ticks, scaleMin, scaleMax, x, y, h, context, axis]: LabelledAxis
): string {
  if (scaleMax === scaleMin) return ""
  const style = chart.text?.valueAxis
  const every = valueLabelInterval(chart, ticks, Math.abs(scaleMax - scaleMin), h)
  const anchor = side < 0 ? "end" : "start"
  const attrs = `text-anchor="${anchor}" ${textAttrs(style, context)} xml:space="preserve"`
  return ticksInRange(ticks, scaleMin, scaleMax)
    .map(({ tick, index, ratio }) => {
      const tickY = y + h - ratio * h
      // The baseline goes 4 below the tick, to bring the middle of the figures near it.
      const place = { x: round(x + side * LABEL_GAP), y: round(tickY + 4), anchor }
      const text = chartText(formatAxisTick(chart, tick, axis), place, context, style)
      const isShown = index % every === 0 && !hidden
      const label = isShown ? `<text x="${place.x}" y="${place.y}" ${attrs}>${text}</text>` : ""
      // Hidden or skipped labels keep their tick marks; only "none" takes those away.
      if (axis.majorTickMark === "none") return label
      const [from, to] = side < 0 ? [x - TICK_LENGTH, x] : [x, x + TICK_LENGTH]
      return label + axisLine(chart, axis.line, from, tickY, to, tickY)
    })
    .join("")
}

/** How many steps an upright axis has room for, when a line of text is to be left below its plot. */
export function stepsWithin({ text }: RendererChart, height: number): number {
  const lineHeight = textLineHeight(text?.valueAxis)
  // A step takes one and a half lines, after two lines are set aside. A height of 300 with lines
  // of 15 gives 270 / 22.5 = 12. The result may be a fraction, and is negative below two lines.
  return (height - 2 * lineHeight) / (1.5 * lineHeight)
}

/** Each how many ticks there is room for a label. */
export function valueLabelInterval(
  chart: RendererChart,
  ticks: readonly number[],
  range: number,
  h: number
): number {
  // With a single tick the distance is the whole range. Otherwise the first two stand for all: 0
  // and 10 in a range of 50 over a height of 100 are 20 apart, so lines of 30 label each second
  // tick.
  const [first = 0, second = first + range] = ticks
  const distance = (Math.abs(second - first) / range) * h
  const interval = Math.ceil(textLineHeight(chart.text?.valueAxis) / distance)
  // A height of 0 would give Infinity, which falls back to labelling each tick.
  return Number.isFinite(interval) ? Math.max(1, interval) : 1
}

export function formatAxisTick(chart: RendererChart, tick: number, axis: ChartValueAxis): string {
  const isPercent = chart.barLayout?.grouping === "percentStacked"
  const formatCode = axis.numberFormat?.formatCode ?? ""
  const { logBase, displayUnit = 1 } = axis
  // On a logarithmic axis ticks are exponents, so 3 with base 10 reads 1000. The display unit
  // divides values but not percentages, which are shares already.
  const value = (logBase === undefined ? tick : logBase ** tick) / (isPercent ? 1 : displayUnit)
  // Without a usable format, a share of 0.25 reads 25%. Other values are cut to 11 digits, so that
  // 0.30000000000000004 reads 0.3.
  return (
    formatNumberCode(value, formatCode, chart.date1904) ??
    (isPercent ? `${round(value * 100)}%` : String(Number(value.toPrecision(11))))
  )
}

export function axisLine(
  chart: RendererChart,
  line: ChartLine | undefined,
  x1: number,
  y1: number,
  x2: number,
  y2: number
): string {
  const stroke = chartStrokeAttr(line, axisLineDefault(chart))
  return stroke === "" ? "" : lineElement(x1, y1, x2, y2, stroke)
}

/** Of axes and gridlines that say nothing themselves. */
export function axisLineDefault(_chart: RendererChart): DefaultLine {
  return AXIS_LINE
}

function lineElement(x1: number, y1: number, x2: number, y2: number, stroke: string): string {
  // `stroke` follows the quote directly, so it must bring its own leading space.
  return `<line x1="${round(x1)}" y1="${round(y1)}" x2="${round(x2)}" y2="${round(y2)}"${stroke}/>`
}
