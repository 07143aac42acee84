/*
 * Fits the names of categories below a plot and draws them. `layoutCategoryLabels` comes first and
 * settles the angle, the interval and the height to keep free; its result goes to
 * `renderCategoryLabels`. Both need the same band width, or the lines would wrap differently from
 * what was measured. Labels lie and wrap where they can, and turn where they can't.
 */
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { round } from "../../markup/round.ts"
import type { RendererChart } from "../../model/RendererChart.ts"
import { widestLine } from "../frame/axisTitles.ts"
import type { FrameSize } from "../frame/PlotRect.ts"
import { fitTurnedLabel, renderTextLines, wrapChartText } from "../texts/chartTextLines.ts"
import { ellipsize, textAttrs, textLineHeight, textSize } from "../texts/chartTexts.ts"

/** How the labels below a plot fit into their bands. */
export interface CategoryLabelLayout {
  /** In degrees; 0 for labels that lie. */
  readonly angle: number
  /** Each how many categories have a label. */
  readonly every: number
  /** In pixels, gap included. */
  readonly height: number
}

const GAP = 7
const MOST_LINES = 4
/** Of the chart's height. */
const LARGEST_SHARE = 0.4

export function layoutCategoryLabels(
  chart: RendererChart,
  band: number,
  frame: FrameSize,
  context: RendererContext
): CategoryLabelLayout {
  const { categories, categoryAxis, text } = chart
  if (categoryAxis?.hidden || categoryAxis?.labelsHidden) return { angle: 0, every: 1, height: 0 }
  const style = text?.categoryAxis
  const lineHeight = textLineHeight(style)
  const own = categoryAxis?.labelRotation
  // Labels are thinned until a line's height fits between them, even against the file's interval.
  // With lines of 20 and bands of 8, each third category has a label, and its room is 24.
  const every = Math.max(
    1,
    Math.ceil(categoryAxis?.labelInterval ?? 1),
    Math.ceil(lineHeight / band)
  )
  const room = band * every
  const shown = categories.filter((_, index) => index % every === 0)
  // `!own` holds for no rotation and for 0, so only a file that asks for a turn skips the
  // wrapping.
  if (lineHeight <= band * (categoryAxis?.labelInterval ?? 1) && !own) {
    const lines = shown.map((label) => wrapChartText(label, room, style, context))
    const most = lines.reduce((most, { length }) => Math.max(most, length), 1)
    const fits = most <= MOST_LINES && lines.every((all) => widestLine(all, style, context) <= room)
    // A file that asks for 0 keeps its labels lying even when they don't fit; the drawing then
    // cuts them.
    if (fits || own === 0) {
      return { angle: 0, every, height: Math.min(most, MOST_LINES) * lineHeight + GAP }
    }
  }
  const widest = widestLine(shown, style, context)
  if (own === 0) {
    // Bands too narrow for wrapping: one line each, with enough categories skipped for the widest
    // label. One of 100 over bands of 8 gives each 13th.
    return { angle: 0, every: Math.max(1, Math.ceil(widest / band)), height: lineHeight + GAP }
  }
  const angle = own ?? (lineHeight <= band ? -45 : -90)
  const radians = (Math.abs(angle) * Math.PI) / 180
  // Height of the turned label: its length and its letters, each by its share upright. A width of
  // 100 and a size of 12 at 45 degrees need 70.7 + 8.5 = 79.2. In a frame 150 high that is capped
  // at 60, before the gap.
  const needed = widest * Math.sin(radians) + textSize(style) * Math.cos(radians)
  return { angle, every, height: Math.min(needed, frame.h * LARGEST_SHARE) + GAP }
}

/** `centers` are the middles of the bands. */
export function renderCategoryLabels(
  chart: RendererChart,
  { angle, every, height }: CategoryLabelLayout,
  centers: readonly number[],
  top: number,
  band: number,
  frame: FrameSize,
  context: RendererContext
): string {
  if (height === 0) return ""
  const style = chart.text?.categoryAxis
  const attrs = textAttrs(style, context)
  const size = textSize(style)
  const start = top + GAP
  return chart.categories
    .map((category, index) => {
      const x = centers[index]
      // Skipped labels give empty text instead of being filtered out, so `index` still fits
      // `centers`, which may be shorter.
      if (index % every !== 0 || category === "" || x === undefined) return ""
      if (angle === 0) {
        // No more lines than the layout left height for; those too wide are shortened.
        const lines = wrapChartText(category, band * every, style, context)
          .slice(0, MOST_LINES)
          .map((line) => ellipsize(style, line, band * every, context))
        const middle = `text-anchor="middle" ${attrs}`
        return renderTextLines(lines, x, start + size * 0.85, style, middle, context)
      }
      const label = fitTurnedLabel(category, angle, x, start, frame, style, context)
      // A label turned to the left ends at its band's middle, one turned to the right begins
      // there. The more upright it stands, the more its baseline moves sideways, to centre the
      // letters: at -90 by 0.35 of the size, with no shift down.
      const sine = Math.abs(Math.sin((angle * Math.PI) / 180))
      const px = x + (angle < 0 ? 1 : -1) * size * 0.35 * sine
      const py = start + size * 0.7 * (1 - sine)
      const turn = `rotate(${round(angle)}, ${round(px)}, ${round(py)})`
      const anchor = `text-anchor="${angle < 0 ? "end" : "start"}"`
      const text = renderTextLines([label], px, py, style, `${anchor} ${attrs}`, context)
      return `<g transform="${turn}">${text}</g>`
    })
    .join("")
}
