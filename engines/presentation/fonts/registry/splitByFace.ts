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
  // A blank or a control character needs no glyph.
  if (wanted && /^[\s\p{C}]/u.test(char)) return wanted
  return fallbackFace(char, wanted, fonts)
}

const fallbacks = new WeakMap<FontsByName, Map<string, ParsedFont | null>>()
const MOST_FALLBACKS = 10_000

/** Of all faces with the character, one in the wanted style if there is any. */
function fallbackFace(
  char: string,
  wanted: ParsedFont | null,
  fonts: FontsByName
): ParsedFont | null {
  let known = fallbacks.get(fonts)
  if (!known) fallbacks.set(fonts, (known = new Map()))
  const style = wanted ? faceStyleSuffix(wanted) : ""
  const key = char + style
  const found = known.get(key)
  if (found !== undefined) return found
  const able = [...new Set(fonts.values())].filter((font) => font.glyphIndex(char) !== 0)
  const best = able.find((font) => faceStyleSuffix(font) === style) ?? able[0] ?? null
  if (known.size >= MOST_FALLBACKS) known.clear()
  known.set(key, best)
  return best
}
