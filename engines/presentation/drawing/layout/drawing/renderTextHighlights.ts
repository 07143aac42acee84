/*
 * Draws a filled rectangle behind each highlighted piece of text, with the boxes that `layoutRuns`
 * works out. The caller has to put the result before the letters, or it would cover them.
 */
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { opacityAttribute } from "../../markup/opacityAttribute.ts"
import { round } from "../../markup/round.ts"
import type { RendererColor } from "../../model/RendererPaint.ts"
import type { AnchoredTextLayout, LaidOutLine } from "../body/TextLayout.ts"
import { layoutRuns, type RunBox } from "./layoutRuns.ts"

/** What a marker left behind the text. */
export function renderTextHighlights(
  layout: Pick<AnchoredTextLayout, "defaultFontSize" | "fontScale">,
  context: RendererContext,
  lines: readonly LaidOutLine[]
): string {
  // Lines without a highlight are spared the measuring. The others go in whole, since pieces that
  // are not highlighted still push their neighbours along.
  const marked = lines.filter(({ segments }) =>
    segments.some(({ properties }) => properties.highlight)
  )
  return layoutRuns(layout, context, marked)
    .map(({ segment, box }) => {
      const { highlight } = segment.properties
      return highlight && box.width > 0 ? renderHighlight(highlight, box) : ""
    })
    .join("")
}

function renderHighlight({ hex, alpha }: RendererColor, box: RunBox): string {
  const place = `x="${round(box.x)}" y="${round(box.y)}"`
  const size = `width="${round(box.width)}" height="${round(box.height)}"`
  return `<rect ${place} ${size} fill="${hex}"${opacityAttribute("fill-opacity", alpha)}/>`
}
