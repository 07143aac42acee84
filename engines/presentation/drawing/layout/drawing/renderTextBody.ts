/*
 * Draws a whole text body as SVG: it has the text laid out, draws highlights, bullets and lines,
 * and turns the result as the body asks. Callers that already have a layout enter at the second
 * step. Definitions are gathered along the way and returned beside the content, outside the turned
 * groups. Nothing to draw gives null and not an empty result.
 */
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { PRESENTATION_PARAGRAPH_ATTRIBUTE } from "../../markup/editorAttributes.ts"
import type { RenderResult } from "../../markup/RenderResult.ts"
import type { RendererGeometry } from "../../model/RendererSlide.ts"
import type { RendererTextBody } from "../../model/RendererText.ts"
import { layoutTextBody, type TextFrame } from "../body/layoutTextBody.ts"
import type { AnchoredTextLayout, LaidOutLine } from "../body/TextLayout.ts"
import { orientTextBody } from "./orientTextBody.ts"
import { paragraphLineRanges } from "./paragraphLineRanges.ts"
import { renderBullet } from "./renderBullet.ts"
import { renderLine } from "./renderLine.ts"
import { renderTextHighlights } from "./renderTextHighlights.ts"

/** In pixels. No slide is half as high, but a text may run on for miles below it. */
const FARTHEST_LINE = 12_000

/** The text of a shape or a table cell, in a box at the origin. */
export function renderTextBody(
  textBody: RendererTextBody,
  frame: TextFrame,
  context: RendererContext,
  geometry?: RendererGeometry
): RenderResult | null {
  const layout = layoutTextBody(textBody, frame, context, geometry)
  return layout && renderTextLayout(textBody, layout, context)
}

/** For callers that have laid the text out already. */
export function renderTextLayout(
  { bodyProperties }: RendererTextBody,
  layout: AnchoredTextLayout,
  context: RendererContext
): RenderResult | null {
  // Filled as a side effect of `draw`, so it is complete only once the content has been built.
  const definitions: string[] = []
  // SVG paints in document order, so the highlights of all given lines come before any of their
  // letters.
  const draw = (lines: readonly LaidOutLine[]) =>
    renderTextHighlights(layout, context, lines) +
    lines
      .map((line, place) => {
        // `place` counts within the lines passed to `draw`. That is one paragraph where texts are
        // marked, and otherwise the whole text, but then the number is not written.
        const drawn = renderLine(line, place, bodyProperties, layout, context)
        definitions.push(...drawn.definitions)
        return renderBullet(line, context) + drawn.content
      })
      .join("")
  // Lines are dropped before the ranges are made, because the ranges are positions in this shorter
  // list. The distance counts upwards as well.
  const lines = layout.lines.filter(({ baseline }) => Math.abs(baseline) < FARTHEST_LINE)
  const content = context.marksTexts
    ? paragraphLineRanges(lines)
        .map(({ paragraphIndex, start, end }) => {
          const attribute = `${PRESENTATION_PARAGRAPH_ATTRIBUTE}="${paragraphIndex}"`
          return `<g ${attribute}>${draw(lines.slice(start, end))}</g>`
        })
        .join("")
    : draw(lines)
  return content ? { content: orientTextBody(content, bodyProperties, layout), definitions } : null
}
