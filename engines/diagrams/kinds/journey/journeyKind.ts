/*
 * Turns the lines of a journey into steps with a score, people and a section, then draws one
 * column for each step. Parsing checks and rounds the scores, and the drawing relies on that to
 * choose a face. Sections and people are tied to steps by index: a section number finds the band
 * above the columns, and a person's place in the list of distinct names gives the colour in both
 * legend and dots. Heights add up from the top: bands, name boxes, then the mood curve.
 */
import { limits, tooMany } from "../../limits.ts"
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readNumber } from "../../source/readNumber.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import { errorAt, readSourceLines } from "../../source/SourceLines.ts"
import { finishDrawing } from "../../svg/finishDrawing.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderLabel, renderLeftAlignedLabel } from "../../svg/renderLabel.ts"
import { seriesColor } from "../../svg/seriesColor.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import { TextStyle } from "../../text/TextStyle.ts"
import type { DiagramKind } from "../kinds.ts"

interface Step {
  readonly name: string
  /** From 1 for bad to 5 for good. */
  readonly score: number
  readonly people: readonly string[]
  /**
   * Index into the sections, or -1 for a step that comes before the first of them.
   */
  readonly section: number
}

interface Journey extends DiagramTexts {
  readonly sections: readonly string[]
  readonly steps: readonly Step[]
}

export const journeyKind: DiagramKind = {
  keyword: /^journey(?![\w-])/,
  render: (source, options) => renderJourney(parseJourney(source), options)
}

const columnWidth = 130
const gap = 12
const moodStep = 26
/**
 * From frown to smile, drawn around the middle of the face. The index is the score less 1, so
 * there must be one for each whole score from 1 to 5.
 */
const mouths = [
  "M-5 5Q0-1 5 5",
  "M-5 4.5Q0 1 5 4.5",
  "M-5 3.5H5",
  "M-5 2.5Q0 6 5 2.5",
  "M-5 2Q0 8 5 2"
]

function parseJourney(source: PreparedSource): Journey {
  const { rest, texts } = readTexts(source)
  let heading = source.title
  const sections: string[] = []
  const steps: Step[] = []
  let peopleCount = 0
  for (const line of readSourceLines(rest).slice(1)) {
    const [, word, value = ""] = /^(title|section)\s+(.*)$/.exec(line.text) ?? []
    if (word === "title") heading = value
    else if (word === "section") sections.push(value)
    else {
      // The name ends at the first colon that a number follows, so Make: tea: 5: Me is a step
      // named "Make: tea" with score 5.
      const [, name, score, people = ""] =
        /^(.*?)\s*:\s*(-?[\d.]+)\s*(?::\s*(.*))?$/.exec(line.text) ?? []
      const value = readNumber(score ?? "")
      if (!name || value === undefined) {
        throw errorAt(line, "A step is written as name: score: people.")
      }
      // The range is checked before rounding: 0.8 is refused although it would round to 1, while
      // 4.5 passes and becomes 5.
      if (value < 1 || value > 5) throw errorAt(line, "A score lies between 1 and 5.")
      // An empty array vanishes in flatMap, so doubled or trailing commas give no nameless person.
      const present = people.split(",").flatMap((person) => person.trim() || [])
      peopleCount += present.length
      if (peopleCount > limits.items) throw errorAt(line, tooMany)
      steps.push({
        name,
        score: Math.round(value),
        people: present,
        section: sections.length - 1
      })
    }
  }
  return { ...texts(heading), sections, steps }
}

function renderJourney(journey: Journey, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  const measure = (text: string, limit = columnWidth - 16, style = 0) =>
    measureLabel(text, { measurer, size: fontSize * 0.8125, limit, style })
  const { steps, sections } = journey
  // A set keeps the order of first appearance, so the colours follow the source.
  const people = [...new Set(steps.flatMap((step) => step.people))]
  const legend = people.map((person) => measure(person, 140))
  const left = legend.reduce((most, { width }) => Math.max(most, width + 44), 0)
  const labels = steps.map(({ name }) => measure(name))
  const nameHeight = labels.reduce((most, { height }) => Math.max(most, height + 18), 0)
  // A title may be as wide as the columns of its section: two steps give 2 * 142 - 12 = 272. An
  // empty section counts as one column to keep the width positive.
  const titles = sections.map((name, section) => {
    const count = steps.filter((step) => step.section === section).length
    const width = Math.max(1, count) * (columnWidth + gap) - gap
    return measure(name, width - 12, TextStyle.bold)
  })
  const band = titles.reduce((most, { height }) => Math.max(most, height + 10), 0)
  const nameTop = band > 0 ? band + 6 : 0
  const moodTop = nameTop + nameHeight + 28
  const bottom = moodTop + 4 * moodStep + 16
  const xOf = (index: number) => left + index * (columnWidth + gap)
  // A higher score stands higher: 5 lies at moodTop, 3 lies 52 below it and 1 lies 104 below.
  const moodOf = (score: number) => moodTop + (5 - score) * moodStep

  let body = ""
  for (const [index, label] of legend.entries()) {
    const y = nameTop + 14 + index * 24
    body +=
      `<circle cx="8" cy="${n(y)}" r="6" fill="${seriesColor(index)}"/>` +
      renderLeftAlignedLabel(label, 20, y - label.height / 2)
  }
  for (const [section, title] of titles.entries()) {
    // The section number never falls from one step to the next, so these columns are neighbours
    // and one band can span them.
    const columns = [...steps.keys()].filter((index) => steps[index]!.section === section)
    if (columns.length === 0) continue
    const width = columns.length * (columnWidth + gap) - gap
    const x = xOf(columns[0]!)
    body +=
      `<rect x="${n(x)}" y="0" width="${n(width)}" height="${n(band)}" rx="4" fill="var(--_a)"/>` +
      renderLabel(title, x + width / 2, band / 2)
  }
  const line = steps.map(
    ({ score }, index) => `${n(xOf(index) + columnWidth / 2)} ${n(moodOf(score))}`
  )
  // A single point makes no line.
  if (line.length > 1) {
    body += `<path d="M${line.join("L")}" fill="none" stroke="var(--_b)" stroke-width="2"/>`
  }
  // Faces come after the curve in the SVG and so cover it where they meet.
  for (const [index, { score, people: present }] of steps.entries()) {
    const x = xOf(index)
    const middle = x + columnWidth / 2
    // The dots are centred on the lower edge of the name box: two people stand at -7 and 7, three
    // at -14, 0 and 14.
    const dots = present.map((person, at) => {
      const dotX = middle + (at - (present.length - 1) / 2) * 14
      const look = `fill="${seriesColor(people.indexOf(person))}" stroke="var(--_g)"`
      return `<circle cx="${n(dotX)}" cy="${n(nameTop + nameHeight)}" r="6" ${look}/>`
    })
    const place = `translate(${n(middle)} ${n(moodOf(score))})`
    const face = `<circle r="11" fill="var(--_g)" stroke="var(--_l)" stroke-width="1.25"/>`
    const eyes =
      '<path d="M-4-3h.01M4-3h.01" stroke="var(--_l)" stroke-width="2.5" stroke-linecap="round"/>'
    const mouth = `<path d="${mouths[score - 1]}" fill="none" stroke="var(--_l)" stroke-width="1.25"/>`
    body +=
      `<rect x="${n(x)}" y="${n(nameTop)}" width="${columnWidth}" height="${n(nameHeight)}" rx="4"` +
      ` fill="var(--_n)" stroke="var(--_b)"/>` +
      renderLabel(labels[index]!, middle, nameTop + nameHeight / 2 - 2) +
      `${dots.join("")}<g transform="${place}">${face}${eyes}${mouth}</g>`
  }
  // Without steps the sum would fall below one column, or even below 0.
  const width = Math.max(columnWidth, xOf(steps.length) - gap)
  return finishDrawing({ kind: "journey", content: body, width, height: bottom }, journey, options)
}
