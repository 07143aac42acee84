/*
 * Turns the source of a quadrant chart into an SVG drawing. The parser sorts the lines into title,
 * axis ends, quadrant names, classes and points, with point positions kept as shares from 0 to 1.
 * The renderer scales those to a square of 460. It draws the four fields and their names first and
 * notes the names and middle lines as obstacles, so that the point labels can be placed around
 * them. Points, dots, labels and places share one index.
 */
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readNumber } from "../../source/readNumber.ts"
import { readShapeStyle } from "../../source/readShapeStyle.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import { errorAt, readSourceLines } from "../../source/SourceLines.ts"
import { finishDrawing } from "../../svg/finishDrawing.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderLabel } from "../../svg/renderLabel.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import { TextStyle } from "../../text/TextStyle.ts"
import type { DiagramKind } from "../kinds.ts"
import { placePointLabels, type Area } from "./placePointLabels.ts"

interface QuadrantPoint {
  readonly label: string
  /** From 0 to 1. */
  readonly x: number
  readonly y: number
  readonly radius: number
  readonly style: string
}

interface Quadrant extends DiagramTexts {
  readonly xAxis: readonly string[]
  readonly yAxis: readonly string[]
  /** Top right, top left, bottom left, bottom right. */
  readonly names: readonly string[]
  readonly points: readonly QuadrantPoint[]
}

export const quadrantKind: DiagramKind = {
  keyword: /^quadrantChart(?![\w-])/,
  render: (source, options) => renderQuadrant(parseQuadrant(source), options)
}

const size = 460
/**
 * The minus sign is accepted so that a point at -0.2 gets the error about the range and not the
 * one about the form of the line.
 */
const number = String.raw`(-?(?:\d+(?:\.\d*)?|\.\d+))`
/**
 * In `Cost:::hot: [0.3, .6] radius: 12` the groups are Cost, hot, 0.3, .6 and the style text at
 * the end.
 */
const pointPattern = new RegExp(
  `^(.+?)(?::::([\\w-]+))?\\s*:\\s*\\[\\s*${number}\\s*,\\s*${number}\\s*\\]\\s*(.*)$`
)
/**
 * Quotes go only as a pair around the whole text; a single one stays.
 */
const unquote = (text: string): string => text.trim().replace(/^"(.*)"$/, "$1")

function parseQuadrant(source: PreparedSource): Quadrant {
  const { rest, texts } = readTexts(source)
  let heading = source.title
  let [xAxis, yAxis]: (readonly string[])[] = [[], []]
  // quadrant-1 fills index 0 and quadrant-4 index 3; a name left out stays empty.
  const names: string[] = ["", "", "", ""]
  const classes = new Map<string, string>()
  const points: QuadrantPoint[] = []
  for (const line of readSourceLines(rest).slice(1)) {
    const [, word = "", value = ""] =
      /^(title|[xy]-axis|quadrant-[1-4]|classDef)\s+(.*)$/.exec(line.text) ?? []
    // A line led by a keyword and a blank is not tried as a point, while `title: [0.1, 0.2]` is
    // one, as no blank follows the word.
    const point = word ? null : pointPattern.exec(line.text)
    if (word === "title") heading = unquote(value)
    else if (word === "classDef") classes.set(/^\S+/.exec(value)![0], value.replace(/^\S+\s*/, ""))
    else if (word.endsWith("axis")) {
      // `Low --> High` gives two ends. A text without an arrow gives one, which is later centred
      // along the axis.
      const ends = value.split("-->").map(unquote)
      if (word.startsWith("x")) xAxis = ends
      else yAxis = ends
    } else if (word) names[Number(word.at(-1)) - 1] = unquote(value)
    else if (point) {
      const [, label = "", name = "", , , own = ""] = point
      const [x = 0, y = 0] = point.slice(3, 5).map(Number)
      if (Math.min(x, y) < 0 || Math.max(x, y) > 1) {
        throw errorAt(line, "Both numbers of a point lie between 0 and 1: 30 % is 0.3.")
      }
      // The style of the class and the point's own become one text. An SVG circle is painted by
      // its fill, hence the new name for the colour.
      const style = `${classes.get(name) ?? ""},${own}`.replaceAll("color:", "fill:")
      // Falls back to 5, and the point below takes no more than 40.
      const radius = readNumber(/radius:\s*([\d.]+)/.exec(style)?.[1] ?? "") ?? 5
      points.push({
        label: unquote(label),
        x,
        y,
        radius: Math.min(radius, 40),
        style
      })
    } else throw errorAt(line, "A point is written as name: [0.3, 0.6].")
  }
  return {
    ...texts(heading),
    xAxis: xAxis!,
    yAxis: yAxis!,
    names,
    points
  }
}

function renderQuadrant(chart: Quadrant, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  const measure = (text: string, factor = 0.8125, limit = size / 2 - 24, style = 0) =>
    measureLabel(text, { measurer, size: fontSize * factor, limit, style })
  const half = size / 2
  const left = chart.yAxis.length > 0 ? 26 : 0
  let body = ""
  // The two middle lines have no thickness, yet a label lying across one still counts as meeting
  // it, since its edges fall on both sides.
  const obstacles: Area[] = [
    { left: left + half, right: left + half, top: 0, bottom: size },
    { left, right: left + size, top: half, bottom: half }
  ]
  // In the order of `names`, so one index serves both. The even indexes lie on one diagonal and
  // share a fill.
  const corners = [
    [half, 0],
    [0, 0],
    [0, half],
    [half, half]
  ] as const
  for (const [index, [x, y]] of corners.entries()) {
    const fill = index % 2 === 0 ? "var(--_n)" : "var(--_a)"
    body += `<rect x="${n(left + x)}" y="${n(y)}" width="${half}" height="${half}" fill="${fill}"/>`
    const name = measure(chart.names[index]!, 0.875, undefined, TextStyle.bold)
    // With points in it, the name stands at the top.
    const isFree = chart.points.length === 0
    const nameY = isFree ? y + half / 2 : y + 10 + name.height / 2
    const nameX = left + x + half / 2
    body += renderLabel(name, nameX, nameY, ' fill="var(--_m)"')
    obstacles.push({
      left: nameX - name.width / 2,
      right: nameX + name.width / 2,
      top: nameY - name.height / 2,
      bottom: nameY + name.height / 2
    })
  }
  body += `<path d="M${left} ${half}h${size}M${left + half} 0v${size}" stroke="var(--_b)"/>`
  body += `<rect x="${left}" y="0" width="${size}" height="${size}" fill="none" stroke="var(--_b)"/>`

  const labels = chart.points.map(({ label }) => measure(label, 0.75, 160))
  // The y axis is turned over, as SVG counts downwards: a point at [0.3, 0.6] lands 138 from the
  // left edge of the square and 184 from its top.
  const dots = chart.points.map(({ x, y, radius }) => ({
    x: left + x * size,
    y: (1 - y) * size,
    radius
  }))
  const area = { left, right: left + size, top: 0, bottom: size }
  const places = placePointLabels(dots, labels, area, obstacles)
  for (const [index, { x, y, radius }] of dots.entries()) {
    const style = readShapeStyle(chart.points[index]!.style).shape
    const { x: textX, y: textY } = places[index]!
    body +=
      `<circle cx="${n(x)}" cy="${n(y)}" r="${n(radius)}" fill="var(--_1)"${style}/>` +
      renderLabel(labels[index]!, textX, textY)
  }
  const axisY = size + 16
  const look = ' fill="var(--_m)"'
  for (const [index, text] of chart.xAxis.entries()) {
    // Two ends stand in the middle of their halves, at 115 and 345; a single text stands at 230.
    const x = chart.xAxis.length === 1 ? half : half / 2 + index * half
    body += renderLabel(measure(text), left + x, axisY, look)
  }
  for (const [index, text] of chart.yAxis.entries()) {
    // Counted from the bottom up, so the first end is at 345 and the second at 115.
    const y = chart.yAxis.length === 1 ? half : size - half / 2 - index * half
    body += `<g transform="translate(10 ${n(y)}) rotate(-90)">${renderLabel(measure(text), 0, 0, look)}</g>`
  }
  // The 28 is room for the texts centred at `axisY`, 16 below the square.
  const height = size + (chart.xAxis.length > 0 ? 28 : 0)
  return finishDrawing(
    { kind: "quadrant", content: body, width: left + size, height },
    chart,
    options
  )
}
