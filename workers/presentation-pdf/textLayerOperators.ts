import {
  type Matrix,
  multiplyMatrices,
  splitCharacters,
  type TextLine
} from "#engines/presentation/index.ts"
import { type TextLayerFont, writeUtf16 } from "./TextLayerFont.ts"
import { writtenCharacters } from "./writtenCharacters.ts"

/** 72 points to the inch, 96 pixels. */
export const POINTS_PER_PIXEL = 0.75

/** In pixels of the slide. */
interface Size {
  readonly width: number
  readonly height: number
}

/** Draws the slide's text, unseen, where its picture shows it. `fontKey` is the font's name on the page. */
export function textLayerOperators(
  { textLines, ...slide }: Size & { readonly textLines: readonly TextLine[] },
  font: TextLayerFont,
  fontKey: string
): readonly string[] {
  const scale = POINTS_PER_PIXEL
  // A page counts from its bottom up.
  const page: Matrix = [scale, 0, 0, -scale, 0, slide.height * scale]
  const lines = textLines.flatMap((line) => {
    const { text, x, baseline, width, fontSize, matrix, isRightToLeft } = line
    const characters = writtenCharacters(line)
    const ownWidth = characters.reduce((sum, character) => sum + font.widthOf(character), 0)
    const stretch = (100_000 * width) / (ownWidth * fontSize)
    const place = multiplyMatrices(page, matrix, [1, 0, 0, -1, x, baseline])
    if (![stretch, fontSize, ...place].every(Number.isFinite)) return []
    // Notes that somebody put beside the slide aren't shown, and not meant to be handed on.
    if (!touches(place, { width, height: fontSize }, slide)) return []
    const written = place.map(write)
    const isSlanted = written[0] !== "0" && written[1] !== "0"
    return [
      `${fontKey} ${write(fontSize)} Tf ${write(stretch)} Tz`,
      `${written.join(" ")} Tm`,
      ...(isSlanted && !isRightToLeft ? showWords(text, font) : [showText(characters, font)])
    ]
  })
  return lines.length > 0 ? ["BT 3 Tr", ...lines, "ET"] : []
}

/** Whether a box that stands on its baseline lies on the page, at least in part. */
function touches([a, b, c, d, x, y]: Matrix, box: Size, page: Size): boolean {
  return (
    overlaps(x, a * box.width, c * box.height, page.width * POINTS_PER_PIXEL) &&
    overlaps(y, b * box.width, d * box.height, page.height * POINTS_PER_PIXEL)
  )
}

/** Along one side of the page, which begins at 0: the box has its corner at `start` and two edges from there. */
function overlaps(start: number, edge: number, otherEdge: number, length: number): boolean {
  const corners = [start, start + edge, start + otherEdge, start + edge + otherEdge]
  return Math.max(...corners) > 0 && Math.min(...corners) < length
}

function showText(characters: readonly string[], font: TextLayerFont): string {
  return `<${font.encode(characters)}> Tj`
}

/** Some readers take each letter of a slanted line for a line of its own, unless they are told the word. */
function showWords(text: string, font: TextLayerFont): readonly string[] {
  return (text.match(/\s+|\S+/g) ?? []).map((word) => {
    const shown = showText(splitCharacters(word), font)
    return `/Span <</ActualText <feff${writeUtf16(word)}>>> BDC ${shown} EMC`
  })
}

/** PDF knows no exponents. */
function write(value: number): string {
  return String(Number(value.toFixed(4)))
}
