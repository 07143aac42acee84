/*
 * Draws flows as coloured bars joined by translucent bands. Names become indices in order of first
 * appearance, and totals, labels, nodes and colours all go by that index. Labels are measured
 * before placing because their heights decide how far apart the bars stand. Bands go into the
 * drawing first, so bars and letters lie on top.
 */
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { finishDrawing } from "../../svg/finishDrawing.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderLeftAlignedLabel } from "../../svg/renderLabel.ts"
import { seriesColor } from "../../svg/seriesColor.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import { writeNumber } from "../../text/writeNumber.ts"
import type { DiagramKind } from "../kinds.ts"
import { parseSankey, type Sankey } from "./parseSankey.ts"
import { placeSankey } from "./placeSankey.ts"

export const sankeyKind: DiagramKind = {
  keyword: /^sankey(?:-beta)?(?![\w-])/,
  render: (source, options) => renderSankey(parseSankey(source), options)
}

const barWidth = 12
const labelLimit = 130

function renderSankey(diagram: Sankey, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  const names = [...new Set(diagram.flows.flatMap(({ from, to }) => [from, to]))]
  const indices = new Map(names.map((name, index) => [name, index]))
  const links = diagram.flows.map(({ from, to, value }) => {
    return { from: indices.get(from)!, to: indices.get(to)!, value }
  })
  const [outgoing, incoming] = [new Float64Array(names.length), new Float64Array(names.length)]
  for (const { from, to, value } of links) {
    outgoing[from]! += value
    incoming[to]! += value
  }
  // The larger side counts, so a node that takes in 5 and passes on 3 gets a bar for 5, and its
  // outgoing bands leave part of the bar free.
  const totals = names.map((_, index) => Math.max(outgoing[index]!, incoming[index]!))
  const labels = names.map((name, index) => {
    const text = `${name}<br/>${writeNumber(totals[index]!)}`
    return measureLabel(text, { measurer, size: fontSize * 0.75, limit: labelLimit })
  })
  const heights = labels.map(({ height }) => height)
  const { nodes, bands, width, height } = placeSankey(totals, links, heights, barWidth)

  let body = ""
  // Bands come in the order of links, which is why the index finds the source's colour below.
  for (const [index, { x1, y1, x2, y2, thickness }] of bands.entries()) {
    const middle = n((x1 + x2) / 2)
    // A band thinner than 1 is still drawn 1 high, so that small flows stay visible.
    const half = Math.max(thickness, 1) / 2
    const [start, end] = [`${n(x1)} ${n(y1 - half)}`, `${n(x2)} ${n(y2 + half)}`]
    // Drawn as one thick line, a band would be wider where it is steep, and leave the picture.
    const path =
      `M${start}C${middle} ${n(y1 - half)} ${middle} ${n(y2 - half)} ${n(x2)} ${n(y2 - half)}` +
      `L${end}C${middle} ${n(y2 + half)} ${middle} ${n(y1 + half)} ${n(x1)} ${n(y1 + half)}Z`
    body += `<path d="${path}" fill="${seriesColor(links[index]!.from)}"/>`
  }
  body = `<g fill-opacity="0.32">${body}</g>`
  // Labels stand to the right of their bars, so those of the last column can reach beyond the
  // placed width.
  let right = width
  for (const [index, { x, y, height: size }] of nodes.entries()) {
    const label = labels[index]!
    const corner = `x="${n(x)}" y="${n(y)}" width="${barWidth}" height="${n(Math.max(size, 1))}"`
    const left = x + barWidth + 6
    right = Math.max(right, left + label.width)
    // Bands run behind the letters.
    const halo = ' stroke="var(--_g)" stroke-width="3" stroke-opacity="0.8" paint-order="stroke"'
    body +=
      `<rect ${corner} rx="1.5" fill="${seriesColor(index)}"/>` +
      renderLeftAlignedLabel(label, left, y + size / 2 - label.height / 2, halo)
  }
  return finishDrawing({ kind: "sankey", content: body, width: right, height }, diagram, options)
}
