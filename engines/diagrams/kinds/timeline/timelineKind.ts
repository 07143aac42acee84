/*
 * Turns the lines of a timeline into periods with events and draws each period as a column of one
 * width. Parsing notes for each period which section was open, by index. Rendering measures the
 * section titles and period names first, since their greatest heights fix where the name boxes and
 * the horizontal line stand. Columns are then drawn from left to right, events stacked below the
 * line, and section bands last, across the columns of their periods.
 */
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import { readSourceLines } from "../../source/SourceLines.ts"
import { finishDrawing } from "../../svg/finishDrawing.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderLabel } from "../../svg/renderLabel.ts"
import { seriesGround } from "../../svg/seriesColor.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import { TextStyle } from "../../text/TextStyle.ts"
import type { DiagramKind } from "../kinds.ts"

interface Period {
  readonly name: string
  readonly events: string[]
  /**
   * Index into `sections`, or -1 for a period that comes before the first section.
   */
  readonly section: number
}

interface Timeline extends DiagramTexts {
  readonly sections: readonly string[]
  readonly periods: readonly Period[]
}

export const timelineKind: DiagramKind = {
  keyword: /^timeline(?![\w-])/,
  render: (source, options) => renderTimeline(parseTimeline(source), options)
}

const columnWidth = 150
const gap = 16
const padding = 10

function parseTimeline(source: PreparedSource): Timeline {
  const { rest, texts } = readTexts(source)
  let heading = source.title
  const sections: string[] = []
  const periods: Period[] = []
  for (const { text } of readSourceLines(rest).slice(1)) {
    const [, word, value = ""] = /^(title|section)\s+(.*)$/.exec(text) ?? []
    if (word === "title") heading = value
    else if (word === "section") sections.push(value)
    else {
      // A colon without a blank behind it belongs to the text, as in "9:30".
      const [name = "", ...events] = text.split(/\s*:\s+|^:/).map((part) => part.trim())
      // "2004 : one : two" gives the name "2004" and two events. A line that begins with a colon
      // has an empty name, so its events go to the period before it, or nowhere if there is none.
      if (name) periods.push({ name, events, section: sections.length - 1 })
      else periods.at(-1)?.events.push(...events)
    }
  }
  return { ...texts(heading), sections, periods }
}

function renderTimeline(timeline: Timeline, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  const size = fontSize * 0.8125
  const measure = (text: string, style = 0) =>
    measureLabel(text, { measurer, size, limit: columnWidth - 2 * padding, style })
  const { periods, sections } = timeline
  const names = periods.map(({ name }) => measure(name, TextStyle.bold))
  const titles = sections.map((name, section) => {
    const count = periods.filter((period) => period.section === section).length
    // Three periods give 3 * 166 - 16 = 482, as no gap follows the last column. A section without
    // periods counts as one column, so that the limit stays positive.
    const width = Math.max(1, count) * (columnWidth + gap) - gap
    return measureLabel(name, { measurer, size, limit: width - 2 * padding })
  })
  const band = titles.reduce((most, { height }) => Math.max(most, height + 12), 0)
  const nameHeight = names.reduce((most, { height }) => Math.max(most, height + 16), 0)
  const nameTop = band > 0 ? band + 8 : 0
  const lineY = nameTop + nameHeight + 16
  let body = ""
  let bottom = lineY + 16
  for (const [index, { events, section }] of periods.entries()) {
    const left = index * (columnWidth + gap)
    const middle = left + columnWidth / 2
    // Periods of one section share its color, and those before the first section take that of
    // index 0. Without sections each period goes by its own index.
    const color = seriesGround(sections.length > 0 ? Math.max(section, 0) : index)
    const box = `x="${n(left)}" width="${columnWidth}"`
    body +=
      `<rect ${box} y="${n(nameTop)}" height="${n(nameHeight)}" rx="4" fill="${color}"/>` +
      renderLabel(names[index]!, middle, nameTop + nameHeight / 2, ' fill="var(--_g)"')
    let y = lineY + 24
    let cards = ""
    for (const event of events) {
      const label = measure(event)
      const height = label.height + 14
      cards +=
        `<rect ${box} y="${n(y)}" height="${n(height)}" rx="4" fill="var(--_n)" stroke="var(--_b)"/>` +
        renderLabel(label, middle, y + height / 2)
      y += height + 8
    }
    // `y` stands 8 below the last card, the space for a next one. Without events it is still
    // `lineY + 24`, which gives the starting value of `bottom` again.
    bottom = Math.max(bottom, y - 8)
    // The dashed line ends 8 above the lower edge of the last card, and the cards are painted
    // after it.
    const last = events.length > 0 ? y - 16 : lineY
    body +=
      `<path d="M${n(middle)} ${n(nameTop + nameHeight)}V${n(last)}" stroke="var(--_b)" stroke-dasharray="3 3"/>` +
      `<circle cx="${n(middle)}" cy="${n(lineY)}" r="4.5" fill="${color}" stroke="var(--_g)" stroke-width="1.5"/>${cards}`
  }
  for (const [section, title] of titles.entries()) {
    // Section indices only grow while parsing, so these columns are neighbors, and the first one
    // and their number give the whole band.
    const columns = [...periods.keys()].filter((index) => periods[index]!.section === section)
    if (columns.length === 0) continue
    const left = columns[0]! * (columnWidth + gap)
    const width = columns.length * (columnWidth + gap) - gap
    body +=
      `<rect x="${n(left)}" y="0" width="${n(width)}" height="${n(band)}" rx="4" fill="var(--_a)"/>` +
      renderLabel(title, left + width / 2, band / 2)
  }
  // Without periods the sum would be -16, hence the least width of one column.
  const width = Math.max(columnWidth, periods.length * (columnWidth + gap) - gap)
  const line = `<path d="M0 ${n(lineY)}H${n(width)}" stroke="var(--_l)" stroke-width="1.5"/>`
  return finishDrawing(
    { kind: "timeline", content: line + body, width, height: bottom },
    timeline,
    options
  )
}
