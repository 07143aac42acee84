import { isCjkCodePoint } from "../isCjkCodePoint.ts"
import type { ParsedFont } from "../ParsedFont.ts"
import type { FacePiece, RunFonts } from "../TextPathFontResolver.ts"
import type { FontsByName } from "./findFont.ts"
import { faceStyleSuffix } from "./registerFonts.ts"

/** Cuts a text where another face draws on, since a rasteriser leaves out what the named face lacks. */
export function splitByFace(
  text: string,
  { latin, eastAsian }: RunFonts,
  fonts: FontsByName
): readonly FacePiece[] {
  const pieces: FacePiece[] = []
  let start = 0
  let at = 0
  let current: ParsedFont | null = null
  for (const char of text) {
    const wanted = isCjkCodePoint(char.codePointAt(0)!) ? eastAsian : latin
    const font: ParsedFont | null =
      isJoining(char) && at > 0 ? current : chooseFace(char, wanted, fonts)
    if (font !== current && at > start) {
      pieces.push({ text: text.slice(start, at), font: current })
      start = at
    }
    current = font
    at += char.length
  }
  if (at > start) pieces.push({ text: text.slice(start), font: current })
  return pieces
}

/** Accents, joiners and variation selectors stay with what they belong to. */
function isJoining(char: string): boolean {
  return char >= "\u0300" && /^[\p{M}\u200c\u200d]/u.test(char)
}

function chooseFace(
  char: string,
  wanted: ParsedFont | null,
  fonts: FontsByName
): ParsedFont | null {
  if (wanted && wanted.glyphIndex(char) !== 0) return wanted
  const known = fallbacksOf(fonts, wanted)
  let font = known.get(char)
  if (font === undefined) {
    // A blank or a control character needs no glyph.
    font = wanted && /^[\s\p{C}]/u.test(char) ? wanted : findFallback(char, wanted, fonts)
    if (known.size >= MOST_FALLBACKS) known.clear()
    known.set(char, font)
  }
  return font
}

type Fallbacks = Map<string, ParsedFont | null>

const MOST_FALLBACKS = 10_000
const NO_FONT = {}
const fallbacks = new WeakMap<FontsByName, WeakMap<object, Fallbacks>>()

function fallbacksOf(fonts: FontsByName, wanted: ParsedFont | null): Fallbacks {
  let byFont = fallbacks.get(fonts)
  if (!byFont) fallbacks.set(fonts, (byFont = new WeakMap()))
  let known = byFont.get(wanted ?? NO_FONT)
  if (!known) byFont.set(wanted ?? NO_FONT, (known = new Map()))
  return known
}

/** Of all faces with the character, one in the wanted style if there is any. */
function findFallback(
  char: string,
  wanted: ParsedFont | null,
  fonts: FontsByName
): ParsedFont | null {
  const style = wanted ? faceStyleSuffix(wanted) : ""
  const faces = [...new Set(fonts.values())]
  const inStyle = faces.filter((font) => faceStyleSuffix(font) === style)
  return [...inStyle, ...faces].find((font) => font.glyphIndex(char) !== 0) ?? null
}
