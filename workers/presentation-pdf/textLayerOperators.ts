import { type Matrix, multiplyMatrices, type TextLine } from "#engines/presentation/index.ts"
import type { TextLayerFont } from "./TextLayerFont.ts"

/** 72 points to the inch, 96 pixels. */
export const POINTS_PER_PIXEL = 0.75

/** Draws the slide's text, unseen, where its picture shows it. `fontKey` is the font's name on the page. */
export function textLayerOperators(
  { height, textLines }: { readonly height: number; readonly textLines: readonly TextLine[] },
  font: TextLayerFont,
  fontKey: string
): readonly string[] {
  const scale = POINTS_PER_PIXEL
  // A page counts from its bottom up.
  const page: Matrix = [scale, 0, 0, -scale, 0, height * scale]
  const lines = textLines.flatMap((line) => {
    const { text, x, baseline, width, fontSize, matrix, isRightToLeft } = line
    const characters = Array.from(text)
    const ownWidth = characters.reduce((sum, character) => sum + font.widthOf(character), 0)
    const stretch = (100_000 * width) / (ownWidth * fontSize)
    const place = multiplyMatrices(page, matrix, [1, 0, 0, -1, x, baseline])
    if (![stretch, fontSize, ...place].every(Number.isFinite)) return []
    // Readers expect letters from left to right, and turn Hebrew and Arabic ones round themselves.
    const shown = font.encode(isRightToLeft ? characters.toReversed() : characters)
    return [
      `${fontKey} ${write(fontSize)} Tf ${write(stretch)} Tz`,
      `${place.map(write).join(" ")} Tm <${shown}> Tj`
    ]
  })
  return lines.length > 0 ? ["BT 3 Tr", ...lines, "ET"] : []
}

/** PDF knows no exponents. */
function write(value: number): string {
  return String(Number(value.toFixed(4)))
}
