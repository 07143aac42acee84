/*
 * Draws a fixed version line with the diagram's title, if there is one, centred above it. The kind
 * hands on the title alone, so nothing else in the source changes the drawing; the size follows
 * from the two measured labels and the padding.
 */
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { buildSvgDocument } from "../../svg/buildSvgDocument.ts"
import { renderLabel } from "../../svg/renderLabel.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import type { DiagramKind } from "../kinds.ts"

export interface InfoDiagram {
  readonly title: string | undefined
}

const version = "1.0"
const widthLimit = 4000

export const infoKind: DiagramKind = {
  keyword: /^info\b/,
  render: ({ title }, options) => renderInfoDiagram({ title }, options)
}

/** Says which renderer draws here. */
export function renderInfoDiagram(diagram: InfoDiagram, options: DrawingOptions): RenderResult {
  const { fontSize: size, padding, measurer } = options
  const measure = (text: string) => measureLabel(text, { measurer, size, limit: widthLimit })
  const title = measure(diagram.title ?? "")
  const line = measure(`Tavrin v${version}`)
  const titleHeight = title.height > 0 ? title.height + 8 : 0
  const width = Math.ceil(Math.max(title.width, line.width) + 2 * padding)
  const height = Math.ceil(titleHeight + line.height + 2 * padding)
  const middle = width / 2
  const titleAttributes = ' class="tavrin-title" font-weight="var(--_tw)"'
  const lineAttributes = ' class="tavrin-version" fill="var(--_m)"'
  const body =
    renderLabel(title, middle, padding + title.height / 2, titleAttributes) +
    renderLabel(line, middle, padding + titleHeight + line.height / 2, lineAttributes)
  const svg = buildSvgDocument({ kind: "info", body, width, height, title: diagram.title })
  return { svg, width, height, links: [] }
}
