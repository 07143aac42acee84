/*
 * Draws a grid with a row for each series and a column for each category, and fills each cell by
 * where its value lies between the lowest and highest of the whole chart. Category labels are laid
 * out before the plot is placed, because their height is taken from its room.
 */
import { round } from "../../markup/round.ts"
import { layoutCategoryLabels, renderCategoryLabels } from "../axes/categoryLabels.ts"
import { LABEL_GAP } from "../axes/valueAxis.ts"
import { clampedRatio } from "../axes/valueScale.ts"
import { widestLine } from "../frame/axisTitles.ts"
import { heatmapColor } from "../series/heatmapColor.ts"
import { renderTextLines } from "../texts/chartTextLines.ts"
import { textAttrs, textLineHeight } from "../texts/chartTexts.ts"
import { placePlot } from "./placePlot.ts"
import type { PlotInput } from "./Plot.ts"

/** A surface from above: a cell for each value, coloured by its height. */
export function drawSurfacePlot(input: PlotInput): string {
  const { chart, room, frame, context } = input
  const { series, categories, text } = chart
  const values = series.flatMap(({ values }) => values.filter((value) => value !== null))
  // Without values these stay infinite, but then no cell gets as far as using them.
  const min = values.reduce((a, b) => Math.min(a, b), Infinity)
  const max = values.reduce((a, b) => Math.max(a, b), -Infinity)
  const names = series.map(({ name }, index) => name ?? `Series ${index + 1}`)
  const style = text?.categoryAxis
  // Long names get at most a third of the room.
  const left = Math.min(room.w / 3, widestLine(names, style, context) + 2 * LABEL_GAP)
  const band = (room.w - left) / Math.max(1, categories.length)
  const labels = layoutCategoryLabels(chart, band, frame, context)
  const rect = placePlot(input, {
    x: room.x + left,
    y: room.y,
    w: room.w - left,
    h: room.h - labels.height
  })
  // Computed anew from `rect`, which may differ from the room that `band` was based on.
  const w = rect.w / Math.max(1, categories.length)
  const h = rect.h / Math.max(1, series.length)
  const size = `width="${round(w)}" height="${round(h)}"`
  const attrs = `text-anchor="end" ${textAttrs(style, context)}`
  const rows = series.map((one, row) => {
    // Rows go upwards, the first series at the bottom: in a plot 200 high with 4 series, row 0
    // starts 150 below the top.
    const y = rect.y + rect.h - (row + 1) * h
    const cells = one.values.map((value, column) => {
      if (value === null) return ""
      const fill = heatmapColor(clampedRatio(value, min, max))
      return `<rect x="${round(rect.x + column * w)}" y="${round(y)}" ${size} fill="${fill}"/>`
    })
    // A baseline lies under the letters, so it goes a little below the middle of the row.
    const baseline = y + h / 2 + textLineHeight(style) * 0.3
    const name = renderTextLines([names[row]!], rect.x - LABEL_GAP, baseline, style, attrs, context)
    return cells.join("") + name
  })
  const centers = categories.map((_, column) => rect.x + (column + 0.5) * w)
  return (
    rows.join("") + renderCategoryLabels(chart, labels, centers, rect.y + rect.h, w, frame, context)
  )
}
