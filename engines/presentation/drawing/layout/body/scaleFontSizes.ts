/*
 * Writes the scale of a shrunken text into the font sizes themselves, in copies of its paragraphs,
 * so that layout can begin at a scale of 1.
 */
import type { RendererParagraph, RendererRunProperties } from "../../model/RendererText.ts"
import { DEFAULT_FONT_SIZE } from "../lines/wrapParagraph.ts"

/** Text that shrank to fit its frame. PowerPoint draws it in whole points. */
export function scaleFontSizes(
  paragraphs: readonly RendererParagraph[],
  fontScale: number
): readonly RendererParagraph[] {
  // Zero, negative numbers and NaN leave the sizes alone, too.
  if (fontScale === 1 || !(fontScale > 0)) return paragraphs
  const scale = (properties: RendererRunProperties) => {
    const { fontSize = DEFAULT_FONT_SIZE } = properties
    // 18 at 0.625 is 11.25 and becomes 11; tiny text stays at 1.
    return { ...properties, fontSize: Math.max(1, Math.round(fontSize * fontScale)) }
  }
  return paragraphs.map((paragraph) => ({
    ...paragraph,
    runs: paragraph.runs.map((run) => ({ ...run, properties: scale(run.properties) })),
    ...(paragraph.endParaRunProperties && {
      endParaRunProperties: scale(paragraph.endParaRunProperties)
    })
  }))
}
