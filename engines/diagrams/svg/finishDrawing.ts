/*
 * Lays out a finished drawing with its heading and wraps both into an SVG document. The heading is
 * measured first, since its size decides how wide the page gets and how far down the drawing
 * moves. The content goes in as it stands, so it has to be SVG markup already.
 */
import type { Size } from "../graph/Graph.ts"
import type { DrawingOptions, RenderResult } from "../RenderOptions.ts"
import type { DiagramTexts } from "../source/readTexts.ts"
import { measureLabel } from "../text/measureLabel.ts"
import { buildSvgDocument } from "./buildSvgDocument.ts"
import { formatNumber as n } from "./formatNumber.ts"
import { renderLabel } from "./renderLabel.ts"

export interface Drawing extends Size {
  /** The kind of diagram, which its style may depend on. */
  readonly kind: string
  readonly content: string
  readonly links?: readonly string[]
}

/** Puts the padding around a drawing, its heading above it, and all of it into a document. */
export function finishDrawing(
  { kind, content, width: ownWidth, height: ownHeight, links = [] }: Drawing,
  { heading, title, description }: DiagramTexts,
  { fontSize, padding, measurer }: DrawingOptions
): RenderResult {
  const limit = Math.max(ownWidth, 480)
  const label = measureLabel(heading ?? "", { measurer, size: fontSize, limit })
  // The 16 pixels of distance fall away with an empty heading.
  const room = label.height > 0 ? label.height + 16 : 0
  const width = Math.ceil(Math.max(ownWidth, label.width) + 2 * padding)
  const height = Math.ceil(ownHeight + room + 2 * padding)
  const attributes = ' class="tavrin-title" font-weight="var(--_tw)"'
  // A heading wider than the drawing widens the page, and the drawing is centred: widths of 300
  // and 400 with a padding of 10 give a page of 420 and an x of 60.
  const x = n((width - ownWidth) / 2)
  const body =
    renderLabel(label, width / 2, padding + label.height / 2, attributes) +
    `<g transform="translate(${x} ${n(padding + room)})">${content}</g>`
  const svg = buildSvgDocument({ kind, body, width, height, title, description })
  return { svg, width, height, links }
}
