/*
 * Lays out a legend and later draws it, in two steps, because its size must be known before its
 * place. layoutLegend measures the entries, breaks them into rows and returns a LegendBox.
 * renderLegend takes that box with the place found for it, lets the layout of the file override
 * the place and size, and draws background, keys and texts. Both use the text size as the gap
 * between entries, and must go on agreeing on it for rows to be centred.
 */
import type { ChartLegend } from "../../../reading/charts/ChartModel.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { round } from "../../markup/round.ts"
import type { RendererChart } from "../../model/RendererChart.ts"
import { renderTextLines } from "../texts/chartTextLines.ts"
import { textAttrs, textLineHeight, textSize } from "../texts/chartTexts.ts"
import { fillAttr, renderAreaStyleRect } from "./chartStrokes.ts"
import {
  LEGEND_KEY_GAP,
  legendEntries,
  legendKeyWidth,
  type MeasuredLegendEntry,
  measureLegendEntry,
  renderLegendLineKey
} from "./legend.ts"
import { place } from "./manualPlotArea.ts"
import type { FrameSize, PlotRect } from "./PlotRect.ts"

/** A legend whose place is still open. */
export interface LegendBox {
  /** Entries beside each other. */
  readonly rows: readonly (readonly MeasuredLegendEntry[])[]
  readonly w: number
  readonly h: number
}

/** Of the chart's width or height: what a legend may take from the plot, and how long it may be. */
const LARGEST_SHARE = 0.4
const WHOLE_SHARE = 0.95
const MOST_ENTRIES = 500
/** Between the entries and the border, in pixels. */
const PADDING = 4

export function layoutLegend(
  chart: RendererChart,
  legend: ChartLegend,
  frame: FrameSize,
  context: RendererContext
): LegendBox | undefined {
  // A surface has its colours from its values, and its series have their names beside them.
  if (chart.chartType === "surface") return undefined
  const hidden = new Set(legend.hiddenEntries)
  // The hidden indexes count from the first entry of the chart, so nothing may be removed or
  // reordered before this filter. Cutting off the end does no harm.
  const entries = legendEntries(chart)
    .slice(0, MOST_ENTRIES)
    .filter((_, index) => !hidden.has(index))
  if (entries.length === 0) return undefined
  const isColumn = legend.position !== "t" && legend.position !== "b"
  const widest = frame.w * (isColumn ? LARGEST_SHARE : WHOLE_SHARE)
  // Its author's box may be a little narrow for our fonts: it breaks rows, but shortens no entry.
  const rowRoom = legend.layout?.w === undefined ? widest : legend.layout.w * frame.w
  const style = chart.text?.legend
  const lineHeight = textLineHeight(style)
  const gap = textSize(style)
  const measured = entries.map((entry) => measureLegendEntry(chart, entry, widest, context))
  const ordered = isColumn && growsUpwards(chart) ? measured.toReversed() : measured
  const rows: MeasuredLegendEntry[][] = []
  let width = Infinity
  for (const entry of ordered) {
    const row = rows.at(-1)
    // With a room of 250 and a gap of 10, entries of 100, 100 and 100 break after the second: 210
    // fits, 320 doesn't. An entry wider than the room still gets a row of its own.
    if (row && !isColumn && width + gap + entry.width <= rowRoom) {
      row.push(entry)
      width += gap + entry.width
    } else {
      rows.push([entry])
      width = entry.width
    }
  }
  // At least one row stays, however low the chart is. A column in a frame 300 high with lines of
  // 20 holds floor(285 / 20) = 14 rows; what comes after them is dropped.
  const most = Math.max(
    1,
    Math.floor((frame.h * (isColumn ? WHOLE_SHARE : LARGEST_SHARE)) / lineHeight)
  )
  const shown = rows.slice(0, most)
  const w = shown.reduce((most, row) => Math.max(most, rowWidth(row, gap)), 0)
  return { rows: shown, w, h: shown.length * lineHeight * (isColumn ? 1.15 : 1) }
}

/** Whether the first series lies below the others: entries below each other stand as the bars do. */
function growsUpwards({ chartType, barLayout, categoryAxis }: RendererChart): boolean {
  if (chartType !== "bar") return false
  // Without a grouping, bars stand side by side. Lying ones then begin at the bottom unless the
  // axis is reversed, while upright ones pile up just when they are stacked.
  const isStacked = barLayout?.grouping !== undefined
  return barLayout?.direction === "bar" ? !isStacked && !categoryAxis?.reversed : isStacked
}

function rowWidth(row: readonly MeasuredLegendEntry[], gap: number): number {
  // Starting at minus one gap leaves gaps between the entries only: 50 and 70 with a gap of 10
  // make 130.
  return row.reduce((sum, { width }) => sum + width + gap, -gap)
}

export function renderLegend(
  chart: RendererChart,
  { layout, area }: ChartLegend,
  box: LegendBox,
  auto: PlotRect,
  frame: FrameSize,
  context: RendererContext
): string {
  const x = place(layout?.x, layout?.xMode ?? "factor", auto.x, frame.w)
  const y = place(layout?.y, layout?.yMode ?? "factor", auto.y, frame.h)
  const w = layout?.w === undefined ? auto.w : layout.w * frame.w
  const h = layout?.h === undefined ? auto.h : layout.h * frame.h
  const style = chart.text?.legend
  const size = textSize(style)
  const attrs = textAttrs(style, context)
  // The rows share the whole height, so a taller box from the file spreads them. layoutLegend
  // returns no box without rows, so this doesn't divide by zero.
  const rowHeight = h / box.rows.length
  const isColumn = box.rows.every(({ length }) => length === 1) && box.rows.length > 1
  const padding = layout?.w === undefined ? PADDING : 0
  const ground = area
    ? renderAreaStyleRect(area, x - padding, y - padding, w + 2 * padding, h + 2 * padding)
    : ""
  const rows = box.rows.map((row, index) => {
    const cy = y + (index + 0.5) * rowHeight
    // A column is centred as one block, so that its keys stand below each other, and begins at x
    // when it is too wide. Otherwise each row is centred by its own width.
    let ex = isColumn ? x + Math.max(0, (w - box.w) / 2) : x + (w - rowWidth(row, size)) / 2
    return row
      .map((entry) => {
        const keyWidth = legendKeyWidth(chart, entry)
        // The square is as high as wide, and its middle lies on the middle of the row.
        const key =
          entry.line === undefined
            ? `<rect x="${round(ex)}" y="${round(cy - keyWidth / 2)}" width="${round(keyWidth)}" height="${round(keyWidth)}" ${fillAttr(entry.color)}/>`
            : renderLegendLineKey(entry, ex, cy, keyWidth)
        const textX = ex + keyWidth + LEGEND_KEY_GAP
        const text = renderTextLines([entry.label], textX, cy + size * 0.35, style, attrs, context)
        // The width of an entry already holds its key and the gap after it.
        ex += entry.width + size
        return key + text
      })
      .join("")
  })
  return ground + rows.join("")
}
