/*
 * Wraps finished SVG content in groups that turn it. The body's own rotation goes innermost, about
 * the centre of the text area, and the quarter turn for vertical text goes around it. Content that
 * needs neither comes back unchanged.
 */
import { round } from "../../markup/round.ts"
import type { RendererBodyProperties } from "../../model/RendererText.ts"
import { quarterTurn } from "../body/resolveTextDimensions.ts"
import type { AnchoredTextLayout } from "../body/TextLayout.ts"

/** Turns a drawn text as its body says, and vertical text by a quarter. */
export function orientTextBody(
  content: string,
  { vert, rotation }: RendererBodyProperties,
  layout: AnchoredTextLayout
): string {
  const turned = rotation === 0 ? content : wrap(content, turnAboutCentre(rotation, layout))
  const quarter = quarterTurn(vert)
  if (quarter === "none") return turned
  // A turn by 90 degrees takes (x, y) to (-y, x), left of the origin, so the text is moved right
  // by the frame's width. The other turn takes it to (y, -x), above the origin, so it is moved
  // down by the height.
  return wrap(
    turned,
    quarter === "clockwise"
      ? `translate(${round(layout.originalWidth)}, 0) rotate(90)`
      : `translate(0, ${round(layout.originalHeight)}) rotate(-90)`
  )
}

function turnAboutCentre(rotation: number, layout: AnchoredTextLayout): string {
  const { x, y } = textCentre(layout)
  return `rotate(${rotation} ${round(x)} ${round(y)})`
}

/** About which a text is turned in its frame. */
export function textCentre(layout: AnchoredTextLayout): { readonly x: number; readonly y: number } {
  // The middle between the margins, not of the frame: margins of 10 and 30 in a width of 200 give
  // 90.
  return {
    x: (layout.marginLeftPx + layout.width - layout.marginRightPx) / 2,
    y: (layout.marginTopPx + layout.height - layout.marginBottomPx) / 2
  }
}

function wrap(content: string, transform: string): string {
  return `<g transform="${transform}">${content}</g>`
}
