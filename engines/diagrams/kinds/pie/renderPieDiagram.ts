/*
 * Draws a parsed pie as one SVG with an optional heading above, the circle on the left and a
 * legend on the right. The heading and the legend are measured first, since the width, the height
 * and the centre follow from their sizes. Slices are then laid clockwise by their running share of
 * the total, and the legend takes its colours by the same index as the slices.
 */
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { buildSvgDocument } from "../../svg/buildSvgDocument.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderLabel, renderLeftAlignedLabel } from "../../svg/renderLabel.ts"
import { seriesGround } from "../../svg/seriesColor.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import { writeNumber } from "../../text/writeNumber.ts"
import type { PieDiagram } from "./parsePie.ts"

const radius = 140
const legendGap = 32
const legendWidth = 320
const swatch = 12
/** Below this share of the whole, a slice has no room for its number. */
const smallestLabelled = 0.04

export function renderPieDiagram(diagram: PieDiagram, options: DrawingOptions): RenderResult {
  const { fontSize, padding, measurer } = options
  const { slices, showsData } = diagram
  const size = fontSize * 0.875
  const heading = measureLabel(diagram.heading ?? "", { measurer, size: fontSize, limit: 480 })
  const labels = slices.map(({ label, value }) =>
    measureLabel(showsData ? `${label} [${writeNumber(value)}]` : label, {
      measurer,
      size,
      limit: legendWidth
    })
  )
  const rowGap = 6
  // Starting at -rowGap leaves gaps only between the rows: two labels 20 high give -6 + 26 + 26 =
  // 46.
  const legendHeight = labels.reduce((sum, { height }) => sum + height + rowGap, -rowGap)
  const legendTextWidth = labels.reduce((widest, { width }) => Math.max(widest, width), 0)
  const legendSpace = slices.length > 0 ? legendGap + swatch + 8 + legendTextWidth : 0
  const plotHeight = Math.max(2 * radius, legendHeight)
  const top = padding + (heading.height > 0 ? heading.height + 16 : 0)
  const width = Math.ceil(Math.max(2 * radius + legendSpace, heading.width) + 2 * padding)
  const height = Math.ceil(top + plotHeight + padding)
  // Without a wide heading this is about padding + radius. A wider one spreads the spare room
  // evenly on both sides of pie and legend.
  const centreX = (width - legendSpace) / 2
  const centreY = top + plotHeight / 2

  const headingAttributes = ' class="tavrin-title" font-weight="var(--_tw)"'
  let body = renderLabel(heading, width / 2, padding + heading.height / 2, headingAttributes)
  const total = slices.reduce((sum, { value }) => sum + value, 0)
  let before = 0
  const numbers: string[] = []
  for (const [index, { value }] of slices.entries()) {
    // Named below all the same.
    if (value === 0) continue
    // The total is above 0 here, as the parser lets no negative value through and zeros are
    // skipped.
    const share = value / total
    body += renderSlice(centreX, centreY, before, share, seriesGround(index))
    if (share >= smallestLabelled) {
      // The middle of the slice: from 0.25 on with a share of 0.5 it is half a turn, so the number
      // stands straight below the centre.
      const angle = (before + share / 2) * 2 * Math.PI
      const distance = radius * diagram.textPosition
      const text = measureLabel(`${Math.round(share * 100)}%`, { measurer, size })
      const x = centreX + distance * Math.sin(angle)
      const y = centreY - distance * Math.cos(angle)
      // Kept back until all slices are drawn, or the next slice could cover a number that reaches
      // over the edge.
      numbers.push(renderLabel(text, x, y, ' fill="var(--_g)" font-weight="640"'))
    }
    before += share
  }
  body += numbers.join("")
  let y = centreY - legendHeight / 2
  const left = centreX + radius + legendGap
  for (const [index, label] of labels.entries()) {
    // Centred on a single line height, so beside a wrapped label the swatch stays at the first
    // line.
    const swatchTop = y + (label.lineHeight - swatch) / 2
    body +=
      `<rect x="${n(left)}" y="${n(swatchTop)}" width="${swatch}" height="${swatch}" rx="2"` +
      ` fill="${seriesGround(index)}"/>` +
      renderLeftAlignedLabel(label, left + swatch + 8, y)
    y += label.height + rowGap
  }
  const { title, description } = diagram
  const svg = buildSvgDocument({ kind: "pie", body, width, height, title, description })
  return { svg, width, height, links: [] }
}

/** A slice from one part of the turn on, clockwise from the top. */
function renderSlice(x: number, y: number, from: number, share: number, color: string): string {
  const look = `fill="${color}" stroke="var(--_g)" stroke-width="1.5"`
  // An arc that ends where it began would be none.
  if (share > 0.9999) return `<circle cx="${n(x)}" cy="${n(y)}" r="${radius}" ${look}/>`
  const point = (part: number) =>
    `${n(x + radius * Math.sin(part * 2 * Math.PI))} ${n(y - radius * Math.cos(part * 2 * Math.PI))}`
  // Two arcs of this radius join the same points, and this flag picks one: a share of 0.7 takes
  // the long way round.
  const isLarge = share > 0.5 ? 1 : 0
  const arc = `A${radius} ${radius} 0 ${isLarge} 1 ${point(from + share)}`
  return `<path d="M${n(x)} ${n(y)}L${point(from)}${arc}Z" ${look}/>`
}
