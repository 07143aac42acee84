import { escapeXml } from "../../../../metafile/index.ts"
import type { TextDirection } from "../../../reading/text/TextBody.ts"
import { isCjkCodePoint } from "../../fonts/isCjkCodePoint.ts"
import { round } from "../../markup/round.ts"

/** Of vertical texts whose Chinese, Japanese and Korean letters stand upright. */
export const UPRIGHT_DIRECTIONS: ReadonlySet<TextDirection> = new Set(["eaVert", "mongolianVert"])

/** How far these letters reach below the baseline, as a share of their size. */
const IDEOGRAPHIC_DESCENT = 0.12

/** They stand in the upper right corner of their square, not in the lower left one. */
const CORNER_SIGNS = new Set("、。，．")
const CORNER_SHIFT = 0.55

/** All in pixels, before the text is turned with its body. */
interface TextPlace {
  readonly pen: number
  readonly width: number
  readonly baseline: number
  readonly size: number
}

/**
 * The whole text lies on its side, so upright letters are turned back one by one. Signs stay as they are:
 * brackets and dashes follow the line.
 */
export function renderUprightText(
  text: string,
  /** For the piece that begins there. */
  attributesAt: (offset: number) => string,
  { pen, width, baseline, size }: TextPlace
): string {
  const characters = Array.from(text)
  const advance = width / characters.length
  const pieces: string[] = []
  let offset = 0
  for (let start = 0, end = 0; start < characters.length; start = end) {
    const upright = isUpright(characters[start]!)
    const isCorner = CORNER_SIGNS.has(characters[start]!)
    end = isCorner ? start + 1 : endOfKind(characters, start)
    const piece = characters.slice(start, end)
    const x = piece.map((_, index) => pen + (start + index) * advance)
    const shift = isCorner ? CORNER_SHIFT : 0
    const across = size * (1 - IDEOGRAPHIC_DESCENT - shift)
    const place = upright
      ? `x="${x.map((left) => round(left + across)).join(" ")}" ` +
        `y="${round(baseline + size * (IDEOGRAPHIC_DESCENT - shift))}" rotate="-90"`
      : `x="${round(x[0]!)}" y="${round(baseline)}"`
    const drawn = piece.join("")
    pieces.push(`<tspan ${attributesAt(offset)} ${place}>${escapeXml(drawn)}</tspan>`)
    offset += drawn.length
  }
  return pieces.join("")
}

function endOfKind(characters: readonly string[], start: number): number {
  const upright = isUpright(characters[start]!)
  const isEnd = (char: string) => isUpright(char) !== upright || CORNER_SIGNS.has(char)
  let end = start + 1
  while (end < characters.length && !isEnd(characters[end]!)) end++
  return end
}

function isUpright(char: string): boolean {
  if (CORNER_SIGNS.has(char)) return true
  return isCjkCodePoint(char.codePointAt(0)!) && char !== "ー" && /^[\p{L}\p{N}]/u.test(char)
}
