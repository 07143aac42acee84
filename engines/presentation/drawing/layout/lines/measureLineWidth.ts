/*
 * Adds up the widths of a line's segments at their scaled font sizes, starting afresh at the end
 * of each tab.
 */
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { measureRunTextWidth } from "../faces/measureText.ts"
import type { Segment } from "./segments.ts"

/** In pixels. */
export function measureLineWidth(
  segments: readonly Segment[],
  defaultFontSize: number,
  fontScale: number,
  context: RendererContext
): number {
  let width = 0
  for (const { text, properties, tab } of segments) {
    if (tab) {
      // Set, not added: a tab's end already counts from the line's beginning.
      width = tab.end
      continue
    }
    const fontSize = (properties.fontSize ?? defaultFontSize) * fontScale
    width += measureRunTextWidth(context.textMeasurer, text, properties, fontSize, context)
  }
  return width
}
