/*
 * Decides what a legend lists and how wide each entry is, and draws the keys of lines.
 * legendEntries makes the entries, measureLegendEntry shortens their labels and adds widths, and
 * renderLegendLineKey draws a line with its marker. Whether `line` is defined decides the kind of
 * key, so an empty string there differs from undefined. The colours of single points come from
 * here too, through a cache that is kept for each series object.
 */
import type { ResolvedColor } from "../../../../office-files/index.ts"
import type { ChartSeries } from "../../../reading/charts/ChartModel.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { round } from "../../markup/round.ts"
import type { RendererChart } from "../../model/RendererChart.ts"
import { ellipsize, measureChartText, textSize } from "../texts/chartTexts.ts"
import { chartStrokeAttr, fillAttr } from "./chartStrokes.ts"
import { lineSeriesIndexes } from "./plotGroups.ts"

export interface LegendEntry {
  readonly label: string
  readonly color: ResolvedColor
  /** Stroke attributes of an entry that shows a line. */
  readonly line?: string
  readonly noMarkers?: boolean
}

export interface MeasuredLegendEntry extends LegendEntry {
  readonly width: number
}

export const LEGEND_KEY_GAP = 5
const LINE_KEY_WIDTH = 28
/** 2.25 points, as lines are when the file doesn't say. */
const LINE_WIDTH = 3

export function legendEntries(chart: RendererChart): readonly LegendEntry[] {
  const { chartType, categories, series } = chart
  if (chartType === "pie" || chartType === "doughnut" || chartType === "ofPie") {
    // The slices differ in colour by category, so the categories are listed here instead of the
    // series.
    return categories.map((label, index) => ({ label, color: getPieSliceColor(index, chart) }))
  }
  const lines = new Set(lineSeriesIndexes(chart))
  return series.map((one, index) => seriesEntry(one, index, lines.has(index)))
}

function seriesEntry(series: ChartSeries, index: number, isLine: boolean): LegendEntry {
  const { name = `Series ${index + 1}`, color, noMarkers } = series
  if (!isLine) return { label: name, color }
  const entry = { label: name, color, line: seriesLineAttr(series) }
  return noMarkers ? { ...entry, noMarkers } : entry
}

export function measureLegendEntry(
  chart: RendererChart,
  entry: LegendEntry,
  maxWidth: number,
  context: RendererContext
): MeasuredLegendEntry {
  const style = chart.text?.legend
  // The key and its gap count towards the limit: with a line key, a maxWidth of 200 leaves 200 -
  // (28 + 5) = 167 for the label. The width returned holds all three parts.
  const keyWidth = legendKeyWidth(chart, entry) + LEGEND_KEY_GAP
  const label = ellipsize(style, entry.label, maxWidth - keyWidth, context)
  return { ...entry, label, width: keyWidth + measureChartText(style, label, context) }
}

export function legendKeyWidth(chart: RendererChart, { line }: LegendEntry): number {
  // An empty `line` still gets the wide key, which keeps a series with markers alone aligned with
  // the other lines. A text size of 10 gives other keys 4.5 pixels.
  return line === undefined ? textSize(chart.text?.legend) * 0.45 : LINE_KEY_WIDTH
}

export function renderLegendLineKey(
  { line, color, noMarkers }: LegendEntry,
  ex: number,
  cy: number,
  keyWidth: number
): string {
  const y = round(cy)
  // An empty string draws no line, just the circle below.
  const stroke = line
    ? `<line x1="${round(ex)}" y1="${y}" x2="${round(ex + keyWidth)}" y2="${y}"${line}/>`
    : ""
  if (noMarkers) return stroke
  return `${stroke}<circle cx="${round(ex + keyWidth / 2)}" cy="${y}" r="3" ${fillAttr(color)}/>`
}

/** Empty for a series that shows only its markers. */
export function seriesLineAttr({ outline, color }: ChartSeries): string {
  return chartStrokeAttr(outline, { color, width: LINE_WIDTH })
}

export function getPieSliceColor(index: number, { series }: RendererChart): ResolvedColor {
  return pointColor(series[0], index) ?? { hex: "#4472C4", alpha: 1 }
}

/**
 * Spares building the map again for every point. A series must not get other point colours after
 * its first lookup, as they would go unnoticed; a new series object gets a new map.
 */
const colorsByIndex = new WeakMap<ChartSeries, ReadonlyMap<number, ResolvedColor>>()

/** Of a single bar or slice. */
export function pointColor(
  series: ChartSeries | undefined,
  index: number
): ResolvedColor | undefined {
  if (!series) return undefined
  let colors = colorsByIndex.get(series)
  if (!colors) {
    colors = new Map(series.pointColors.map(({ index, color }) => [index, color]))
    colorsByIndex.set(series, colors)
  }
  // Points without a colour of their own take that of the series.
  return colors.get(index) ?? series.color
}
